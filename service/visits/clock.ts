import { tellPractice } from '../realtime/announce';
import type { Visit } from '../records';
import { ownsVisit, participantOf } from '../rights';
import type { World } from '../world';
import { changeState } from './states';

const MINUTE = 60_000;

/** Minutes a patient may wait before the providers are reminded. */
const LONGEST_WAIT = 20;

const reached = (time: unknown, now: number) => typeof time === 'string' && Date.parse(time) <= now;

const reminded = new WeakSet<Visit>();

/** The check-in time that was announced for a visit: one that is moved is announced again. */
const announcedCheckIns = new WeakMap<Visit, unknown>();

/** Does what is due: called every few seconds. */
export function passTime(world: World, now = Date.now()): void {
  for (const visit of world.visits.all()) {
    const buffer = world.visitTypes.get(visit.visit_type_id)?.timing_impending_buffer_minutes ?? 15;
    if (visit.state === 'scheduled' && reached(visit.scheduled_at, now + buffer * MINUTE)) {
      changeState(world, visit, 'impending');
    }
    becomeActive(world, visit);
    const checkIn = visit['needs_patient_confirmation'] && visit['check_in_at'];
    if (reached(checkIn, now) && announcedCheckIns.get(visit) !== checkIn) {
      announcedCheckIns.set(visit, checkIn);
      tellPractice(world, visit.practice_id, 'visitCheckInTime', { visit_id: visit.id });
    }
    const isLate = visit.state === 'submitted' && reached(visit.submitted_at, now - LONGEST_WAIT * MINUTE);
    if (isLate && !reminded.has(visit)) {
      reminded.add(visit);
      tellPractice(world, visit.practice_id, 'visitOverMaxRespondTime', {
        visit_id: visit.id,
        provider_ids: visit.preferred_physician_id
          ? [visit.preferred_physician_id]
          : world.memberships
              .where(({ visit_type_id }) => visit_type_id === visit.visit_type_id)
              .map(({ user_id }) => user_id),
      });
    }
  }
}

/** Notes that a person has opened or left the call page of a visit. */
export function noticePresence(world: World, channel: string, userID: number, isPresent: boolean): void {
  const visit = world.visits.find((one) => channel === callChannel(one));
  const member = world.users.get(userID);
  if (!visit || !member) return;
  const user = participantOf(world, member, visit);
  becomeActive(world, visit);
  const status = !isPresent ? 'not_present' : visit.state === 'active' ? 'in_visit' : 'present';
  const live_status_updated_ms = Date.now();
  user['live_status'] = { status, status_updated_ms: live_status_updated_ms, visit_id: visit.id };
  tellPractice(world, visit.practice_id, 'liveStatusChanged', {
    user_id: user.id,
    live_status: status,
    live_status_updated_ms,
    visit_id: visit.id,
  });
}

const callChannel = (visit: Visit) => `presence-visit-${visit.obfuscated_id}`;

/** With both sides on the call page a visit that was started is active. */
function becomeActive(world: World, visit: Visit): void {
  if (visit.state !== 'pending') return;
  const present = world.users.pick(world.channels.members(callChannel(visit)));
  const hasProvider = present.some(({ id }) => id === visit.preferred_physician_id);
  const hasPatient = present.some((one) => ownsVisit(world, one, visit));
  if (hasProvider && hasPatient) {
    changeState(world, visit, 'active', { initiator_id: visit.preferred_physician_id });
  }
}
