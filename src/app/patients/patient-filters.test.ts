/*
 * Checks how two features reshape the list's filters: quick entry turns `search` into `id`, and
 * creating patients drops `sort`. Each works alone, and together they leave only status and id.
 */
import { expect, test } from 'vitest';
import { getPatientFilters } from './patient-filters';

const filters = { status: 'active', search: '42', sort: 'name' };

test.each([
  [false, false, filters],
  [false, true, { status: 'active', id: '42', sort: 'name' }],
  [true, false, { status: 'active', search: '42' }],
  [true, true, { status: 'active', id: '42' }],
])(
  'creating patients %s, quick entry %s',
  (isCreatePatientFeatureEnabled, isQuickEntryVisitsFeatureEnabled, asked) => {
    // `toEqual` ignores keys whose value is undefined, so a filter may be either removed or left
    // undefined.
    expect(
      getPatientFilters({ filters, isCreatePatientFeatureEnabled, isQuickEntryVisitsFeatureEnabled }),
    ).toEqual(asked);
  },
);
