/*
 * Checks which states the location page offers and in what order.
 */
import { expect, test } from 'vitest';
import { listStateOptions } from './states-served';

/**
 * Names TX beside the asterisk, so the cases also show that the asterisk overrules the list.
 */
const ALL = { asterisk: true, state: ['TX'] };

test.each([
  [{ state: ['TX', 'CA'] }, undefined, ['California', 'Texas']],
  [{ state: ['TX', 'CA'] }, ALL, ['California', 'Texas']],
  [ALL, { state: ['NY'] }, ['New York']],
])('a practice that serves %o, with a provider for %o, offers %o', (practice, membership, names) => {
  expect(listStateOptions(practice, membership).map(({ caption }) => caption)).toEqual(names);
});

test.each([ALL, { state: [] }, undefined])('a practice that serves %o offers every state', (practice) => {
  expect(listStateOptions(practice)).toHaveLength(55);
});
