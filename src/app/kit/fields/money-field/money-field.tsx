import { componentFactory } from '@/framework';
import { type FormatterMode, formatterFunction } from '@/utils';
import type { FormatOptions } from '../field/field-props';
import { TextField } from '../text-field/text-field';

export interface MoneyFieldProps {
  /** How many units of the value make one of the currency: 100 when it counts cents. */
  scalar?: number;
}

/** An amount, which is formatted as money except while it is being typed. */
export const MoneyField = componentFactory(
  'MoneyField',
  ({ Parent }) =>
    class MoneyField extends Parent<MoneyFieldProps> {
      static override defaultProps: object = { keyboardType: 'numeric', maxLength: 10, scalar: 1 };

      override formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        return super.formatValue(this._scale(value, direction, options), direction, options);
      }

      /** The focus turns "$15.00" into "15". That stays selected, or typing would add digits to the old amount. */
      override onFocus(event?: unknown) {
        super.onFocus(event);
        const input = this.getFieldReference();
        if (!input) return;
        input.value = this.getNativeFieldValue().value;
        input.select();
      }

      _scale(value: unknown, direction: FormatterMode, { focussed, userInitiated }: FormatOptions): unknown {
        const scale = this.props.scalar || 1;
        const amount = typeof value === 'number' ? value / scale : value;
        // Only what is being typed is held as a text: any other value keeps its scale.
        if (focussed && (direction === 'format' || userInitiated))
          return amount == null ? amount : String(amount);
        const money = formatterFunction('money');
        const number = typeof amount === 'string' ? money(amount, 'unformat') : amount;
        // An amount that isn't whole cents would show as another one.
        const isMoney = typeof number !== 'number' || Number(number.toFixed(2)) === number;
        if (direction === 'format') return isMoney ? money(number, 'format') : String(number);
        // 19.99 × 100 would be 1998.9999999999998.
        return typeof number === 'number' ? Number((number * scale).toFixed(6)) : number;
      }
    },
  { parent: TextField },
);
export type MoneyField = InstanceType<typeof MoneyField>;
