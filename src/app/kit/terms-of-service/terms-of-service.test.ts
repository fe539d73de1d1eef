/*
 * Checks how agreements become a list, a text and boxes, and runs a box's `validate` rule to see
 * what a person would be told.
 */
import { expect, test } from 'vitest';
import { initializeCustomValidators, validatorFunction } from '@/utils';
import {
  buildPlainTOSAgreements,
  buildTOSAgreements,
  buildTOSAgreementsComponents,
} from './terms-of-service';

test('keeps the agreements that have terms', () => {
  // Two of the four entries have terms; null and the empty text drop out.
  const list = [{ terms: 'One' }, null, { terms: '' }, { terms: 'Two', validateMessage: 'Please' }];
  expect(buildPlainTOSAgreements(list)).toBe('One; Two');
  expect(buildPlainTOSAgreements(undefined)).toBe('');
  expect(buildTOSAgreements(list[0])).toEqual([
    { terms: 'One', validateMessage: 'You must accept the terms of use' },
  ]);
  expect(buildTOSAgreementsComponents([{ terms: null }])).toBeUndefined();
});

test('a box that is not ticked says its message, whatever signs it has', async () => {
  initializeCustomValidators();
  // The comma and the closing bracket are escaped when the rule is built, and the message has to
  // come out of the validator unchanged.
  const validateMessage = 'Please (yes, you) accept';
  const [box] = buildTOSAgreementsComponents({ terms: 'Terms', validateMessage }, 'auth')!;
  const { field, validate } = box!.props as { field: string; validate: string };
  expect(field).toBe('tos0');
  // Null stands for a box not ticked, true for a ticked one.
  const run = (value: unknown) =>
    validatorFunction(validate)(value, 'validate', { props: {}, langTerm: String });
  await expect(run(null)).rejects.toThrow(validateMessage);
  await expect(run(true)).resolves.toBeUndefined();
});
