/*
 * Checks the rules of a row as plain functions, without rendering. Tables run visit states against
 * allowances for the row's controls, the buttons of a patient's card and the alert about a chart.
 * Each case spreads its differences over a permissive or neutral base, so a row of a table names
 * just what matters to it.
 */
import { expect, it } from 'vitest';
import type { Visit } from '@/store';
import {
  type ChartFacts,
  getChartAlert,
  getRowActions,
  getUpcomingActions,
  type RowAllowances,
} from './row-rules';

/**
 * Grants every action but leaves out isOwn, isInSegment and showsExpired. That is why an active
 * visit gives "[in_visit] more" in the first table and not "join more".
 */
const ALL = { canReassign: true, canStart: true, canCancel: true, canReschedule: true, canDownload: true };

/**
 * Turns the result into one line: the tag in brackets, then the controls in order, such as
 * "[canceled] more". No tag and no controls give an empty string.
 */
function describeRow(state: string, allowed: RowAllowances): string {
  const actions = getRowActions({ id: 1, state }, allowed);
  if (actions === 'upcoming') return actions;
  return [actions.tag && `[${actions.tag}]`, ...actions.controls].filter(Boolean).join(' ');
}

it.each([
  // State, then a provider's row and a patient's card, each on a phone and in the desktop view.
  ['submitted', 'join cancel', 'reassign join cancel more', 'upcoming', 'upcoming'],
  ['submit', 'join cancel', 'reassign join cancel more', 'upcoming', 'upcoming'],
  ['impending', 'join cancel', 'reassign join cancel more', 'upcoming', 'upcoming'],
  ['scheduled', 'cancel', 'reassign cancel reschedule more', 'upcoming', 'upcoming'],
  ['pending', '[in_visit] more', '[in_visit] more', '[in_visit] more', '[in_visit] more'],
  ['active', '[in_visit] more', '[in_visit] more', '[in_visit] more', '[in_visit] more'],
  ['completed', '', 'download more', 'upcoming', 'upcoming'],
  ['unprescribed', '', 'download more', 'upcoming', 'upcoming'],
  ['paid', '', 'download more', 'upcoming', 'upcoming'],
  ['canceled', '[canceled]', '[canceled] more', '[canceled]', '[canceled] more'],
  ['submitted_expired', '[canceled]', '[canceled] more', '[canceled]', '[canceled] more'],
])('a visit that is %s offers: %s | %s | %s | %s', (state, ...expected) => {
  // Produces the four results in the order of the table's columns: row on a phone, row on desktop,
  // card on a phone, card on desktop.
  const rows = [false, true].flatMap((isUpcoming) =>
    [true, false].map((isMobileView) => describeRow(state, { ...ALL, isUpcoming, isMobileView })),
  );
  expect(rows).toEqual(expected);
});

// Here each allowance stands alone. Being in a segment removes the tag, and canStart with isOwn
// replaces the tag by "join", even on a phone.
it.each([
  ['expired', { showsExpired: true }, '[expired] more'],
  ['active', { isInSegment: true }, 'more'],
  ['active', { canStart: true, isOwn: true, isMobileView: true }, 'join more'],
  ['submitted', {}, 'more'],
])('a visit that is %s, with %o and nothing else allowed, offers: %s', (state, allowed, expected) => {
  // The desktop view is a default that comes before the spread, so a case can still ask for the
  // phone.
  expect(describeRow(state, { isMobileView: false, ...allowed })).toBe(expected);
});

/**
 * A fixed present, passed in as an argument, so that check-in times a minute before and after it
 * give the same result on any day.
 */
const NOW = Date.parse('2030-01-01T10:00:00Z');
const unconfirmed = { state: 'scheduled', needs_patient_confirmation: true };

// The columns after the visit are: may reschedule, the main control, and whether that is enabled.
// Rescheduling is allowed in the first case alone: the patient is waiting in the next two, and the
// others have check-in as their main control.
it.each<[Partial<Visit>, boolean, string, boolean]>([
  [{ state: 'scheduled' }, true, 'join', false],
  [{ state: 'impending' }, false, 'join', true],
  [{ state: 'submitted' }, false, 'join', false],
  [unconfirmed, false, 'checkIn', false],
  [{ ...unconfirmed, check_in_at: '2030-01-01T10:01:00Z' }, false, 'checkIn', false],
  [{ ...unconfirmed, check_in_at: '2030-01-01T09:59:00Z' }, false, 'checkIn', true],
  [{ ...unconfirmed, check_in_at: '2030-01-01T10:01:00Z', state: 'impending' }, false, 'checkIn', true],
])('the card of %o: reschedule %s, %s %s', (visit, reschedule, control, enabled) => {
  expect(getUpcomingActions({ id: 1, ...visit }, { ...ALL, isMobileView: true }, NOW)).toEqual({
    reschedule,
    cancel: true,
    main: { control, enabled },
  });
});

/**
 * Belongs to physician 8 while the user below is 1, so these cases concern a colleague's signed
 * chart.
 */
const toCosign = { signed_at: 'then', requires_cosign: true, preferred_physician_id: 8 };
const cosigner = { cosignatureEnabled: true, isCosigner: true };

// Each case gives changes to the visit, changes to the facts and the alert expected, where
// undefined means none.
it.each<[string, Partial<Visit>, Partial<ChartFacts>, string | undefined]>([
  ['one’s own unsigned chart', {}, {}, 'unsigned'],
  ['the same where charts are cosigned', {}, { cosignatureEnabled: true }, 'sign'],
  ['the same without charting', {}, { isChartingEnabled: false }, undefined],
  ['a visit that goes on', { state: 'active' }, {}, undefined],
  ['a colleague’s unsigned chart', { preferred_physician_id: 8 }, cosigner, undefined],
  ['a chart to cosign', toCosign, cosigner, 'cosign'],
  ['the same for who may not cosign', toCosign, { cosignatureEnabled: true }, undefined],
  ['a cosigned chart', { ...toCosign, cosigned_at: 'then' }, cosigner, undefined],
])('%s', (_, visit, facts, expected) => {
  // Unless a case says otherwise, user 1 looks at their own completed visit, with charting on and
  // cosigning off, which yields "unsigned".
  const alert = getChartAlert(
    { id: 1, state: 'completed', preferred_physician_id: 1, ...visit },
    {
      currentUser: { id: 1, role: 'physician' },
      isChartingEnabled: true,
      cosignatureEnabled: false,
      isCosigner: false,
      ...facts,
    },
  );
  expect(alert).toBe(expected);
});
