/*
 * Checks which steps, or which reason for taking none, a visit's state, times and completeness
 * lead to when it is submitted. Times are relative to the moment the module loads, so the cases
 * hold on any day.
 */
import { expect, test } from 'vitest';
import { decideSubmission, type Submission } from './submission';

/**
 * An hour has 3,600,000 ms; negative hours give a time in the past.
 */
const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString();
const SOON = inHours(1);
const PAST = inHours(-1);

interface Case {
  state: string;
  scheduled_at?: string;
  needs_patient_confirmation?: boolean;
  patient_id?: null;
  /** As the visit has it, when not given. */
  time?: string;
  isAsReviewed?: boolean;
}

// The last case has a past time that equals the booked one: it is not new, so the visit is
// confirmed rather than late.
test.each<[Case, Submission]>([
  [{ state: 'unsubmitted' }, ['submit']],
  [{ state: 'unsubmitted', isAsReviewed: false }, 'changed'],
  [{ state: 'unsubmitted', patient_id: null }, 'impossible'],
  [{ state: 'submitted' }, 'sent'],
  [{ state: 'canceled' }, 'impossible'],
  [{ state: 'unscheduled', scheduled_at: SOON }, ['schedule']],
  [{ state: 'unscheduled', scheduled_at: SOON, time: inHours(2) }, ['changeWishedTime', 'schedule']],
  [{ state: 'unscheduled', scheduled_at: PAST }, 'late'],
  [{ state: 'scheduled', scheduled_at: SOON, time: inHours(2) }, ['move']],
  [{ state: 'scheduled', scheduled_at: SOON, time: PAST }, 'late'],
  [
    { state: 'scheduled', scheduled_at: SOON, time: inHours(2), needs_patient_confirmation: true },
    ['move', 'confirm'],
  ],
  [{ state: 'impending', scheduled_at: PAST, needs_patient_confirmation: true }, ['confirm']],
])('submitting %j: %j', ({ time, isAsReviewed = true, ...fields }, expected) => {
  // The case's fields come last, so that a patient_id of null replaces the 2 and makes the request
  // incomplete.
  const visit = { id: 1, patient_id: 2, preferred_physician_id: 3, visit_type_id: 4, ...fields };
  expect(decideSubmission(visit, time ?? visit.scheduled_at, isAsReviewed)).toEqual(expected);
});
