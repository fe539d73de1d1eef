/*
 * Checks which buttons are offered, and in which order, for combinations of visit state, signature
 * and props.
 */
import { expect, test } from 'vitest';
import { getChartButtons } from './chart-buttons';

const SIGNED = '2026-03-09T10:00:00Z';

// The last row sets both flags, which pins down that showAddendum outranks viewOnly.
test.each([
  ['active', null, {}, ['sign_notes', 'save_now_sign_later']],
  ['completed', null, {}, ['sign_notes', 'save_now_sign_later']],
  ['scheduled', null, {}, ['save', 'save_now_sign_later']],
  ['completed', SIGNED, {}, ['save']],
  ['active', SIGNED, {}, []],
  ['completed', null, { viewOnly: true }, []],
  ['paid', SIGNED, { viewOnly: true, showAddendum: true }, ['add_addendum']],
])('a chart of a visit that is %s, signed at %s, with %j, offers %j', (state, signed_at, props, terms) => {
  // Comparing arrays of terms makes the order of the buttons part of the expectation.
  expect(getChartButtons({ id: 1, state, signed_at }, props).map(({ term }) => term)).toEqual(terms);
});
