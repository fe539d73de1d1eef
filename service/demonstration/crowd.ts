/*
 * Fills the waiting room up to a given count, taking the practice, visit type and provider from
 * the first submitted visit, so at least one must exist. If enough are waiting already, nothing is
 * added.
 */
import { addPerson } from '../people';
import type { Visit } from '../records';
import { addVisit } from '../visits/create';
import type { World } from '../world';

/** Adds patients, named by their place, until so many wait for the first provider. Answers the visits in that order. */
export function fillWaitingRoom(world: World, count: number): Visit[] {
  const waiting = world.visits.where(({ state }) => state === 'submitted');
  const { practice_id, visit_type_id, preferred_physician_id } = waiting[0]!;
  const practices = world.practices.pick([practice_id]);
  // Places go on from those already waiting, and each is submitted 120 ms after the one before:
  // with a count of 100, place 50 came 6 seconds ago and place 100 now.
  for (let place = waiting.length + 1; place <= count; place += 1) {
    const visit = addVisit(world, {
      patient: addPerson(world, practices, {
        first: 'Patient',
        last: String(place),
        email: `waiting${place}@example.test`,
        gender: place % 2 === 0 ? 'male' : 'female',
        dob: `${1940 + (place % 80)}-05-${10 + (place % 20)}`,
      }),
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
