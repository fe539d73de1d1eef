import type { Visit } from '../records';
import { addVisit } from '../visits/create';
import type { World } from '../world';

/** Adds patients, named by their place, until so many wait for the first provider. Answers the visits in that order. */
export function fillWaitingRoom(world: World, count: number): Visit[] {
  const waiting = world.visits.where(({ state }) => state === 'submitted');
  const { practice_id, visit_type_id, preferred_physician_id, patient_id } = waiting[0]!;
  const { id: _, ...person } = world.users.get(patient_id)!;
  for (let place = waiting.length + 1; place <= count; place += 1) {
    const names = { first_name: 'Patient', last_name: String(place), full_name: `Patient ${place}` };
    const visit = addVisit(world, {
      patient: world.users.add({ ...person, ...names, email: `waiting${place}@example.test` }),
      practiceID: practice_id,
      visitTypeID: visit_type_id,
      providerID: preferred_physician_id,
      state: 'submitted',
      patient_status: 'arrived',
      submitted_at: new Date(Date.now() - (count - place) * 120).toISOString(),
    });
    waiting.push(visit);
  }
  return waiting;
}
