/*
 * Plants one secret in values of many shapes, cleans them and searches the serialised result, so a
 * leak at any depth shows up as plain text. The later tests check the other side: what explains a
 * fault has to survive the cleaning, cycles have to end, and the packed error information has to
 * decode again.
 */
import { expect, test } from 'vitest';
import { APIError } from '@/api';
import { standIn } from '@/utils/for-tests';
import { cleanForReport, prepareErrorInformation } from '.';

const SECRET = 's3cr3t';

// Blocked names match anywhere and in any case, so `phones` and `secureAuthenticationToken` count
// too. The error's text becomes `?token=…` because a query member is recognised only after `?`,
// `&` or `#`.
test.each([
  [
    'members by their names',
    { password: SECRET, user: { firstName: SECRET, secure_authentication_token: SECRET } },
  ],
  ['lists', [{ cvc: SECRET }, { phones: [SECRET] }]],
  ['addresses', `GET https://host/r?command=auth&secureAuthenticationToken=${SECRET}&page=x failed`],
  ['JSON in a text', `The answer was {"email":"${SECRET}","ok":true}`],
  ['authorizations', `Basic ${SECRET}`],
  ['e-mail addresses', `${SECRET}@example.test is unknown`],
  ['errors', Object.assign(new Error(`token=${SECRET}`.replace('token', '?token')), { card: SECRET })],
])('withholds %s', (_, value) => {
  expect(JSON.stringify(cleanForReport(value))).not.toContain(SECRET);
});

test('keeps what explains the fault, and ends at what is no data', () => {
  // The cycle is copied down to depth 8; at depth 9 a mark replaces it.
  const circle: Record<string, unknown> = { page: 'LoginPage', press: new Event('press'), list: [1, null] };
  circle['self'] = circle;
  expect(cleanForReport(circle)).toMatchObject({ page: 'LoginPage', press: '[Event]', list: [1, null] });
  expect(cleanForReport(new TypeError('No page "x"'))).toMatchObject({
    name: 'TypeError',
    message: 'No page "x"',
  });
});

test('a failed call tells neither its request nor its answer', () => {
  // Neither `body` nor `serviceName` is a blocked name, so cleaning by name alone would let them
  // through.
  const details = { response: { body: SECRET }, route: { address: SECRET }, engine: { serviceName: SECRET } };
  const error = new APIError(
    'Not found',
    standIn({
      ...details,
      errors: ['Not found'],
      error_codes: ['missing'],
    }),
  );
  const report = JSON.stringify(cleanForReport({ error }));
  expect(report).toContain('missing');
  expect(report).not.toContain(SECRET);
});

test('error information holds the newest actions without secrets', () => {
  // Of 150 actions, 50 to 149 remain. Cleaning keeps a list's first 100 items, so the newest must
  // be cut out beforehand.
  const recordedActions = Array.from({ length: 150 }, (_, index) => ({
    type: `action ${index}`,
    at: index,
    args: [{ password: SECRET }],
  }));
  const text = prepareErrorInformation(new Error('It failed'), false, null, { recordedActions });
  const information = JSON.parse(atob(String(text)));
  expect(information).toMatchObject({ error: { message: 'It failed' }, route: {} });
  expect(information.data.at(-1)).toMatchObject({ type: 'action 149' });
  expect(JSON.stringify(information)).not.toContain(SECRET);
});
