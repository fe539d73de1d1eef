import { number } from './core/input';
import { forbidden, missing } from './core/refusals';
import type { User, Visit } from './records';
import type { Grant } from './rooms/tokens';
import type { World } from './world';

export const isStaff = ({ role }: User) => role !== 'patient' && role !== 'attendee';

/** Whether a person sees patients, at that practice or at any. An owner can be a provider, too. */
export const isProvider = ({ roles }: User, practiceID?: number) =>
  roles.some(({ role, practice_id }) => role === 'physician' && practice_id === (practiceID ?? practice_id));

/** Whether the person is the viewer or their dependant. */
export const actsFor = (viewer: User, person: User) =>
  viewer.id === person.id || (person.is_dependent && person.creator_user_id === viewer.id);

/** Whether the viewer is the visit's patient or the patient's guardian. */
export function ownsVisit(world: World, viewer: User, visit: Visit): boolean {
  const patient = world.users.get(visit.patient_id);
  return patient !== undefined && actsFor(viewer, patient);
}

/** Whom the others of a visit see: a parent takes part as their child. */
export const participantOf = (world: World, viewer: User, visit: Visit): User =>
  ownsVisit(world, viewer, visit) ? world.users.get(visit.patient_id)! : viewer;

export const worksAt = (viewer: User, practiceID: unknown) =>
  isStaff(viewer) && viewer.practice_ids.includes(number(practiceID) ?? 0);

/** Staff see the lists of one practice at a time, a patient those of all of theirs. */
export const practiceOfStaff = (viewer: User, request: { header(name: string): string | undefined }) =>
  isStaff(viewer) ? number(request.header('practice-id')) : undefined;

const sharePractice = (one: User, other: User) =>
  one.practice_ids.some((id) => other.practice_ids.includes(id));

/** May read the person's own data; the clinicians of a practice are known to everybody there. */
export const seesPrivately = (viewer: User, person: User) =>
  actsFor(viewer, person) || (isStaff(viewer) && sharePractice(viewer, person));

/** "record" is what is written about the patient, and every change to the visit. */
type VisitPart = 'visit' | 'call' | 'record';

/**
 * Who was invited to a visit sees it while they wait, its call and chat once they are let in, and its record
 * never.
 */
export function seesVisit(world: World, viewer: User, visit: Visit, part: VisitPart = 'visit'): boolean {
  if (worksAt(viewer, visit.practice_id) || ownsVisit(world, viewer, visit)) return true;
  if (part === 'record') return false;
  const place = world.attendees.find((one) => one.user_id === viewer.id && one.visit_id === visit.id);
  return place !== undefined && (part === 'call' ? place.status === 'allowed' : place.status !== 'removed');
}

/** A token outlives its holder's right to the call, such as a guest's who was put out. */
export function belongsInRoom(world: World, { room, accountID }: Grant): boolean {
  const visit = world.visits.find(({ obfuscated_id }) => obfuscated_id === room);
  const viewer = world.users.get(accountID);
  return visit !== undefined && viewer !== undefined && seesVisit(world, viewer, visit, 'call');
}

/** The person of this id, if the viewer may act on their data. */
export function reachUser(world: World, viewer: User, id: unknown): User {
  const user = world.users.get(id);
  if (!user) throw missing('This person', 'user-not-found');
  if (!seesPrivately(viewer, user)) throw forbidden();
  return user;
}

/** The person of this id, if the viewer is that person or looks after them. */
export function reachOwnUser(world: World, viewer: User, id: unknown): User {
  const user = reachUser(world, viewer, id);
  if (!actsFor(viewer, user)) throw forbidden();
  return user;
}

export function reachVisit(world: World, viewer: User, id: unknown, part?: VisitPart): Visit {
  const visit = world.visits.get(id) ?? world.visits.find(({ obfuscated_id }) => obfuscated_id === id);
  if (!visit) throw missing('This visit', 'visit-not-found');
  if (!seesVisit(world, viewer, visit, part)) throw forbidden();
  return visit;
}

/** Refuses a viewer who doesn't work at the practice. */
export function assertStaff(viewer: User, practiceID: unknown): void {
  if (!worksAt(viewer, practiceID)) throw forbidden();
}
