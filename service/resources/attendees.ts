/*
 * Brings guests into a video visit and decides who may be in its call. An invitation makes a
 * place, an attendee record with its own token; authorizing a token leads to that place, joining
 * checks the person and can ask for permission, and the practice then allows or removes them. The
 * place's status steers this flow, and `followPlace` carries it over to the person's
 * `current_visit_id`. Changes of status are told to provider, patient and guest.
 */
import { groupPhoneDigits } from '@/utils';
import { type Call, OK, type OpenCall, open, type Routes } from '../core/calls';
import { secret } from '../core/codes';
import { document, resource } from '../core/documents';
import { flag, number, required, text } from '../core/input';
import { both } from '../core/language';
import { forbidden, missing, Refusal } from '../core/refusals';
import type { Fields } from '../core/tables';
import { reachable, send } from '../outbox';
import { addPerson, hasEmail, holderOf, unknownAddress } from '../people';
import { tellUser } from '../realtime/announce';
import type { Attendee, User, Visit } from '../records';
import { ownsVisit, reachVisit, worksAt } from '../rights';
import { startSession } from '../sessions';
import { hasEnded } from '../visits/states';
import type { World } from '../world';
import { changeProfile } from './accounts';
import { checkPassword } from './sessions';
import { userResource } from './user-views';

/**
 * Guards the ways in: inviting, authorizing, joining and asking for permission all stop here once
 * the visit has ended.
 */
function assertRunning(visit: Visit): void {
  if (hasEnded(visit)) throw new Refusal(422, 'This visit has ended.', 'visit-already-ended');
}

/** The place of an invited person at the visit; by telephone they have no e-mail address. */
function addAttendee(world: World, visit: Visit, email: string): Attendee {
  const known = world.users.find((one) => hasEmail(one, email));
  // A person made here has an empty first name. `findPlace` and `join` read that as somebody who
  // has not introduced themselves yet, so it must stay empty until they do.
  const user =
    known ??
    addPerson(world, world.practices.pick([visit.practice_id]), {
      first: '',
      last: '',
      email: email || unknownAddress(),
      role: 'attendee',
      gender: null,
      dob: null,
    });
  // One person has one place at a visit. A second invitation returns the first record with its
  // token and status as they are, so links sent earlier go on working.
  const place = world.attendees.find((one) => one.visit_id === visit.id && one.user_id === user.id);
  if (place) return place;
  return world.attendees.add({
    visit_id: visit.id,
    user_id: user.id,
    status: 'invited',
    token: secret(),
    allowed_at: null,
    user_agent: null,
  });
}

/**
 * The attendee record of the person who answers an invitation. An invitation by text message names no person:
 * a known user joins as themselves, and at the patient's number the patient does, whatever address is given.
 */
function findPlace(world: World, visit: Visit, invited: Attendee | undefined, email: string): Attendee {
  const guest = world.users.get(invited?.user_id);
  // A place whose person has a name is settled, whatever address was typed in.
  if (invited && guest?.first_name) return invited;
  const known = world.users.find((one) => hasEmail(one, email));
  // Without a place the token was the visit's shared link, so the address alone decides who joins.
  // With a nameless place, a known person with a name gets a place of their own instead of taking
  // over the nameless one.
  if (!invited || known?.first_name) return addAttendee(world, visit, email);
  const patient = holderOf(world, world.users.get(visit.patient_id)!);
  const number = groupPhoneDigits(guest?.['phone_cell']);
  // Two missing telephone numbers both come out empty and must not count as equal, or a guest
  // without a number would be taken for the patient.
  const isPatient = number !== '' && number === groupPhoneDigits(patient['phone_cell']);
  return isPatient ? addAttendee(world, visit, patient.email) : invited;
}

/**
 * Picks the fields that the other people in the call need. The rest of the user record stays out
 * of the events.
 */
const attendeeFacts = (user: User): Fields => {
  const { id, first_name, last_name, full_name, email, phone_cell } = user;
  return { id, first_name, last_name, full_name, email, phone_cell };
};

/** Tells both sides of the call about a guest. */
function tellSides(world: World, attendee: Attendee, event: string): void {
  const visit = world.visits.get(attendee.visit_id)!;
  const user = world.users.get(attendee.user_id)!;
  const { id, user_id, visit_id, status, user_agent } = attendee;
  // The two kinds of event differ in shape: a removal is flat, while the others nest the place
  // under `visit_attendee` and add the user's facts and browser.
  const data =
    event === 'visitAttendeeRemoved'
      ? { id, visit_id, user_id, status }
      : { visit_attendee: { id, user_id, visit_id, status }, user: attendeeFacts(user), user_agent };
  for (const one of world.users.pick([visit.preferred_physician_id, visit.patient_id, user_id])) {
    tellUser(world, one, event, data);
  }
}

function askToJoin(world: World, attendee: Attendee, agent: string | undefined): void {
  const visit = world.visits.get(attendee.visit_id)!;
  const user = world.users.get(attendee.user_id)!;
  // Who is allowed already, or owns the visit, has nothing to ask for. Returning here also keeps
  // an allowed guest who reloads from falling back to waiting.
  if (attendee.status === 'allowed' || ownsVisit(world, user, visit)) return;
  attendee.status = 'waiting_for_permission';
  attendee['user_agent'] = agent ?? null;
  tellSides(world, attendee, 'visitAttendeeAttemptingJoin');
}

/**
 * Any kind other than 'email' treats the target as a telephone number. The place is then made with
 * an empty address, for which `addAttendee` puts in a made-up one.
 */
function invite(call: Call, visit: Visit, kind: string, target: string, clientURL: string): void {
  const attendee = addAttendee(call.world, visit, kind === 'email' ? target : '');
  // `findPlace` compares this number with the patient's later, to tell whether the patient is the
  // one answering.
  if (kind !== 'email') call.world.users.get(attendee.user_id)!['phone_cell'] = target;
  const link = new URL(reachable(call, clientURL));
  link.searchParams.set('token', attendee.token);
  // Only path and query of the link are kept, put behind `/go`:
  // `/r/abc/invitations/JoinVisitPage?token=x` becomes
  // `/go/r/abc/invitations/JoinVisitPage?token=x`. The host is then set anew by `reachable`.
  const path = `/go${link.pathname}${link.search}`;
  send(
    call.world,
    kind,
    target,
    both(
      `${call.user.full_name} invites you to a video visit.`,
      `${call.user.full_name} le invita a una visita por video.`,
    ),
    reachable(call, path),
  );
}

/**
 * The page that an invitation leads to when the client names no URL of its own.
 */
function joinPath({ world }: OpenCall, visit: Visit): string {
  return `/r/${world.practices.get(visit.practice_id)?.handle}/invitations/JoinVisitPage`;
}

function reachPlace(call: OpenCall): { attendee: Attendee; visit: Visit } {
  const attendee = call.world.attendees.get(call.params['attendeeID']);
  const visit = call.world.visits.get(call.params['id']);
  // The place has to belong to the visit in the path, so a place's id cannot be combined with
  // another visit. A missing attendee fails the same comparison, since undefined never equals the
  // visit's id.
  if (!visit || attendee?.visit_id !== visit.id) {
    throw new Refusal(404, 'You are not invited to this visit.', 'invalid-user-membership');
  }
  return { attendee, visit };
}

/** Guests are in the visit while they are allowed to be: a reload leads them back into its call. Their own visit stays. */
function followPlace(person: User | undefined, { status, visit_id }: Attendee): void {
  if (!person) return;
  // People with the role 'attendee' move to whichever visit allows them. Others move only if they
  // are in no visit, so being a guest does not pull a patient out of their own.
  const isFree = person.role === 'attendee' || !person.current_visit_id;
  if (status === 'allowed' && isFree) person.current_visit_id = visit_id;
  else if (status !== 'allowed' && person.current_visit_id === visit_id) person.current_visit_id = null;
}

/**
 * Runs in a fixed order: the person is proved first, then their name is taken in, then the status
 * changes, and only then is a session handed out. A refusal on the way leaves the later steps
 * undone.
 */
function join(call: OpenCall) {
  const { world, data, request } = call;
  const { attendee, visit } = reachPlace(call);
  assertRunning(visit);
  const person = world.users.get(attendee.user_id)!;
  const isSignedIn = call.user?.id === person.id;
  // There are three ways to prove who one is. Somebody signed in as this person passes; a person
  // with a password must give it, the token alone not being enough; anybody else needs the token
  // of the place.
  if (!isSignedIn && world.accounts.get(person.id)?.password) {
    const password = text(data['password']);
    if (!password) throw new Refusal(401, 'Please sign in.', undefined, { status: 'login' });
    checkPassword(call, person.email, password, 422);
  } else if (!isSignedIn && data['token'] !== attendee.token) {
    throw new Refusal(403, 'This invitation is not valid.', 'invalid-user-membership');
  }
  if (text(data['first_name'])) {
    changeProfile(person, { first_name: text(data['first_name']), last_name: text(data['last_name']) });
  }
  if (!person.first_name) {
    throw new Refusal(422, both('Please tell us your name.', 'Díganos su nombre.'), undefined, {
      status: 'info-needed',
    });
  }
  // A removed guest who comes back starts again as invited. They still have to be allowed anew, as
  // nothing here sets 'allowed'.
  if (attendee.status === 'removed') attendee.status = 'invited';
  if (flag(data['request_permission'])) askToJoin(world, attendee, request.header('user-agent'));
  followPlace(person, attendee);
  // Signing in with it comes next, if the device's owner agrees.
  const token = isSignedIn && call.token ? call.token : startSession(world, person);
  // The client knows two outcomes only, so a guest who is merely 'invited' is also answered with
  // 'waiting_for_permission'.
  return {
    success: true,
    status: attendee.status === 'allowed' ? 'allowed' : 'waiting_for_permission',
    user: { id: person.id, creator_user_id: person.id, secure_authentication_token: token },
  };
}

/** Who holds the call: its provider, or others of the practice. */
function reachModerated({ world, user, params }: Call): Visit {
  const visit = reachVisit(world, user, params['id']);
  if (!worksAt(user, visit.practice_id)) throw forbidden();
  return visit;
}

/**
 * Sets a place to allowed or removed. With `byUser` the id is a user's, otherwise a place's:
 * `DELETE /visits/7/attendees/12` looks for user 12 at visit 7, whereas `/attendees/12/allow`
 * looks for place 12.
 */
function changePlace(call: Call, id: unknown, status: 'allowed' | 'removed', byUser = false) {
  const { world, user, params } = call;
  const visit = reachVisit(world, user, params['id']);
  // The visit stays the patient's, who has no place to lose and may come back into its call.
  if (byUser && Number(id) === visit.patient_id) {
    reachModerated(call);
    world.rooms.putOut(visit.obfuscated_id, visit.patient_id);
    return OK;
  }
  const attendee = world.attendees.find(
    (one) => one.visit_id === visit.id && (byUser ? one.user_id : one.id) === Number(id),
  );
  if (!attendee) throw missing('This attendee', 'invalid-user-membership');
  // Everybody may leave; only the practice lets in and puts out.
  if (status === 'allowed' || attendee.user_id !== user.id) reachModerated(call);
  // The status has to change before the calls below, because `followPlace` reads it to decide
  // whether the person's current visit is set or cleared.
  attendee.status = status;
  world.rooms.review();
  followPlace(world.users.get(attendee.user_id), attendee);
  // Keeps the time of the first admission when a guest is allowed again.
  if (status === 'allowed') attendee['allowed_at'] ??= new Date().toISOString();
  tellSides(world, attendee, status === 'allowed' ? 'visitAttendeeAllowed' : 'visitAttendeeRemoved');
  return OK;
}

/**
 * Handlers wrapped in `open` may run without a user, so they check a token or password themselves.
 * The others rely on `reachVisit` or `reachModerated`.
 */
export const attendeeRoutes: Routes = {
  'POST v4 /visits_room/:id/share': (call) => {
    const visit = reachVisit(call.world, call.user, call.params['id']);
    // Made at the first sharing and used again afterwards, so a link that was passed on earlier
    // stays valid.
    visit['share_token'] ??= secret();
    const link = new URL(reachable(call, text(call.data['client_url']) || joinPath(call, visit)));
    link.searchParams.set('token', text(visit['share_token']));
    return { success: true, data: { visit_link: String(link) } };
  },
  'POST v4 /visits_room/:token/authorize': open(({ world, params, data }) => {
    const { email } = required(data, 'email');
    // The token is either a guest's own or the visit's shared one. A guest's is looked up first,
    // because it also tells which place is being answered.
    const place = world.attendees.find(({ token }) => token === params['token']);
    const visit = place
      ? world.visits.get(place.visit_id)
      : world.visits.find((one) => one['share_token'] === params['token']);
    if (!visit) throw new Refusal(404, 'This invitation is not valid.', 'invalid-user-membership');
    assertRunning(visit);
    const { id, user_id, token } = findPlace(world, visit, place, email);
    // A guest with a password is asked for it next, under the address that it belongs to.
    const address = world.accounts.get(user_id)?.password ? world.users.get(user_id)!.email : email;
    const encoded = Buffer.from(address).toString('base64');
    return { data: { success: true, membership_id: id, visit_id: visit.id, token, email: encoded } };
  }),
  'POST v4 /visits_room/:id/attendees/:attendeeID/notify': (call) => {
    const visit = reachModerated(call);
    // A guest is named by their place at the visit, its patient by their own id.
    const isPatient = Number(call.params['attendeeID']) === visit.patient_id;
    // The patient has no place at the visit, so `reachPlace`, which throws without one, is asked
    // for guests only.
    const user = call.world.users.get(isPatient ? visit.patient_id : reachPlace(call).attendee.user_id)!;
    const person = holderOf(call.world, user);
    invite(call, visit, 'email', person.email, text(call.data['client_url']) || joinPath(call, visit));
    return OK;
  },

  'GET v3 /visits/:id/attendees': ({ world, user, params }) => {
    const visit = reachVisit(world, user, params['id']);
    const places = world.attendees.where(({ visit_id }) => visit_id === visit.id);
    // The token is left out, since whoever holds it can join in that guest's place.
    return document(
      places.map(({ token: _token, ...place }) =>
        resource('visit_attendee_membership', { ...place, id: place.id }),
      ),
      { total: places.length },
    );
  },
  'GET v3 /visits/:id/participants': ({ world, user, params }) => {
    const visit = reachVisit(world, user, params['id']);
    const invited = world.attendees.where(({ visit_id }) => visit_id === visit.id);
    const people = world.users.pick([
      visit.patient_id,
      visit.preferred_physician_id,
      ...invited.map(({ user_id }) => user_id),
    ]);
    return document(people.map((one) => userResource(world, one, user, 'participant')));
  },
  'POST v3 /visits/:id/attendees': (call) => {
    const visit = reachVisit(call.world, call.user, call.params['id']);
    assertRunning(visit);
    const { kind, target } = required(call.data, 'kind', 'target');
    invite(call, visit, kind, target, joinPath(call, visit));
    return OK;
  },
  'POST v3 /visits/:id/attendees/:attendeeID/join': open(join),
  'POST v3 /visits/:id/attendees/:attendeeID/request_permission': open((call) => {
    const { attendee, visit } = reachPlace(call);
    // Either being signed in as the guest or holding the place's token is enough.
    if (call.user?.id !== attendee.user_id && call.data['token'] !== attendee.token) throw forbidden();
    assertRunning(visit);
    askToJoin(call.world, attendee, call.request.header('user-agent'));
    return OK;
  }),
  'POST v3 /visits/:id/attendees/:attendeeID/allow': (call) =>
    changePlace(call, call.params['attendeeID'], 'allowed'),
  'DELETE v3 /visits/:id/attendees/:userID': (call) =>
    changePlace(call, call.params['userID'], 'removed', true),
  'POST v2 /visits/:id/permit_attendee': (call) => changePlace(call, call.data['attendee_id'], 'allowed'),
  'POST v2 /visits/:id/deny_attendee': (call) => changePlace(call, call.data['attendee_id'], 'removed'),
  'GET v2 /visits/:id/attendee_for_visit': ({ world, user, params, data }) => {
    const userID = number(data['user_id']);
    const isOwn = userID === user.id;
    // Guests may ask how they stand also once they are turned away.
    const visit = isOwn ? world.visits.get(params['id']) : reachVisit(world, user, params['id']);
    const place = world.attendees.find((one) => one.visit_id === visit?.id && one.user_id === userID);
    if (!visit || !place) throw missing('This attendee', 'invalid-user-membership');
    // Guests learn that the visit has ended; others who can reach it may still read the status.
    if (isOwn) assertRunning(visit);
    const { id, visit_id, user_id, status } = place;
    return { attendee: { id, visit_id, user_id, status } };
  },
};
