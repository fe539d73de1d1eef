/*
 * Takes a visit from its request to a booking and through later changes, and lists the booked
 * ones. Handlers for a single existing visit fetch it through `reach` or `reachToChange`, which
 * hold the access rules, then alter the record in place and leave moves between states to
 * `changeState` or `transition`. New visits come from `createVisit`, which finishes its checks
 * before it adds anything. Making and moving an appointment both end in `book`, which sets the
 * confirmation fields, moves the state and tells the other side.
 */
import { type Call, OK, type Routes } from '../core/calls';
import { page } from '../core/documents';
import { flag, number, only, record, text } from '../core/input';
import { both } from '../core/language';
import { forbidden, invalid, missing, Refusal } from '../core/refusals';
import { reachable, send } from '../outbox';
import { holderOf } from '../people';
import { tellUser, tellVisit, visitFacts } from '../realtime/announce';
import type { Practice, User, Visit, VisitState } from '../records';
import {
  actsFor,
  assertStaff,
  isProvider,
  isStaff,
  ownsVisit,
  practiceOfStaff,
  reachUser,
  reachVisit,
  worksAt,
} from '../rights';
import { isInScope, startSession } from '../sessions';
import { addVisit } from '../visits/create';
import {
  changeState,
  hasEnded,
  isBeingRequested,
  isBooked,
  TRANSITIONS,
  type TransitionName,
  transition,
} from '../visits/states';
import { isTaken, readDays, readDuration, readMoment, setTime } from '../visits/times';
import { createDependent } from './enrollment';
import { nestedUser } from './user-views';
import { nestedVisit } from './visit-views';

/**
 * The states that a client may ask for in `aasm_state`. 'scheduled' isn't among them: a booking
 * has to go through `make_appointment`, which insists on a time and sets the confirmation fields.
 */
const NEW_STATES = ['unsubmitted', 'unscheduled', 'submitted'];
/**
 * A visit in one of these states blocks another request for the same patient, and can't be given
 * to a different patient. 'scheduled' and 'impending' are left out, so an appointment ahead
 * doesn't stop a patient from asking for a visit now.
 */
const RUNNING: VisitState[] = ['submitted', 'pending', 'active'];

/** The patient of a new visit: the viewer, their dependant, or for staff any patient of their practice. */
function reachPatient({ world, user }: Call, id: unknown): User {
  const patient = reachUser(world, user, id);
  // Reaching a person isn't enough to request a visit for them: a viewer who isn't staff must also
  // act for the patient.
  if (!actsFor(user, patient) && !isStaff(user)) throw forbidden();
  return patient;
}

function reachProvider({ world }: Call, id: unknown): User {
  const provider = world.users.get(id);
  if (!provider || !isProvider(provider)) {
    throw new Refusal(422, 'This provider was not found.', 'specified-provider-not-found');
  }
  return provider;
}

function assertPatientOf({ id, name }: Practice, patient: User): void {
  if (patient.practice_ids.includes(id)) return;
  throw invalid(
    both(`${patient.full_name} is no patient of ${name}.`, `${patient.full_name} no es paciente de ${name}.`),
  );
}

/**
 * Each check stands before `addVisit`, so a refusal leaves no half-made visit behind. The visit is
 * added as 'unsubmitted' and only then moved to the wanted state, which records who started the
 * change.
 */
function createVisit(call: Call, state: VisitState, providerID: unknown): Visit {
  const { world, user, data } = call;
  const practice = world.practices.get(data['practice_id']);
  if (!practice) {
    throw new Refusal(422, 'This practice was not found.', 'create-visit-can-not-find-practice');
  }
  const type = world.visitTypes.get(data['visit_type_id']);
  // An unknown type gives undefined and fails this comparison just like a type of another
  // practice. Past this check `type` is known to exist.
  if (type?.practice_id !== practice.id) {
    throw new Refusal(422, 'This visit type was not found.', 'create-visit-can-not-find-visit-type');
  }
  const patient = reachPatient(call, data['patient_id']);
  assertPatientOf(practice, patient);
  // Null and a left-out field both mean that no provider is chosen yet. An id that is given must
  // belong to a provider.
  const provider = providerID == null ? undefined : reachProvider(call, providerID);
  const running = world.visits.find(
    (visit) => visit.patient_id === patient.id && RUNNING.includes(visit.state),
  );
  // 'unscheduled' passes because `make_appointment` creates its visits in that state: a patient
  // with a visit under way can still book a later one.
  if (running && state !== 'unscheduled') {
    throw new Refusal(422, 'This patient already has a visit.', 'specified-patient-has-active-visit');
  }

  // The document's id may come in either of two places; the first that isn't empty counts.
  const documentID =
    text(record(data['health_doc'])['document_id']) ||
    text(record(record(data['health_record'])['data'])['document_id']);
  // Looked up in the patient's own vault, so the id of a document that lies only in another
  // person's vault is refused.
  if (documentID && !world.vault.read(patient.vault_vault_id, documentID)) {
    throw invalid('The health document of the visit was not found.');
  }
  // A document serves one visit only, since the answers of the visit are written into it further
  // down.
  if (documentID && world.visits.find(({ health_doc_id }) => health_doc_id === documentID)) {
    throw invalid('This health document belongs to another visit.');
  }
  const scheduled_at = readMoment(data) ?? null;
  const minutes = readDuration(data);
  // Only a visit with a time can collide. `scheduled_at` is text, so it is turned into
  // milliseconds for the comparison.
  if (scheduled_at && isTaken(world, provider?.id, Date.parse(scheduled_at), minutes)) {
    throw new Refusal(422, 'This time has just been taken.', 'visit-schedule-already-taken');
  }
  // The duration is kept only together with a time. Without a given document the spread adds no
  // `health_doc_id` at all, and the id is read back from the finished visit below.
  const visit = addVisit(world, {
    patient,
    practiceID: practice.id,
    visitTypeID: type.id,
    providerID: provider?.id ?? null,
    state: 'unsubmitted',
    kind: text(data['kind']) || null,
    prefers_first_available: flag(data['prefers_first_available']),
    patient_location: data['patient_location'] ?? null,
    state_geo_determined_by: data['patient_location'] ? 'patient_override' : null,
    scheduled_at,
    estimated_duration_in_minutes: scheduled_at ? minutes : null,
    ...(documentID && { health_doc_id: documentID }),
  });
  const document = world.vault.read(visit.vault_id, visit.health_doc_id);
  const { insurance } = data;
  const answers = { ...(insurance ? { insurance } : {}), ...record(data['request_questions']) };
  // The stored document is spread last, so what it already holds wins: if it has an `insurance`
  // and the request brings another, the stored one stays. The request only fills in what is
  // absent.
  world.vault.write(visit.vault_id, visit.health_doc_id, { ...answers, ...document });
  if (state !== 'unsubmitted') changeState(world, visit, state, { initiator_id: user.id });
  return visit;
}

/** Sends a link that signs the patient in for this visit alone, as they may have no password yet. */
function sendWayIn(call: Call, visit: Visit): void {
  const { world, user } = call;
  const patient = world.users.get(visit.patient_id)!;
  // The message and the session are for the holder, while the text names the patient; the two can
  // be different people.
  const holder = holderOf(world, patient);
  const phone = text(holder['phone_cell']);
  const query = new URLSearchParams({
    command: 'auth',
    secureAuthenticationToken: startSession(world, holder, visit),
  });
  // A text message comes first; email is used only if the holder has no mobile number.
  send(
    world,
    phone ? 'sms' : 'email',
    phone || holder.email,
    both(
      `${user.full_name} is expecting ${patient.full_name} for a video visit.`,
      `${user.full_name} espera a ${patient.full_name} para una visita por video.`,
    ),
    reachable(call, `/r?${query}`),
  );
}

const sides = ({ world }: Call, visit: Visit) =>
  world.users.pick([visit.patient_id, visit.preferred_physician_id]);

/** A visit booked by the practice waits for the patient's word. */
function book(call: Call, visit: Visit): void {
  const { world, user } = call;
  // A patient who books has agreed by doing so; a booking by the practice needs their word, and
  // `check_in_at` then holds the appointment's time. Moving an appointment runs through here too,
  // so a confirmed visit that the practice moves must be confirmed again.
  visit['needs_patient_confirmation'] = worksAt(user, visit.practice_id);
  visit['check_in_at'] = visit['needs_patient_confirmation'] ? visit.scheduled_at : null;
  changeState(world, visit, 'scheduled', { initiator_id: user.id });
  // Runs after the change of state because `to_state` reads the visit's new one. Whoever books
  // isn't told: a booking by the provider reaches the patient alone, one by other staff reaches
  // both sides.
  for (const person of sides(call, visit)) {
    if (person.id !== user.id) {
      tellUser(world, person, 'appointmentCreated', { ...visitFacts(visit), to_state: visit.state });
    }
  }
}

/** Staff set the patient's state with a booking, or take their own setting back. */
function overrideLocation({ user, data }: Call, visit: Visit): void {
  const state = text(data['patient_location']) || null;
  // Without a location in the request, only an earlier staff setting is cleared. A visit marked
  // 'patient_override' keeps its location, while one marked 'provider_override' gets null in both
  // fields.
  if (!isStaff(user) || (!state && visit['state_geo_determined_by'] !== 'provider_override')) return;
  Object.assign(visit, { patient_location: state, state_geo_determined_by: state && 'provider_override' });
}

const answer = ({ world, user }: Call, visit: Visit) => ({ visit: nestedVisit(world, visit, user) });

const reach = ({ world, user, params }: Call) => reachVisit(world, user, params['id'], 'record');

/** The visit, if it may be changed: not once it has ended, and by its patient only as long as `isOpen`. */
function reachToChange(call: Call, isOpen: (visit: Visit) => boolean): Visit {
  const visit = reach(call);
  // Comes first because it binds the practice as well. `isOpen` below only limits people who don't
  // work at the practice of the visit, so staff can pass it in any state that hasn't ended.
  if (hasEnded(visit)) throw new Refusal(422, 'This visit has already ended.', 'visit-already-ended');
  if (!isOpen(visit) && !worksAt(call.user, visit.practice_id)) {
    throw new Refusal(
      422,
      both('This visit can no longer be changed.', 'Esta visita ya no se puede cambiar.'),
    );
  }
  return visit;
}

const isAhead = (visit: Visit) => isBeingRequested(visit) || isBooked(visit);

function changeProvider(call: Call, visit: Visit): void {
  const { world, user, data } = call;
  visit.prefers_first_available = flag(data['prefers_first_available']);
  const provider = reachProvider(call, data['preferred_physician_id']);
  // The same provider again is no change and nobody is told, but the preference above has been
  // stored by then.
  if (provider.id === visit.preferred_physician_id) return;
  visit.preferred_physician_id = provider.id;
  tellVisit(world, visit, 'visitPhysicianChanged', { initiator_id: user.id });
}

/** The former patient's insurance must not pay for the new one. */
function changePatient({ world, data }: Call, visit: Visit, patient: User): void {
  visit.patient_id = patient.id;
  const document = world.vault.read(visit.vault_id, visit.health_doc_id);
  // Only `insurance` is replaced, the other answers stay. If the request brings none it becomes
  // undefined, so the former value doesn't survive in either case.
  world.vault.write(visit.vault_id, visit.health_doc_id, { ...document, insurance: data['insurance_data'] });
}

/** Members that the application may write on a visit itself. */
const PATCHABLE = ['patient_status', 'current_segment_id', 'patient_location', 'state_geo_determined_by'];

export const visitRequestRoutes: Routes = {
  'POST v2 /visits.json': (call) => {
    const state = text(call.data['aasm_state']);
    if (!NEW_STATES.includes(state)) throw invalid(`A new visit can't be "${state}".`);
    const visit = createVisit(call, state as VisitState, call.data['preferred_physician_id']);
    if (visit.kind === 'quick_entry') sendWayIn(call, visit);
    return answer(call, visit);
  },

  'POST v2 /scheduling/make_appointment.json': (call) => {
    // `createVisit` accepts a request without a time, so an appointment has to ask for one itself.
    if (!readMoment(call.data)) throw invalid('Please choose a time.');
    const visit = createVisit(call, 'unscheduled', call.data['provider_id']);
    overrideLocation(call, visit);
    book(call, visit);
    return answer(call, visit);
  },
  'PUT v2 /scheduling/appointments/:id': (call) => {
    const visit = reachToChange(call, isAhead);
    // Tried on a copy: a time that is taken must leave the visit with its provider.
    const moved = { ...visit, preferred_physician_id: reachProvider(call, call.data['provider_id']).id };
    setTime(call.world, moved, call.data);
    // Reached only if `setTime` didn't throw. Provider and time thus arrive on the real visit
    // together or not at all.
    Object.assign(visit, moved);
    // A missing or unknown type keeps the present one, unlike at creation, where it is refused.
    visit.visit_type_id = call.world.visitTypes.get(call.data['visit_type_id'])?.id ?? visit.visit_type_id;
    overrideLocation(call, visit);
    book(call, visit);
    return answer(call, visit);
  },

  'PUT v3 /visits/:id': (call) => {
    // The practice may still set a patient's status after the visit.
    const visit = isStaff(call.user) ? reach(call) : reachToChange(call, () => true);
    // Must be read before the assignment below, which may overwrite it.
    const previous_segment_id = visit.current_segment_id;
    // Members outside the list, such as `state` or `patient_id`, are ignored, so a patch can't get
    // round the routes that check those changes.
    Object.assign(visit, only(call.data, PATCHABLE));
    const moved = visit.current_segment_id !== previous_segment_id;
    // Sent for each patch, whatever it changed. The segments are added only if they differ: going
    // from 3 to 4 sends `segment_id` 4 and `previous_segment_id` 3, while a new `patient_status`
    // alone sends neither.
    tellVisit(call.world, visit, 'visitSegmentChanged', {
      initiator_id: call.user.id,
      patient_status: visit['patient_status'],
      ...(moved && { segment_id: visit.current_segment_id, previous_segment_id }),
    });
    return OK;
  },

  'PUT v2 /visits/:id/transition/:name': (call) => {
    const name = call.params['name'] as TransitionName;
    // The name comes from the path, so only the table's own keys count; an inherited one such as
    // 'toString' would pass a plain lookup. 'charge' can't be asked for through this route.
    if (!Object.hasOwn(TRANSITIONS, name) || name === 'charge') throw missing('This change');
    return { state: transition(call.world, call.user, reach(call), name) };
  },
  'POST v2 /visits/:id/cancel_visit': (call) => {
    transition(call.world, call.user, reach(call), 'cancel');
    return OK;
  },
  'POST v4 /visits_room/:id/start_visit': (call) => {
    const visit = reachToChange(call, isBooked);
    // `reachToChange` also lets the patient of a booked visit through, so staff must be asked for
    // separately.
    assertStaff(call.user, visit.practice_id);
    // Its patient may join from now on, as when its time has come.
    if (visit.state === 'scheduled') changeState(call.world, visit, 'impending');
    return OK;
  },

  'POST v2 /visits/:id/update_preferred_physician': (call) => {
    const visit = reachToChange(call, isBeingRequested);
    changeProvider(call, visit);
    return nestedVisit(call.world, visit, call.user);
  },
  'PUT v2 /visits/:id/reassign_visit_preferred_physician': (call) => {
    const visit = reach(call);
    assertStaff(call.user, visit.practice_id);
    if (hasEnded(visit)) {
      throw new Refusal(422, 'This visit has ended.', 'cannot-reassign-visit');
    }
    if (call.data['patient_location']) visit['patient_location'] = call.data['patient_location'];
    changeProvider(call, visit);
    // A visit that was already taken up is also put through 'requeue'; for other states the new
    // provider is enough. This happens even if the provider stayed the same, as the early return
    // in `changeProvider` doesn't end this handler.
    if (visit.state === 'pending' || visit.state === 'active') {
      transition(call.world, call.user, visit, 'requeue');
    }
    return OK;
  },
  'PUT v2 /visits/:id/update_visit_type': (call) => {
    const visit = reachToChange(call, isBeingRequested);
    const type = call.world.visitTypes.get(call.data['visit_type_id']);
    if (!type)
      throw new Refusal(422, 'This visit type was not found.', 'create-visit-can-not-find-visit-type');
    visit.visit_type_id = type.id;
    return nestedVisit(call.world, visit, call.user);
  },
  'PUT v2 /visits/:id/update_patient': (call) => {
    const visit = reach(call);
    // A visit that is under way or has been completed keeps its patient. One that is, say,
    // 'unscheduled' or 'scheduled' and has no completion time can still be passed on.
    if (RUNNING.includes(visit.state) || visit.completed_at) {
      throw new Refusal(
        422,
        both(
          'This visit can no longer be given to another patient.',
          'Esta visita ya no se puede pasar a otro paciente.',
        ),
      );
    }
    const patient = reachPatient(call, call.data['patient_id']);
    // The new patient must belong to the practice that the visit already has. The `!` relies on
    // that practice existing, as it did when `createVisit` took its id.
    assertPatientOf(call.world.practices.get(visit.practice_id)!, patient);
    changePatient(call, visit, patient);
    return nestedVisit(call.world, visit, call.user);
  },
  'POST v2 /visits/:id/transfer_to_new_dependent': (call) => {
    const { world, user } = call;
    const visit = reach(call);
    // The dependant is created under the signed-in user, so the visit must be that user's own;
    // staff who merely can reach it are refused too.
    if (visit.patient_id !== user.id) throw invalid('This visit is for somebody else.');
    // The practice entered the child's details for the account.
    const { first_name, last_name, dob, gender } = user;
    const dependent = createDependent(world, user, { first_name, last_name, dob, gender });
    visit.patient_id = dependent.id;
    return { dependent: nestedUser(world, dependent, user) };
  },

  'POST v2 /visits/:id/update_unscheduled_visit_scheduled_at': (call) => {
    setTime(call.world, reachToChange(call, isBeingRequested), call.data);
    return OK;
  },
  'POST v2 /visits/:id/update_scheduled_visit_date': (call) => {
    const visit = reachToChange(call, isBooked);
    setTime(call.world, visit, call.data);
    // A visit that had already become 'impending' goes back to 'scheduled', to wait for its new
    // time. `book` isn't involved, so this route doesn't ask the patient to confirm again.
    changeState(call.world, visit, 'scheduled', { initiator_id: call.user.id });
    return OK;
  },
  'POST v2 /visits/:id/confirm_scheduled_visit': (call) => {
    // Undoes the two fields that `book` sets for a booking by the practice.
    Object.assign(reach(call), { needs_patient_confirmation: false, check_in_at: null });
    return OK;
  },
  'POST v2 /visits/:id/create_terms_agreement': (call) => {
    const visit = reach(call);
    call.world.own('terms_agreements').add({
      user_id: call.user.id,
      practice_id: visit.practice_id,
      name: 'visit_consent',
      friendly_terms_name: 'Visit consent',
      content: text(call.data['terms']),
      created_at: new Date().toISOString(),
    });
    return OK;
  },
};

/** The scheduled visits with their people. The first list has all that are booked: its order is the one shown. */
function scheduledVisits(call: Call, matching: Visit[], total?: number) {
  const { world, user, data } = call;
  const { shown: visits, meta } = page(matching, data, total);
  // A set compares objects by identity: a provider with three visits on the page is listed once,
  // as long as `pick` gives out the same object each time.
  const people = new Set(visits.flatMap((visit) => sides(call, visit)));
  const inState = (...states: VisitState[]) =>
    visits
      .filter(({ state }) => states.includes(state))
      .map((visit) => ({ ...visit, aasm_state: visit.state }));
  // Impending visits are listed under `scheduled`, in the order they came in, and the `impending`
  // list stays empty so that none appears twice.
  return {
    scheduled: inState('scheduled', 'impending'),
    scheduling: [],
    impending: [],
    unsubmitted: inState('unsubmitted'),
    unscheduled: inState('unscheduled'),
    users: [...people].map((person) => nestedUser(world, person, user)),
    meta,
  };
}

export const scheduledVisitRoutes: Routes = {
  'GET v2 /scheduling/visits_for_patient': (call) =>
    scheduledVisits(
      call,
      call.world.visits.where(
        (visit) => ownsVisit(call.world, call.user, visit) && isInScope(call.world, call.token, visit),
      ),
    ),
  'GET v2 /scheduling/visits': (call) => {
    const { world, user, data } = call;
    const [from, until] = readDays(data['beginning'], data['through'], user.timezone);
    // Only 'confirmed' and 'unconfirmed' filter anything below; other values let both kinds
    // through. In the same way an undefined physician or patient means no filter.
    const status = text(data['status']);
    const physician = number(data['physician_id']);
    const patient = number(data['patient_id']);
    const search = text(data['search']).toLowerCase();
    const practice = practiceOfStaff(user, call.request);
    // Without a practice from the request, `visit.practice_id` is compared with itself and passes,
    // so the last condition alone decides what the viewer sees. The filters are applied in a
    // second step because the size of this list is needed at the end.
    const booked = world.visits.where(
      (visit) =>
        isBooked(visit) &&
        visit.practice_id === (practice ?? visit.practice_id) &&
        (worksAt(user, visit.practice_id) || ownsVisit(world, user, visit)),
    );
    const visits = booked.filter((visit) => {
      const name = text(world.users.get(visit.patient_id)?.full_name);
      // A visit without a time turns into empty text and drops out below. Times are compared as
      // text, which follows the clock only while they and the bounds share one format. A visit
      // exactly at `until` is no longer included.
      const time = visit.scheduled_at ?? '';
      const isConfirmed = !visit['needs_patient_confirmation'];
      return (
        time !== '' &&
        time >= from &&
        time < until &&
        (status !== 'confirmed' || isConfirmed) &&
        (status !== 'unconfirmed' || !isConfirmed) &&
        (physician === undefined || visit.preferred_physician_id === physician) &&
        (patient === undefined || visit.patient_id === patient) &&
        name.toLowerCase().includes(search)
      );
    });
    visits.sort((one, other) => text(one.scheduled_at).localeCompare(text(other.scheduled_at)));
    // The total is counted before the filters: with 40 booked visits of which 6 match, `page` gets
    // those 6 and a total of 40.
    return scheduledVisits(call, visits, booked.length);
  },
};
