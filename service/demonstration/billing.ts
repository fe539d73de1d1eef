/*
 * Adds completed visits for George and Sofia with Amara as the provider, and gives both patients a
 * card. George also gets a validated insurance policy in his health document, which is what sets
 * the two apart. SAMPLES is separate: a list of inputs for the forms, each with its outcome.
 */
import { both, type Wording } from '../core/language';
import type { User } from '../records';
import { addVisit } from '../visits/create';
import type { World } from '../world';
import type { People } from './people';
import type { VisitTypes } from './practice';

const HOUR = 3_600_000;

/** What to type into the card and insurance forms, and what comes of it. */
export const SAMPLES = [
  ['4242 4242 4242 4242', 'a card that is accepted, with any future date and any code'],
  ['4000 0000 0000 0002', 'a card that is refused'],
  ['SM12345', 'a policy of Seaboard Mutual that verifies'],
  ['SM12340', 'a policy that does not'],
] as const;

/** Two finished visits that wait to be charged: one of an insured patient, one at the full price. */
export function addBilling(world: World, { george, sofia, amara }: People, { skin }: VisitTypes): void {
  // The visit's times hang together through at, and duration_seconds repeats the 12 minutes
  // between started_at and finished_at, so a change to one needs the other.
  function addUncharged(patient: User, hoursAgo: number, response: Wording) {
    // Both members hold the same object, so a change made through one shows in the other.
    patient['card'] = { id: patient.id, last4: '4242', kind: 'Visa' };
    patient['preferred_card'] = patient['card'];
    // Minutes count from the confirmation, hoursAgo before now. With 26 hours, at(-20) is 26 h 20
    // min ago and at(12) is 25 h 48 min ago.
    const at = (minutes: number) => new Date(Date.now() - hoursAgo * HOUR + minutes * 60_000).toISOString();
    addVisit(
      world,
      {
        patient,
        practiceID: skin.practice_id,
        visitTypeID: skin.id,
        providerID: amara.id,
        state: 'completed',
        created_at: at(-20),
        submitted_at: at(-15),
        confirmed_at: at(0),
        started_at: at(0),
        finished_at: at(12),
        completed_at: at(12),
        duration_seconds: 12 * 60,
      },
      {
        reason: {
          name: 'reason',
          label: both('What is wrong with your skin?', '¿Qué problema tiene en la piel?'),
          response,
        },
      },
    );
  }
  addUncharged(george, 26, both('A dry patch on the elbow', 'Una zona seca en el codo'));
  addUncharged(sofia, 50, both('Sunburn on the shoulders', 'Quemadura de sol en los hombros'));

  george['insurance_last_validated_at'] = new Date().toISOString();
  george['insurance_validation_result'] = { validated: true };
  // What the document already holds is read and spread first, so that writing the insurance
  // doesn't drop the rest of it.
  world.vault.write(george.vault_vault_id, george.vault_health_doc_id, {
    ...world.vault.read(george.vault_vault_id, george.vault_health_doc_id),
    insurance: {
      trading_partner_id: '301',
      trading_partner_name: 'Seaboard Mutual',
      trading_partner_label: 'Seaboard Mutual',
      no_insurance: false,
      relationship_to_patient: 'self',
      policy_holder_first_name: george.first_name,
      policy_holder_last_name: george.last_name,
      policy_holder_dob: george.dob,
      policy_number: 'SM55871',
      last_migrated_at: Date.now(),
    },
  });
}
