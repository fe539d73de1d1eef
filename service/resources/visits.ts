/*
 * Lists visits and shows single ones, limited to what the viewer may see. A list runs through
 * searchVisits, which first picks by state, rights, practice, patient and provider, then applies
 * the narrower filters and the order. answerVisits takes that result, counts it per segment, and
 * cuts one segment or all of them to a page. A single visit goes through reachVisit, which throws
 * if it doesn't exist or the viewer may not see it.
 */
import type { Call, Routes } from '../core/calls';
import { document, page, resource } from '../core/documents';
import { flag, ids, list, number, only, record, text } from '../core/input';
import type { Visit, VisitState } from '../records';
import { practiceOfStaff, reachVisit, seesVisit } from '../rights';
import { isInScope } from '../sessions';
import { readDays } from '../visits/times';
import { visitResource, visitView } from './visit-views';

/**
 * Also decides the order of a list: one that asks for any of these states is sorted as a queue,
 * the others as history.
 */
const UPCOMING: VisitState[] = ['submitted', 'impending', 'pending', 'active', 'scheduled'];
const DONE: VisitState[] = ['completed', 'paid'];

/** The states behind each status that a list can ask for. */
const STATUSES: Record<string, VisitState[]> = {
  waiting: ['submitted', 'impending', 'pending', 'active'],
  patient_waiting: ['submitted', 'impending'],
  patient_in_visit: ['pending', 'active'],
  upcoming: UPCOMING,
  scheduled: ['scheduled', 'impending'],
  completed: DONE,
  recent: DONE,
  incomplete: ['canceled'],
  expired: ['expired'],
  all: [...DONE, 'canceled'],
};

/**
 * Used if the request names neither fields nor a limit: data is spread after it, so a limit of 50
 * given there wins.
 */
const PAGE_SIZE = 20;

/**
 * Both the date range and the order of past visits go by this: a visit submitted on the 2nd and
 * completed on the 3rd counts for the 3rd.
 */
const newest = (visit: Visit) => visit.completed_at ?? visit.submitted_at ?? visit.created_at;

/** Who waits comes by their arrival, who is still to come by their appointment. */
const turn = (visit: Visit) => visit.submitted_at ?? visit.scheduled_at ?? visit.created_at;

/** Answers the visits of all segments that pass the filters. */
function searchVisits({ world, user, token, data, request }: Call): { passing: Visit[]; total: number } {
  const status = text(data['status']) || 'waiting';
  // A status that STATUSES doesn't know is taken as the name of a state itself, so 'paid' finds
  // paid visits alone.
  const states = STATUSES[status] ?? [status as VisitState];
  const isHistory = !states.some((state) => UPCOMING.includes(state));
  const patient = number(data['patient_id']);
  const practice = practiceOfStaff(user, request);
  const isOwnOnly = flag(data['filter_by_provider']) && user.role === 'physician';
  // A provider named in the request wins over filter_by_provider, which stands for the physician
  // who asks.
  const provider = number(data['provider']) ?? (isOwnOnly ? user.id : undefined);
  const providers = ids(data['provider_ids']);
  const statuses = list(data['patient_statuses']).map(text);
  const kind = text(data['kind']);
  const search = text(data['search']).toLowerCase();
  const [from, through] = readDays(data['start_date'], data['end_date']);
  const actions = list(data['actions_required']).map(text);

  // Its length becomes the total, so what is filtered here lowers that number and what is filtered
  // below doesn't.
  const listed = world.visits.where(
    (visit) =>
      states.includes(visit.state) &&
      seesVisit(world, user, visit) &&
      isInScope(world, token, visit) &&
      (practice === undefined || visit.practice_id === practice) &&
      (patient === undefined || visit.patient_id === patient) &&
      (provider === undefined || visit.preferred_physician_id === provider),
  );
  // Every group of conditions must hold, while one of the required actions is enough. The range
  // takes in its start and leaves out its end, so two ranges that touch share no visit.
  const passing = listed.filter((visit) => {
    // Patients tell their own visits apart by whom they saw.
    const people = [visit.patient_id, user.role === 'patient' ? visit.preferred_physician_id : null];
    const names = people.map((id) => (id && world.users.get(id)?.full_name.toLowerCase()) || '');
    return (
      (providers.length === 0 || providers.includes(visit.preferred_physician_id ?? 0)) &&
      (statuses.length === 0 || statuses.includes(text(visit['patient_status']))) &&
      (kind !== 'scheduled' || visit.scheduled_at !== null) &&
      (kind !== 'on_demand' || visit.scheduled_at === null) &&
      newest(visit) >= from &&
      newest(visit) < through &&
      (actions.length === 0 ||
        (actions.includes('to_sign') && DONE.includes(visit.state) && !visit['signed_at']) ||
        (actions.includes('to_co_sign') && visit['requires_cosign'] && !visit['cosigned_at'])) &&
      (search === '' ||
        [String(visit.id), visit.obfuscated_id.toLowerCase()].includes(search) ||
        names.some((name) => name.includes(search)))
    );
  });
  passing.sort((one, other) =>
    isHistory ? newest(other).localeCompare(newest(one)) : turn(one).localeCompare(turn(other)),
  );
  return { passing, total: listed.length };
}

function answerVisits(call: Call) {
  const { world, user, data } = call;
  const { passing, total } = searchVisits(call);
  // Counts draw on all passing visits, not on the chosen segment, so with segment 2 open the
  // others still get their numbers.
  const inSegment = (id: number) => passing.filter((visit) => visit.current_segment_id === id);
  const segment = flag(data['all_segments']) ? undefined : number(data['segment_id']);
  const matching = segment === undefined ? passing : inSegment(segment);
  const fields = list(record(data['fields'])['visit']).map(text);
  // Who asks only for ids wants to know of every visit.
  const { shown, meta } = page(matching, fields.length > 0 ? data : { limit: PAGE_SIZE, ...data }, total);
  // An empty segment is counted too: a client keeps the last count of one that is left out.
  const counts = Object.fromEntries(
    world.segments.where(() => true).map(({ id }) => [id, inSegment(id).length]),
  );
  return document(
    shown.map((visit) =>
      fields.length > 0
        ? resource('visit', { id: visit.id, ...only(visitView(world, visit, user), fields) })
        : visitResource(world, visit, user),
    ),
    { ...meta, segment_visit_counts: counts },
  );
}

export const visitRoutes: Routes = {
  'GET v3 /visits': answerVisits,
  'POST v3 /visits/search': answerVisits,
  'GET v3 /visits/:id': ({ world, user, params }) =>
    document(visitResource(world, reachVisit(world, user, params['id']), user)),
};
