import moment from 'moment';
import type { ReactNode } from 'react';
import { componentFactory } from '@/framework';
import { getDateParserFromFormat } from '@/store';
import { type FormatterMode, noe } from '@/utils';
import type { FormatOptions, ValueOptions } from '../field/field-props';
import { TextField } from '../text-field/text-field';
import type { TextFieldRenderProps } from '../text-field/text-field-props';
import { keepDateSigns, maskDate, readDate, readStoredDate } from './date-text';

export interface DateFieldProps {
  /** In the date library's tokens; by default the language's short date. */
  format?: string;
  allowFutureDate?: boolean;
  allowPastDate?: boolean;
  /** The caption tells the format while the field has the focus. */
  displayFormat?: boolean;
}

/** Every part of this instant takes its widest form. */
const WIDEST_DATE = '2020-12-12 23:59:59';

const hintOf = (format: string) => `(${format.toUpperCase()})`;

/** A date that is typed. The value is a moment once a whole date stands there and the field is left, else the text. */
export const DateField = componentFactory(
  'DateField',
  ({ Parent }) =>
    class DateField extends Parent<DateFieldProps> {
      static override defaultProps: object = { displayFormat: true };

      override resolveProps(...args: Parameters<InstanceType<typeof Parent>['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        const format = props.format || this.getLocaleDateFormat();
        return {
          ...props,
          value: this.memoize(readStoredDate, props.value),
          format,
          // A keyboard of digits can't type "pm".
          keyboardType: /a/i.test(format) ? 'default' : 'numeric',
          maxLength: this.getFormatLength(format),
          tooltip: [props.tooltip, hintOf(format)].filter(Boolean).join(' '),
        };
      }

      /** An empty value from the owner leaves the typed text alone, except in a read-only field. */
      override onPropUpdated_value(value: unknown, previous: unknown, initial: boolean) {
        if (value || this.props.readOnly) super.onPropUpdated_value(value, previous, initial);
      }

      /** A whole date is given out as a moment, also while it is typed: its text may mean another day elsewhere. */
      override value(value?: unknown, options: ValueOptions = {}): unknown {
        const result = super.value(value, options);
        return value === undefined && !options.format ? this._giveOut(result) : result;
      }

      override onChange(value: unknown, event?: unknown) {
        super.onChange(this._giveOut(value), event);
      }

      _giveOut(value: unknown): unknown {
        return typeof value === 'string' ? (readDate(value, this.getFormat()) ?? value) : value;
      }

      getFormat(): string {
        return this.props.format || this.getLocaleDateFormat();
      }

      getFormatLength(format: string): number {
        return moment(WIDEST_DATE).format(format).length;
      }

      override isSameValue(a: unknown, b: unknown): boolean {
        const [one, other] = [a, b].map((value) => readDate(value, this.getFormat()));
        return one && other ? one.isSame(other) : a === b;
      }

      override formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        const format = this.getFormat();
        let result = value;
        if (options.userInitiated && typeof value === 'string') {
          if (direction === 'format') result = this._mask(value);
        } else {
          const date = readDate(value, format);
          if (date) result = direction === 'format' ? date.format(format) : date;
        }
        return super.formatValue(result, direction, options);
      }

      _mask(text: string): string {
        const format = this.getFormat();
        const parse = this.memoize(getDateParserFromFormat, format);
        const caret = this.getFieldReference()?.selectionStart ?? text.length;
        // Filling up a part in the middle would leave no room to correct it.
        if (!parse || caret < text.length) return keepDateSigns(text, format);
        const masked = maskDate(text, this.getNativeFieldValue().value, parse);
        // Typing goes on behind a separator that was put in.
        return this.setCaretPos(keepDateSigns(masked, format), -1);
      }

      override async validate(value: unknown, options?: object, silent?: boolean): Promise<unknown> {
        if (noe(value)) return super.validate(value, options, silent);
        const date = readDate(value, this.getFormat());
        if (!date) return this.throwValidationError(this.langTerm('invalid_date'), silent);
        const result = await super.validate(date, options, silent);
        const { allowFutureDate, allowPastDate } = this.props;
        if ((allowFutureDate === false && date.isAfter()) || (allowPastDate === false && date.isBefore()))
          this.throwValidationError(this.langTerm('invalid_date'), silent);
        return result;
      }

      override renderCaption(props: TextFieldRenderProps): ReactNode {
        const { caption, flags } = props;
        // A long caption has it all the time: one more line on focus would move the button that is being pressed.
        const isTold = flags.focussed || (this.hasLongCaption() && !props.viewOnly);
        if (!this.props.displayFormat || !isTold || (caption && typeof caption !== 'string'))
          return super.renderCaption(props);
        return super.renderCaption({
          ...props,
          caption: `${caption ?? ''} ${hintOf(this.getFormat())}`.trim(),
        });
      }
    },
  { parent: TextField },
);
export type DateField = InstanceType<typeof DateField>;
