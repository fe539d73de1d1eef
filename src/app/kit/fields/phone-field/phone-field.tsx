import { componentFactory } from '@/framework';
import { preventEventDefault, splitPhoneNumber } from '@/platform';
import { type FormatterMode, formatterFunction, groupPhoneDigits, noe } from '@/utils';
import type { FieldInput, FormatOptions, ValueOptions } from '../field/field-props';
import { TextField } from '../text-field/text-field';

/** "555-123-4567" */
const FORMATTED_LENGTH = 12;

/** Shows a telephone number in groups, and gives out its digits. */
export const PhoneField = componentFactory(
  'PhoneField',
  ({ Parent }) =>
    class PhoneField extends Parent<{}, { hasCountryCode?: boolean }> {
      static override defaultProps: object = {
        caption: 'Phone No',
        keyboardType: 'phone-pad',
        maxLength: FORMATTED_LENGTH,
        // The browser would fill in "+1" and more, too.
        autoComplete: 'tel-national',
      };

      /** In an empty field only a typed "+" tells that more than ten digits will come. */
      override value(value?: unknown, options: ValueOptions = {}): unknown {
        const hasCountryCode = options.userInitiated
          ? /^\s*\+(?!\s*1)/.test(String(value))
          : this.state.hasCountryCode && /^\+\d/.test(String(value));
        if (value !== undefined) this.setState({ hasCountryCode });
        return super.value(value, options);
      }

      override getTextFieldProps(...args: Parameters<InstanceType<typeof Parent>['getTextFieldProps']>) {
        const props = super.getTextFieldProps(...args);
        const onFile = groupPhoneDigits(splitPhoneNumber(String(this.props.value ?? '')).number);
        const isLong = this.state.hasCountryCode || onFile.length > FORMATTED_LENGTH;
        return isLong ? { ...props, maxLength: undefined } : props;
      }

      override formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        // There is no room for an extension, and its digits would make another number.
        const number = noe(value) ? value : splitPhoneNumber(String(value)).number;
        // A typed 1 at the start is the country code, since no area code begins with 1. There is no room for it.
        let result = options.userInitiated ? String(number ?? '').replace(/^\D*1\D*(?=\d)/, '') : number;
        if (direction === 'format' && this.state.hasCountryCode)
          result = `+${String(value ?? '').replace(/\D/g, '')}`;
        else if (direction === 'format') result = formatterFunction('phone')(result, direction, options);
        else if (!noe(result)) result = String(result).replace(/\D/g, '');
        return super.formatValue(result, direction, options);
      }

      override setFieldReference(input: FieldInput | null) {
        input?.addEventListener('paste', this._onPaste as (event: Event) => void);
        super.setFieldReference(input);
      }

      /** The input takes as many signs as ten digits need, and would cut off a number with more signs in it. */
      _onPaste(event: ClipboardEvent) {
        const { number } = splitPhoneNumber(event.clipboardData?.getData('text') ?? '');
        const digits = groupPhoneDigits(number).replace(/\D/g, '');
        preventEventDefault(event);
        const input = event.target as FieldInput;
        if (digits.length <= FORMATTED_LENGTH) input.ownerDocument.execCommand('insertText', false, digits);
        else if (!input.readOnly) this.value(number, { userInitiated: true, event });
      }
    },
  { parent: TextField },
);
export type PhoneField = InstanceType<typeof PhoneField>;
