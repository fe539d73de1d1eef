import type { User, Visit, VisitState } from '../records';
import { addVisit } from '../visits/create';
import type { World } from '../world';
import type { People } from './people';
import type { VisitTypes } from './practice';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

const ago = (milliseconds: number) => new Date(Date.now() - milliseconds).toISOString();
const ahead = (milliseconds: number) => ago(-milliseconds);

/** The next full quarter of an hour at least so far ahead. */
const quarterAhead = (milliseconds: number) =>
  new Date(Math.ceil((Date.now() + milliseconds) / (15 * MINUTE)) * 15 * MINUTE).toISOString();

/** Answers the visit that is going on. */
export function addVisits(world: World, people: People, types: VisitTypes): Visit {
  function add(
    patient: User,
    provider: User,
    type: keyof VisitTypes,
    state: VisitState,
    reason: string,
    more: Partial<Visit> = {},
    document: object = {},
  ): Visit {
    return addVisit(
      world,
      {
        patient,
        practiceID: types[type].practice_id,
        visitTypeID: types[type].id,
        providerID: provider.id,
        state,
        ...more,
      },
      { reason: { name: 'reason', label: 'What brings you in today?', response: reason }, ...document },
    );
  }

  const past = (time: number, minutes: number) => ({
    created_at: ago(time + 20 * MINUTE),
    submitted_at: ago(time + 15 * MINUTE),
    confirmed_at: ago(time),
    started_at: ago(time),
    finished_at: ago(time - minutes * MINUTE),
    completed_at: ago(time - minutes * MINUTE),
    duration_seconds: minutes * 60,
  });
  const waiting = (minutes: number) => ({
    created_at: ago((minutes + 3) * MINUTE),
    submitted_at: ago(minutes * MINUTE),
    patient_location: 'ME',
    state_geo_determined_by: 'geoip',
  });
  const { elena, noah, george, sofia, hannah, marcus, amara, daniel, priya, tomas } = people;

  add(elena, amara, 'general', 'scheduled', 'Blood pressure follow-up', {
    scheduled_at: quarterAhead(2 * DAY),
    estimated_duration_in_minutes: 15,
  });
  add(
    elena,
    amara,
    'general',
    'completed',
    'Sore throat and fever',
    {
      ...past(21 * DAY, 14),
      signed_at: ago(21 * DAY - 40 * MINUTE),
      visit_survey: [
        { label: 'How was your provider?', kind: 'rating', response: 5 },
        { label: 'What could we do better?', kind: 'string', response: 'Nothing. Thank you!' },
      ],
    },
    {
      chart: [
        {
          name: 'subjective',
          label: 'Subjective',
          value: 'Sore throat for three days, fever up to 38.4 °C.',
        },
        { name: 'assessment', label: 'Assessment', value: 'Streptococcal pharyngitis.' },
        { name: 'plan', label: 'Plan', value: 'Amoxicillin for ten days, rest and fluids.' },
      ],
      chart_codes: { icd: [{ code: 'J02.0', description: 'Streptococcal pharyngitis' }], cpt: [] },
    },
  );
  add(elena, priya, 'skin', 'paid', 'A mole that has changed', {
    ...past(64 * DAY, 11),
    signed_at: ago(64 * DAY - 30 * MINUTE),
    copay: { fractional: '4500.0', currency: { iso_code: 'USD', symbol: '$', subunit_to_unit: 100 } },
  });
  add(noah, daniel, 'general', 'completed', 'Ear ache', past(40 * DAY, 9));
  add(
    elena,
    daniel,
    'general',
    'canceled',
    'Headache',
    {
      created_at: ago(97 * DAY),
      submitted_at: ago(97 * DAY),
      completed_at: ago(97 * DAY - 6 * MINUTE),
      finished_at: ago(97 * DAY - 6 * MINUTE),
      canceled_by: elena.id,
    },
    {
      cancel_details: {
        reason: 'I don’t need this visit anymore',
        initiator_id: elena.id,
        initiator_role: 'patient',
      },
    },
  );

  add(george, amara, 'general', 'submitted', 'Dizzy since this morning', {
    ...waiting(12),
    patient_status: 'ready',
  });
  add(sofia, amara, 'skin', 'submitted', 'Itchy rash on both arms', {
    ...waiting(4),
    patient_status: 'arrived',
  });
  add(hannah, amara, 'general', 'impending', 'Results of the blood test', {
    scheduled_at: ahead(8 * MINUTE),
    estimated_duration_in_minutes: 15,
  });
  add(george, tomas, 'checkup', 'scheduled', 'Yearly checkup', {
    scheduled_at: quarterAhead(DAY),
    estimated_duration_in_minutes: 30,
  });
  add(hannah, amara, 'general', 'completed', 'Cough that will not go away', past(3 * 60 * MINUTE, 13));
  add(sofia, priya, 'skin', 'unsubmitted', '');
  const inVisit = add(marcus, daniel, 'general', 'active', 'Lower back pain', {
    ...waiting(16),
    confirmed_at: ago(5 * MINUTE),
    started_at: ago(5 * MINUTE),
  });
  marcus.current_visit_id = inVisit.id;
  daniel.current_visit_id = inVisit.id;
  return inVisit;
}
