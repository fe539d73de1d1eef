import { type FormatOptions, TextField } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { FormatterMode } from '@/utils';
import { toDigits } from '../card-brand';
import { CCSymbol, SYMBOL_SIZE } from '../cc-symbol';

const MAX_DIGITS = 16;

/** Shows a card number in groups of four, with its brand. The value is the digits. */
export const CardNumberField = componentFactory(
  'CardNumberField',
  ({ Parent }) =>
    class CardNumberField extends Parent {
      static override defaultProps: object = {
        validate: 'required',
        keyboardType: 'numeric',
        // 16 digits, and the blanks between their groups.
        maxLength: 19,
        name: 'cc-number',
        field: 'CCNumber',
        // The clear icon would cover the brand while the number is typed.
        canClear: false,
      };

      override resolveProps(...args: Parameters<TextField['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        return { ...props, caption: props.caption ?? this.langTerm('card_number') };
      }

      override formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        const digits = toDigits(value).slice(0, MAX_DIGITS);
        return super.formatValue(
          direction === 'format' ? digits.replace(/\d{4}(?=\d)/g, '$& ') : digits,
          direction,
          options,
        );
      }

      override getTextFieldProps(props: this['props'] = this.props) {
        return super.getTextFieldProps({
          ...props,
          icon: <CCSymbol cardNumber={this.state.value} />,
          iconContainerStyle: { width: SYMBOL_SIZE.width + this.styleProp('DEFAULT_FIELD_PADDING', 0) },
        });
      }
    },
  { parent: TextField },
);
