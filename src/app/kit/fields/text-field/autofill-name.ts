import type { TextInputProps } from '@/framework';

const NAMES: [RegExp, string][] = [
  [/fname|first.?name|name.?first|given.?name|name.?given/i, 'given-name'],
  [/lname|last.?name|name.?last|family.?name|name.?family/i, 'family-name'],
  [/mname|middle.?name|name.?middle|additional.?name|name.?additional/i, 'additional-name'],
  [/line1|address1/i, 'address-line1'],
  [/line2|address2/i, 'address-line2'],
  [/city/i, 'address-level2'],
  [/state/i, 'address-level1'],
  [/country/i, 'country'],
  [/zip|postal/i, 'postal-code'],
  [/dob|birthday|date_of_birth|birth/i, 'bday'],
  [/gender|sex/i, 'sex'],
  [/tel|phone|mobile|cell/i, 'tel'],
];

/** What browsers call the contents of a field of that name; an unknown name stays. */
export const getAutofillName = (fieldName: string) =>
  NAMES.find(([pattern]) => pattern.test(fieldName))?.[1] ?? fieldName;

const KNOWN = new Set([
  ...NAMES.map(([, name]) => name),
  ...'name email username current-password new-password one-time-code organization cc-name cc-number cc-exp cc-csc'.split(
    ' ',
  ),
]);

/** The name as a hint to the browser, which takes a hint that it doesn't know for "fill in nothing". */
export const toAutofillHint = (name: string | undefined) =>
  name && KNOWN.has(name) ? (name as TextInputProps['autoComplete']) : undefined;
