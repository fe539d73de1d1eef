/*
 * Lists insurers and checks a patient's policy number against a simple rule, with a limit on
 * failed tries. The routes that touch a patient find them through reachPatient and record the
 * outcome on the patient with settle.
 */
import { type Call, OK, type Routes } from '../core/calls';
import { record, text } from '../core/input';
import { Refusal } from '../core/refusals';
import type { User } from '../records';
import { reachUser } from '../rights';

const TRIES = 3;

/**
 * Ids count up from 301, and a handle is the name in lower case with underscores, such as
 * "northern_shield" for id 302.
 */
const PARTNERS = ['Seaboard Mutual', 'Northern Shield', 'Pine State Health Plan'].map((name, index) => ({
  id: String(301 + index),
  handle: name.toLowerCase().replaceAll(' ', '_'),
  name,
  label: name,
}));

const reachPatient = ({ world, user, data }: Call) => reachUser(world, user, data['patient_id']);

/**
 * Null clears both the result and its time. Any other value is stored together with the present
 * time.
 */
function settle(patient: User, validated: boolean | 'passed' | null): void {
  patient['insurance_last_validated_at'] = validated === null ? null : new Date().toISOString();
  patient['insurance_validation_result'] = validated === null ? null : { validated };
}

export const insuranceRoutes: Routes = {
  'GET v2 /trading_partners': () => ({ trading_partners: PARTNERS }),

  // A policy number that ends in 0 is unknown to its insurer.
  'POST v3 /insurance_validations': (call) => {
    const patient = reachPatient(call);
    const tries = call.world.own('insurance_tries');
    // Counts the present try as well. With a stored count of 2 this is the third and goes ahead
    // with none remaining; with 3 it is the fourth and is refused.
    const used = Number(tries.get(patient.id)?.['count'] ?? 0) + 1;
    if (used > TRIES) {
      throw new Refusal(422, 'There are no tries left today.', 'max-eligibility-tries-reached');
    }
    const number = text(record(call.data['insurance'])['policy_number']);
    const validated = number !== '' && !number.endsWith('0');
    // The entry has the patient's id, so tries are counted per patient. A success sets the count
    // back to 0.
    tries.add({ id: patient.id, count: validated ? 0 : used });
    settle(patient, validated);
    return { validated, remaining_third_party_requests: TRIES - used, communication_error: false };
  },
  'PUT v3 /insurance_validations/opt_out': (call) => {
    settle(reachPatient(call), 'passed');
    return OK;
  },
  'PUT v3 /insurance_validations/clear': (call) => {
    settle(reachPatient(call), null);
    return OK;
  },
};
