import { componentFactory } from '@/framework';
import { type FormatterMode, formatterFunction, toNumber } from '@/utils';
import type { FormatOptions } from '../field/field-props';
import { TextField } from '../text-field/text-field';

export interface NumberFieldProps {
  /** Digits after the point. Without it any text passes, and the validator has to judge. */
  decimalPlaces?: number;
  /** 2.50 becomes 2.5; true unless it is false. */
  removeTrailingZeros?: boolean;
  /** No signs between the thousands; true unless it is false. */
  noLocale?: boolean;
  /** False leaves a text with decimals alone until the field is left. */
  formatTyping?: boolean;
  maxValue?: number;
}

/** "1-2", "1/2" and "5 mg" are no numbers. Without their signs they would become others. */
const NUMBER = /^[\d.,\s]*$/;
const DECIMAL_COMMA = /^(0?,\d*|\d+,\d{0,2})$/;

/** Cuts a typed number to its decimals. The last of several points counts; a leading one cuts nothing. */
function cleanNumber(text: string, decimalPlaces: number): string {
  const lastPoint = decimalPlaces > 0 ? text.lastIndexOf('.') : -1;
  const clean = [...text].filter((sign, index) => sign !== '.' || index === lastPoint).join('');
  const point = clean.indexOf('.');
  return point > 0 ? clean.slice(0, point + 1 + decimalPlaces) : clean;
}

export const NumberField = componentFactory(
  'NumberField',
  ({ Parent }) =>
    class NumberField extends Parent<NumberFieldProps> {
      static override defaultProps: object = {
        keyboardType: 'numeric',
        maxLength: 10,
        removeTrailingZeros: true,
        noLocale: true,
        formatTyping: true,
      };

      /** What was typed, while its comma shows as the point. */
      declare _textWithComma?: string;

      /** Keypads offer a comma, and "0,5" must not become 5. Before three digits it parts thousands after all. */
      override onChangeText(text: string, event?: unknown): void {
        const before = this._textWithComma;
        const goesOn = before !== undefined && text.slice(0, -1) === before.replace(',', '.');
        const typed = goesOn ? before + text.slice(-1) : text;
        const isPoint = toNumber(this.props.decimalPlaces, 0) >= 2 && DECIMAL_COMMA.test(typed);
        this._textWithComma = isPoint ? typed : undefined;
        super.onChangeText(isPoint ? typed.replace(',', '.') : typed, event);
      }

      /** The keyboard selects the number, so that typing replaces it instead of adding digits. */
      override focus(reverse?: boolean): false | undefined {
        const answer = super.focus(reverse);
        this.getFieldReference()?.select();
        return answer;
      }

      /** Keeps the formatted number as the value: the next focus changes no text, and Tab's selection stays. */
      override onBlur(event?: unknown): void {
        this._textWithComma = undefined;
        this.value(this._formatValue(this.state.value, 'format', { focussed: false }) ?? null);
        super.onBlur(event);
      }

      override getTextFieldProps(...args: Parameters<InstanceType<typeof Parent>['getTextFieldProps']>) {
        const props = super.getTextFieldProps(...args);
        const decimalPlaces = toNumber(this.props.decimalPlaces);
        if (decimalPlaces === undefined) return props;
        const { value } = this.state;
        const hasPoint = typeof value === 'string' && value.indexOf('.') > 0;
        return {
          ...props,
          // The point doesn't count.
          maxLength: props.maxLength && hasPoint ? props.maxLength + 1 : props.maxLength,
          keyboardType: decimalPlaces > 0 ? props.keyboardType : 'number-pad',
        };
      }

      _isReadable(value: unknown): boolean {
        return this.props.decimalPlaces === undefined || typeof value !== 'string' || NUMBER.test(value);
      }

      override async validate(value: unknown, options?: object, silent?: boolean): Promise<unknown> {
        if (this._isReadable(value)) return super.validate(value, options, silent);
        const fieldCaption = this.getLabel() ?? '';
        return this.throwValidationError(
          this.langTerm('invalid_value_for_field_caption', { fieldCaption }),
          silent,
        );
      }

      override formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        return super.formatValue(this._formatNumber(value, direction, options), direction, options);
      }

      _formatNumber(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        const decimalPlaces = toNumber(this.props.decimalPlaces);
        if (decimalPlaces === undefined || typeof value !== 'string' || value === '') return value;
        if (!this._isReadable(value)) return value;
        const { formatTyping, noLocale, removeTrailingZeros, maxValue } = this.props;
        // Only typing is held to the decimals. A given amount, such as a dose, never changes by itself.
        const givenDecimals = /^\d*\.(\d+)$/.exec(value)?.[1]?.length ?? 0;
        if (!options.userInitiated && givenDecimals > decimalPlaces) return String(Number(value));
        const text = cleanNumber(value, decimalPlaces);
        if (decimalPlaces > 0 && options.focussed) {
          if (!formatTyping || /^\d+(\.\d*)?$/.test(text)) return text;
          if (text === '.') return '0.';
        }
        const formatted = formatterFunction('number')(text, direction, {
          ...options,
          decimalPlaces,
          noLocale,
          formatClampRange: maxValue,
        });
        return removeTrailingZeros
          ? String(formatted)
              .replace(/(\.\d*?)0+$/, '$1')
              .replace(/\.$/, '')
          : formatted;
      }
    },
  { parent: TextField },
);
export type NumberField = InstanceType<typeof NumberField>;
