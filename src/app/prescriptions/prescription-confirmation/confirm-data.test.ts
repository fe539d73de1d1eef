/*
 * Checks the texts that the prescription review shows, by passing small patient, health and order
 * records straight to the two formatters, with no component rendered. The tables pair an input
 * with its exact wording, and unknown values are expected as empty texts or left-out parts.
 */
import { expect, test } from 'vitest';
import { formatPrescriptionDetails, getConfirmData } from './confirm-data';

test.each([
  ['male', 'M'],
  ['female', 'F'],
  ['f', 'F'],
  ['other', ''],
  [null, ''],
])('the gender %s shows as "%s"', (gender, sexAtBirth) => {
  expect(getConfirmData({ id: 1, gender }, undefined, undefined)).toMatchObject({ sexAtBirth });
});

test('name, birthday and numbers leave out what is unknown', () => {
  // The middle name and the home phone are missing, and neither may leave a stray space or line
  // break behind.
  const patient = { id: 1, first_name: 'Ann', last_name: 'Lee', suffix: 'Jr.', dob: '1990-01-01T00:00:00Z' };
  expect(
    getConfirmData({ ...patient, phone_cell: '2075550142', phone_work: '2075550143' }, undefined, {}),
  ).toMatchObject({
    patientName: 'Ann Lee, Jr.',
    dateOfBirth: '01/01/1990',
    commNumbers: '(207) 555-0142\n(207) 555-0143',
    address: '',
  });
});

test.each([
  [70, 'in', '5 ft 10 inches (Total inches: 70)', '150 lb'],
  [60, 'in', '5 ft', '150 lb'],
  // Typed as 152 cm; the field beside it says 5 ft 0 in.
  [59.84, 'in', '5 ft', '150 lb'],
  [170, 'cm', '170 cm', '150 lb'],
  [null, 'in', '', ''],
] as const)('a height of %s %s', (given, heightUnit, height, weight) => {
  // The weight is the same in each row, so the last row shows that a missing height blanks the
  // weight too.
  const vitals = { height: given, heightUnit, weight: 150, weightUnit: 'lb' } as const;
  expect(getConfirmData({ id: 1 }, undefined, { vitals })).toMatchObject({ height, weight });
});

test.each([
  [
    {
      quantity: 30,
      refills: 2,
      instructions: 'Take 1 tablet by mouth daily',
      no_substitutions: true,
      days_supply: 30,
    },
    'Dispense 30, Refills 2, Take 1 tablet by mouth daily, DAW, 30 days supply',
  ],
  [{ quantity: 1, refills: 0, no_substitutions: false }, 'Dispense 1, Refills 0'],
])('the details of %j', (order, details) => {
  expect(formatPrescriptionDetails({ id: 1, ...order })).toBe(details);
});
