/*
 * Checks that the first contact detail is labelled as a mobile number only when phone_cell is set.
 */
import { expect, test } from 'vitest';
import { getContactDetails } from './personal-details';

test.each([
  [{ phone_cell: '2075550142', phone_home: '2075550143' }, 'mobile_phone', '(207) 555-0142'],
  [{ phone_home: '2075550143' }, 'phone', '(207) 555-0143'],
])('only a mobile number is called so: %j', (phones, label, number) => {
  // The address is left undefined, which getContactDetails must accept.
  expect(getContactDetails({ id: 1, ...phones }, undefined)[0]).toEqual([label, 'pifMobilePhone', number]);
});
