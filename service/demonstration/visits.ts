/*
 * Fills the world with visits in many states, from scheduled and waiting to completed, paid and
 * canceled, with times set relative to the moment it runs. The inner function add creates a visit
 * through addVisit and passes it to settleCurrentVisits; its argument more sets fields of the
 * visit, and document adds to the data given along with the reason. The helpers past and waiting
 * make sets of times that agree with each other. People and visit types must exist before, and
 * addPrescriptions later looks up one of these visits.
 */
import { both, type Wording } from '../core/language';
import type { User, Visit, VisitState } from '../records';
import { addVisit } from '../visits/create';
import { settleCurrentVisits } from '../visits/states';
import type { World } from '../world';
import type { People } from './people';
import type { VisitTypes } from './practice';

const MINUTE = 60_000;

const write = (time: number) => new Date(time).toISOString();
const ago = (minutes: number) => write(Date.now() - minutes * MINUTE);

/** At that time of day by this machine's clock, so that no visit is at night, whenever the service starts. */
function onDay(daysAhead: number, hour: number, minute = 0): number {
  const day = new Date();
  // Date carries days across the ends of months, so the 31st plus 2 falls in the next month and
  // -97 reaches back over several. Using calendar parts instead of adding 24 hours also keeps the
  // hour when the clocks change.
  return new Date(day.getFullYear(), day.getMonth(), day.getDate() + daysAhead, hour, minute).getTime();
}

/** The next time that an appointment could have, at least five minutes ahead. */
const soon = () => Math.ceil((Date.now() + 5 * MINUTE) / (5 * MINUTE)) * 5 * MINUTE;

/** Answers the visit that is going on. */
export function addVisits(world: World, people: People, types: VisitTypes): Visit {
  function add(
    patient: User,
    provider: User,
    type: keyof VisitTypes,
    state: VisitState,
    reason: Wording,
    more: Partial<Visit> = {},
    document: object = {},
  ): Visit {
    // Both spreads come last, so more can override the state or the provider, and document can
    // override the reason.
    const visit = addVisit(
      world,
      {
        patient,
        practiceID: types[type].practice_id,
        visitTypeID: types[type].id,
        providerID: provider.id,
        state,
        ...more,
      },
      {
        reason: {
          name: 'reason',
          label: both('What brings you in today?', '¿Cuál es el motivo de su visita?'),
          response: reason,
        },
        ...document,
      },
    );
    // Called for each visit as soon as it exists and before the next is added, so the order of the
    // calls below can matter.
    settleCurrentVisits(world, visit);
    return visit;
  }

  // For a begin of 9:40 and 14 minutes, the visit is created at 9:20, submitted at 9:25, started
  // at 9:40 and finished at 9:54, with a duration of 840 seconds.
  const past = (begin: number, minutes: number) => ({
    created_at: write(begin - 20 * MINUTE),
    submitted_at: write(begin - 15 * MINUTE),
    confirmed_at: write(begin),
    started_at: write(begin),
    finished_at: write(begin + minutes * MINUTE),
    completed_at: write(begin + minutes * MINUTE),
    duration_seconds: minutes * 60,
  });
  // The patient takes three minutes to fill in the request: waiting(12) means created 15 minutes
  // ago and submitted 12 minutes ago.
  const waiting = (minutes: number) => ({
    created_at: ago(minutes + 3),
    submitted_at: ago(minutes),
    patient_location: 'ME',
    state_geo_determined_by: 'geoip',
  });
  const { elena, noah, george, sofia, hannah, marcus, amara, daniel, priya, tomas } = people;

  add(elena, amara, 'general', 'scheduled', both('Blood pressure follow-up', 'Control de la presión'), {
    scheduled_at: write(onDay(2, 10, 15)),
    estimated_duration_in_minutes: 15,
  });
  // addPrescriptions finds this visit as Elena's completed one and copies its completed_at, so
  // another completed visit of hers could take its place there. It ends at 9:54 and is signed 26
  // minutes later.
  add(
    elena,
    amara,
    'general',
    'completed',
    both('Sore throat and fever', 'Dolor de garganta y fiebre'),
    {
      ...past(onDay(-21, 9, 40), 14),
      signed_at: write(onDay(-21, 10, 20)),
      visit_survey: [
        {
          label: both('How was your provider?', '¿Cómo le atendió su proveedor?'),
          kind: 'rating',
          response: 5,
        },
        {
          label: both('What could we do better?', '¿Qué podríamos mejorar?'),
          kind: 'string',
          response: both('Nothing. Thank you!', 'Nada. ¡Gracias!'),
        },
      ],
    },
    {
      chart: [
        {
          name: 'subjective',
          label: both('Subjective', 'Subjetivo'),
          value: both(
            'Sore throat for three days, fever up to 38.4 °C.',
            'Dolor de garganta desde hace tres días, fiebre de hasta 38.4 °C.',
          ),
        },
        {
          name: 'assessment',
          label: both('Assessment', 'Evaluación'),
          value: both('Streptococcal pharyngitis.', 'Faringitis estreptocócica.'),
        },
        {
          name: 'plan',
          label: 'Plan',
          value: both(
            'Amoxicillin for ten days, rest and fluids.',
            'Amoxicilina por diez días, reposo y líquidos.',
          ),
        },
      ],
      chart_codes: { icd: [{ code: 'J02.0', description: 'Streptococcal pharyngitis' }], cpt: [] },
    },
  );
  // The amount is in cents: 4500 divided by subunit_to_unit makes $45, the price that
  // addVisitTypes sets for a skin visit.
  add(elena, priya, 'skin', 'paid', both('A mole that has changed', 'Un lunar que cambió'), {
    ...past(onDay(-64, 15, 5), 11),
    signed_at: write(onDay(-64, 15, 35)),
    copay: { fractional: '4500.0', currency: { iso_code: 'USD', symbol: '$', subunit_to_unit: 100 } },
  });
  // The patient is the child and not Elena, so a search by her id, as in addPrescriptions, passes
  // over this completed visit.
  add(noah, daniel, 'general', 'completed', both('Ear ache', 'Dolor de oído'), past(onDay(-40, 16, 30), 9));
  // No confirmed_at or started_at is given, because the visit ended six minutes after the request
  // without being held. Elena is named on the visit as canceled_by and in the document as the
  // initiator, and the two have to agree.
  add(
    elena,
    daniel,
    'general',
    'canceled',
    both('Headache', 'Dolor de cabeza'),
    {
      created_at: write(onDay(-97, 11, 10)),
      submitted_at: write(onDay(-97, 11, 10)),
      completed_at: write(onDay(-97, 11, 16)),
      finished_at: write(onDay(-97, 11, 16)),
      canceled_by: elena.id,
    },
    {
      cancel_details: {
        reason: both('I don’t need this visit anymore', 'Ya no necesito esta visita'),
        initiator_id: elena.id,
        initiator_role: 'patient',
      },
    },
  );

  add(george, amara, 'general', 'submitted', both('Dizzy since yesterday', 'Mareos desde ayer'), {
    ...waiting(12),
    patient_status: 'ready',
  });
  // Sofia submitted eight minutes after George, so he has waited longer of the two who are
  // submitted to Amara.
  add(
    sofia,
    amara,
    'skin',
    'submitted',
    both('Itchy rash on both arms', 'Erupción con comezón en ambos brazos'),
    {
      ...waiting(4),
      patient_status: 'arrived',
    },
  );
  // soon adds five minutes and rounds up to a multiple of five: at 10:02 it gives 10:10. The start
  // is thus less than ten minutes ahead or exactly five, within the 15 of
  // timing_impending_buffer_minutes.
  add(
    hannah,
    amara,
    'general',
    'impending',
    both('Results of the blood test', 'Resultados del análisis de sangre'),
    {
      scheduled_at: write(soon()),
      estimated_duration_in_minutes: 15,
    },
  );
  // Tomas is added as away, so this visit has a set time, tomorrow at 11:00, rather than a place
  // in the waiting room.
  add(george, tomas, 'checkup', 'scheduled', both('Yearly checkup', 'Chequeo anual'), {
    scheduled_at: write(onDay(1, 11)),
    estimated_duration_in_minutes: 30,
  });
  // Counted back from now and not from a time of day, so this visit ended 2 hours and 47 minutes
  // ago whenever the service starts.
  add(
    hannah,
    amara,
    'general',
    'completed',
    both('Cough that will not go away', 'Tos que no se quita'),
    past(Date.now() - 3 * 60 * MINUTE, 13),
  );
  add(sofia, priya, 'skin', 'unsubmitted', '');
  // Submitted 16 minutes ago and started 5 minutes ago, so Marcus waited for 11. This is the visit
  // that the caller gets, so a visit added later must go before this return.
  return add(
    marcus,
    daniel,
    'general',
    'active',
    both('Lower back pain', 'Dolor en la parte baja de la espalda'),
    {
      ...waiting(16),
      confirmed_at: ago(5),
      started_at: ago(5),
    },
  );
}
