/*
 * Turns something that happened at a practice, to a person or to a visit into an event on the
 * publish and subscribe channels. Visit events go through the practice form and so reach the
 * practice's one channel, with facts by which a receiver can tell whose visit it is.
 */
import { inLanguage } from '../core/language';
import type { Fields } from '../core/tables';
import type { User, Visit } from '../records';
import type { World } from '../world';

/** Tells everybody at the practice, its patients too; each application picks what concerns it. */
export function tellPractice(world: World, practiceID: number, event: string, data: Fields): void {
  const handle = world.practices.get(practiceID)?.handle;
  if (handle) world.channels.publish(`${handle}_notification_channel`, event, data);
}

export function tellUser(world: World, user: User | undefined, event: string, data: Fields): void {
  // The publish runs under the reader's locale, not that of the caller who caused the event.
  if (user) inLanguage(user.locale, () => world.channels.publish(user.notification_channel, event, data));
}

export const visitFacts = (visit: Visit): Fields => ({
  visit_id: visit.id,
  obfuscated_id: visit.obfuscated_id,
  patient_id: visit.patient_id,
  // Empty reaches every provider of the practice.
  provider_id: visit.prefers_first_available ? null : visit.preferred_physician_id,
  preferred_physician_id: visit.preferred_physician_id,
});

export function tellVisit(world: World, visit: Visit, event: string, data: Fields = {}): void {
  // The extra data is spread last, so a member of it replaces a visit fact of the same name.
  tellPractice(world, visit.practice_id, event, { ...visitFacts(visit), ...data });
}
