import { beforeAll, describe, expect, it } from 'vitest';
import {
  formatterFunction,
  initializeCustomFormatters,
  initializeCustomValidators,
  type ValidationContext,
  type ValidatorSpec,
  validatorFunction,
} from '.';

beforeAll(() => {
  initializeCustomValidators();
  initializeCustomFormatters();
});

const context: ValidationContext = {
  langTerm: (key, params) => [key, ...Object.values(params ?? {})].join(' '),
};

/** What is wrong with the value; nothing when it passes. */
const check = (spec: ValidatorSpec, value: unknown, more: Partial<ValidationContext> = {}) =>
  validatorFunction(spec)(value, 'validate', { ...context, ...more }).then(
    () => undefined,
    (failure) => failure.error.message as string,
  );

const yearsAgo = (years: number, days = 0) => {
  const date = new Date();
  date.setFullYear(date.getFullYear() - years, date.getMonth(), date.getDate() + days);
  return date;
};

describe('specs', () => {
  const caption = { props: { caption: 'Name' } };
  it.each<[ValidatorSpec, unknown, string | undefined, Partial<ValidationContext>?]>([
    ['required,email', '', 'field_caption_required Name', caption],
    ['required,email', null, 'value_required'],
    ['required,email', 'ann@host', 'invalid_email_address'],
    ['required,email', 'ann@host.test', undefined],
    ['required(message:Pick one\\, please \\(really\\))', [], 'Pick one, please (really)'],
    ['required(message:Do you smoke, or drink (alcohol)?),email', '', 'Do you smoke, or drink (alcohol)?'],
    ['required(message:Reason\\: missing)', '', 'Reason: missing'],
    ['required(message:M),truthy(message:M)', false, 'M'],
    ['required', 0, undefined],
    ['truthy', 0, 'value_required'],
    ['required(message:Address required,extract:line1)', { line1: '', city: 'x' }, 'Address required'],
    ['required(message:Address required,extract:line1)', { line1: 'x' }, undefined],
    ['required', 'x', 'value_required', { props: { validateOptions: true }, getOption: () => undefined }],
    [
      'required,password(matchAgainst:password)',
      'a',
      'passwords_must_match',
      { formData: { password: 'b' } },
    ],
    ['required,password(matchAgainst:password)', 'b', undefined, { formData: { password: 'b' } }],
    ['required,age(min:18,max:120)', yearsAgo(18, 1), 'age_must_be_min_age_or_above 18'],
    ['required,age(min:18,max:120)', yearsAgo(18), undefined],
    ['age(max:120)', yearsAgo(121), 'age_must_be_max_age_or_below 120'],
    ['age(min:18)', '02/30/2020x', undefined, { props: { format: 'MM/DD/YYYY' } }],
    ['number,minimumField(value:1, field:Dispense)', '0.5', 'min_field_value Dispense 1'],
    ['number,minimumField(value:1, field:Dispense)', '10', undefined],
    ['number', '12 pills', 'invalid_value'],
    ['unknown,required', '', 'value_required'],
    [(value) => (value === 'x' ? { type: 'error', message: 'No x' } : null), 'x', 'No x'],
  ])('%s of %j: %s', async (spec, value, message, more) => {
    expect(await check(spec, value, more)).toBe(message);
  });

  it.each([
    ['zipCode', ['12345', '123456789', ''], ['1234', '12345-6789', '1234a']],
    ['timeRange', ['9:00 am - 5:00 pm', '9-5', '0900-1700', ''], ['9:00 am', 'abc', '1 2 3', '12345']],
    ['phone', ['5551234567', '555-123-4567', '15551234567', '+52 55 1234 5678'], ['555123456', '1555123456']],
  ])('%s', async (spec, right, wrong) => {
    for (const value of right) expect(await check(spec, value), value).toBeUndefined();
    for (const value of wrong) expect(await check(spec, value), value).toBeTypeOf('string');
  });
});

it('formats', () => {
  const cases: [string, unknown, object | undefined, unknown][] = [
    [
      'address',
      { line1: '1 Main St', city: 'Springfield', state: 'IL', zip: '62701' },
      undefined,
      '1 Main St, Springfield, IL, 62701',
    ],
    ['address', { line1: '1 Main St', state: 'IL' }, { state: false }, '1 Main St'],
    ['address', null, undefined, ''],
    ['zipCode', '123456789', undefined, '12345-6789'],
    ['zipCode', '12345', undefined, '12345'],
    ['phone', '(555) 123-4567', undefined, '555-123-4567'],
    ['phone', '555123456789', undefined, '555-123-456789'],
    ['phone', '+15551234567', { mask: true }, 'xxx-xxx-4567'],
    ['phone', '1234', { mask: true }, 'xxx-4'],
    ['phone', '12', { mask: true }, '12'],
    ['number', '12.5', { decimalPlaces: 2, noLocale: true }, '12.50'],
    ['number', '1,234.5 mg', { decimalPlaces: 0, noLocale: true, formatClampRange: 999 }, '999'],
    ['number', 'mg', { decimalPlaces: 0 }, ''],
    ['money', 1250.5, undefined, '$1,250.50'],
  ];
  for (const [name, value, options, text] of cases)
    expect(formatterFunction(name)(value, 'format', options && { ...options })).toBe(text);
  expect(formatterFunction('money')('$1,250.50', 'unformat')).toBe(1250.5);
});
