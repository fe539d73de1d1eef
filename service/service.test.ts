/*
 * Starts one service for all the tests and drives it over HTTP and WebSocket as several signed-in
 * people, then checks statuses, bodies and pushed events. A test gets a Person from signIn, whose
 * send carries that person's token, and names its routes as "METHOD /path". Events arrive through
 * listen, which keeps them until a test asks for them by name. The service runs in the same
 * process, so tests also read and change service.world directly; the reset before each test keeps
 * those changes from the next one. The test of junk members alone calls the handlers in ROUTES
 * without the server, on a world of its own.
 */
import { generateKeyPairSync, sign } from 'node:crypto';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { WebSocket } from 'ws';
import { groupPhoneDigits } from '@/utils';
import { type Service, startService } from '.';
import type { Call } from './core/calls';
import { Refusal } from './core/refusals';
import type { Fields } from './core/tables';
import { fillWorld, PASSWORD } from './demonstration';
import { outboxOf } from './outbox';
import { Channels } from './realtime/channels';
import { ROUTES } from './routes';
import { World } from './world';

let service: Service;
let origin: string;

beforeAll(async () => {
  // Port 0 leaves the choice of a free port to the operating system, so origin can only be built
  // afterwards, from the port that the service reports.
  service = await startService({ port: 0, test: true });
  origin = `http://localhost:${service.port}`;
});
afterAll(() => service.stop());
// Returning the promise makes the runner wait for the reset. Otherwise a test could sign in while
// the data of the test before it is still there.
beforeEach(() => fetch(`${origin}/_test/reset`, { method: 'POST' }));

/**
 * The body is the parsed JSON, or { text } with the raw text when the answer is of another type,
 * such as the outbox page.
 */
interface Answer {
  status: number;
  body: Fields;
}

/**
 * The route is the method and the path with one space between them, as in "GET /outbox".
 */
type Send = (route: string, body?: unknown, headers?: Record<string, string>) => Promise<Answer>;

/**
 * A string body goes out unchanged, which is how the tests at the end send malformed JSON;
 * anything else is serialized, and undefined sends no body. Headers of the caller come last and
 * may replace the content type. Redirects are not followed, so a test sees the status of the
 * redirect itself.
 */
const send: Send = async (route, body, headers = {}) => {
  // Only the first two parts are used, so an unencoded space in a path would silently cut off what
  // follows it. Queries with such values have to be encoded first, as the booking test does with
  // URLSearchParams.
  const [method, path] = route.split(' ');
  const response = await fetch(origin + path, {
    method,
    headers: { 'content-type': 'application/json', ...headers },
    body: body === undefined ? undefined : typeof body === 'string' ? body : JSON.stringify(body),
    redirect: 'manual',
  });
  const text = await response.text();
  // An answer without a content type counts as text. One that claims to be JSON but is empty or
  // malformed makes JSON.parse throw, which fails the test.
  const isJSON = response.headers.get('content-type')?.includes('json');
  return { status: response.status, body: isJSON ? JSON.parse(text) : { text } };
};

const SIGN_IN = 'POST /api/v3/users/sign_in.json';

/**
 * The user member is what current_user answered at sign-in. It is a snapshot: later changes to the
 * account show only in a new request or in service.world.
 */
interface Person {
  id: number;
  user: Fields;
  send: Send;
}

/**
 * Signs in with the shared demonstration password, then reads current_user with the token it was
 * given. A refused sign-in has no data member, so attributes throws; a signIn that returns is
 * therefore itself proof that the account can get in.
 */
async function signIn(email: string): Promise<Person> {
  const { body } = await send(SIGN_IN, { user: { email, password: PASSWORD } });
  const { secure_authentication_token: token } = attributes(body);
  // Wraps send so that the token goes along with each request. The caller's headers are spread
  // after it, which lets a test add a practice or a language.
  const authorized: Send = (route, data, headers) =>
    send(route, data, { 'secure-authentication-token': String(token), ...headers });
  const user = attributes((await authorized('GET /api/v3/current_user')).body);
  return { id: Number(user['id']), user, send: authorized };
}

/**
 * Unwraps an answer about a single record, { data: { attributes } }. It throws when data is
 * missing, as in a refusal.
 */
const attributes = (body: Fields) => (body['data'] as { attributes: Fields }).attributes;
/**
 * Reads an array from the body, by default the one under data. The cast checks nothing: if the
 * member is missing the result is undefined, and the test fails where it first uses it.
 */
const list = (body: Fields, name = 'data') => body[name] as Fields[];

/** Listens on a channel; `next` answers the data of the next event of a name. */
async function listen(channel: string, proof: Fields = {}, socketIDKnown?: (id: string) => Promise<Fields>) {
  const socket = new WebSocket(`${origin.replace('http', 'ws')}/app/key?protocol=7`);
  // Events wait here until a test asks for them, so one that arrives before its next call is not
  // lost.
  const received: { event: string; data: Fields }[] = [];
  const waiting: (() => void)[] = [];
  socket.on('message', (raw) => {
    const { event, data } = JSON.parse(String(raw));
    // The data of an event may be a JSON string inside the JSON message, as the Pusher protocol
    // has it, or already an object. Both end up as an object here.
    received.push({ event, data: typeof data === 'string' ? JSON.parse(data) : data });
    // The splice empties the list before anyone is woken, so a waiter that finds nothing can
    // register again without being called twice for one message.
    for (const wake of waiting.splice(0)) wake();
  });
  // Takes the oldest event of that name out of the buffer and leaves the others, so repeated calls
  // walk through successive events: submitted, then pending, then active. The order between
  // different names is not checked. It has no time limit of its own; if the event never comes, the
  // test's timeout ends the wait.
  const next = async (event: string): Promise<Fields> => {
    for (;;) {
      const index = received.findIndex((one) => one.event === event);
      if (index >= 0) return received.splice(index, 1)[0]!.data;
      // Any message wakes the waiter, whatever its name, so the loop has to search the buffer
      // again.
      await new Promise<void>((resolve) => waiting.push(resolve));
    }
  };
  // The socket id comes with the first event, and the proof for a protected channel is made from
  // it, so nothing can be subscribed before this.
  const { socket_id } = await next('pusher:connection_established');
  // For a channel that needs no proof socketIDKnown is left out, and spreading undefined adds
  // nothing.
  const data = { channel, ...proof, ...(await socketIDKnown?.(String(socket_id))) };
  // This does not wait for the subscription to be confirmed. A caller who must not miss the next
  // event waits for pusher_internal:subscription_succeeded first.
  socket.send(JSON.stringify({ event: 'pusher:subscribe', data }));
  return { next, close: () => socket.close() };
}

/**
 * Joins a protected channel as a person: the socket id and the channel name go to the auth route
 * under that person's token, and the whole answer is added to the subscription.
 */
const enter = (person: Person, channel: string) =>
  listen(channel, {}, async (socket_id) => {
    const answer = await person.send('POST /api/v2/pusher/auth', { socket_id, channel_name: channel });
    return answer.body;
  });

/** A visit as the patient's request page makes it. */
async function request(patient: Person, provider: Person): Promise<Fields> {
  // The visit starts as unsubmitted. A test that needs it to be waiting for a provider has to send
  // the submit transition itself.
  const { body } = await patient.send('POST /api/v2/visits.json', {
    practice_id: 12,
    patient_id: patient.id,
    preferred_physician_id: provider.id,
    visit_type_id: 41,
    aasm_state: 'unsubmitted',
  });
  // The answer wraps the visit twice, { visit: { visit: … } }.
  return (body['visit'] as Fields)['visit'] as Fields;
}

describe('two people', () => {
  it('meet in a visit: it reaches the provider, both enter the call, they talk, it ends for both', async () => {
    const [patient, provider] = [await signIn('patient@example.test'), await signIn('provider@example.test')];
    const practice = await listen('harbor_notification_channel');
    // The subscription has to stand before the visit is made and submitted, or its first state
    // change could be sent while nobody is listening.
    await practice.next('pusher_internal:subscription_succeeded');
    const visit = await request(patient, provider);
    const path = `/api/v2/visits/${visit['id']}`;

    await patient.send(`PUT ${path}/transition/submit`);
    const submitted = await practice.next('visitStateChanged');
    expect(submitted).toMatchObject({
      visit_id: visit['id'],
      to_state: 'submitted',
      provider_id: provider.id,
    });
    // From here on a provider may be reading who it is.
    const exchange = patient.send(`PUT ${path}/update_patient`, { patient_id: patient.id });
    // The change names the patient whom the visit already has, and is still refused: the submitted
    // state decides, not the value.
    expect((await exchange).status).toBe(422);
    const waiting = await provider.send('GET /api/v3/visits?status=waiting');
    // This list gives ids as strings, hence the conversion.
    expect(list(waiting.body).map(({ id }) => id)).toContain(String(visit['id']));

    await provider.send(`PUT ${path}/transition/initiate`);
    expect(await practice.next('visitStateChanged')).toMatchObject({ to_state: 'pending' });
    const room = `presence-visit-${visit['obfuscated_id']}`;
    // The array awaits its members one after the other, so the patient is first to ask for the
    // room and can be told that the provider came in. With Promise.all that order would be open.
    const [one, other] = [await enter(patient, room), await enter(provider, room)];
    expect(await one.next('pusher_internal:member_added')).toEqual({ user_id: String(provider.id) });
    // No test request asks for the active state. It follows from the two entering the room after
    // the visit was initiated.
    expect(await practice.next('visitStateChanged')).toMatchObject({ to_state: 'active' });

    const chat = await provider.send(`POST /api/v3/visits/${visit['id']}/chat_sessions`);
    const session = attributes(chat.body);
    // The text holds a percent sign, quotes and letters outside ASCII, characters that a missing
    // or doubled encoding step between sender and vault would damage.
    await provider.send(`POST /api/v3/chat_sessions/${session['id']}/chat_messages`, {
      message: '100 % "fine", ñ?',
    });
    await practice.next('visitChatMessageSent');
    const record = list(chat.body, 'included').map((item) => item['attributes'] as Fields);
    // The included records each belong to one user. The provider's own names the vault document in
    // which the messages the provider sent are kept.
    const own = record.find(({ user_id }) => user_id === provider.id)!;
    // The patient reads the provider's document with the patient's token. The vault takes that
    // token alone, in base64, as Basic credentials, without a name or a colon.
    const token = Buffer.from(String(patient.user['vault_access_token'])).toString('base64');
    const { body } = await send(
      `GET /vault/v1/vaults/${session['vault_id']}/documents/${own['document_id']}`,
      undefined,
      { authorization: `Basic ${token}` },
    );
    // Two layers come off: the document is base64 around JSON, and the message inside it is
    // percent-encoded, which the next line undoes.
    const document = JSON.parse(Buffer.from(String(body['document']), 'base64').toString());
    expect(decodeURIComponent(document.messages[0].message)).toBe('100 % "fine", ñ?');
    // A colleague who takes the visit over has the earlier messages as unread.
    const colleague = await signIn('owner@example.test');
    // Reads the visit anew at each call, because the count depends on who asks and on when that
    // person last read the chat.
    const countUnread = async () =>
      attributes((await colleague.send(`GET /api/v3/visits/${visit['id']}`)).body)[
        'chat_unread_message_count'
      ];
    // The provider's single message is new to the colleague, so the count is 1. Posting to
    // chat_last_read_at brings it to 0.
    expect(await countUnread()).toBe(1);
    await colleague.send(`POST /api/v3/chat_sessions/${session['id']}/chat_last_read_at`);
    expect(await countUnread()).toBe(0);

    await patient.send(`PUT ${path}/transition/end`);
    expect(await practice.next('visitStateChanged')).toMatchObject({ to_state: 'completed' });
    // The other side ends it at the same moment.
    expect((await provider.send(`PUT ${path}/transition/end`)).body).toEqual({ state: 'completed' });
    // The provider must be free again after the visit; a current_visit_id that stayed behind would
    // still tie them to it.
    const after = await provider.send('GET /api/v3/current_user');
    expect(attributes(after.body)['current_visit_id']).toBeNull();
    for (const connection of [practice, one, other]) connection.close();
  });

  it('book the same time only once', async () => {
    const [patient, provider] = [await signIn('patient@example.test'), await signIn('provider@example.test')];
    // URLSearchParams encodes the colons of the ISO date.
    const { body } = await patient.send(
      `GET /api/v2/practices/12/members/${provider.id}/appointment_times?${new URLSearchParams({
        begin_date: new Date().toISOString(),
        number_of_days: '3',
        visit_duration: '15',
      })}`,
    );
    const [time] = list(body, 'times').map(String);
    // The offered time is cut into the two fields that the booking route takes:
    // 2030-05-06T14:30:00.000Z gives the date 2030-05-06 and the time "14:30 +00:00". The fixed
    // offset is right because the offered times are in UTC.
    const appointment = {
      practice_id: 12,
      patient_id: patient.id,
      provider_id: provider.id,
      visit_type_id: 41,
      date: time!.slice(0, 10),
      time: `${time!.slice(11, 16)} +00:00`,
    };
    // The same request is sent four times in this test. What changes between the calls is only the
    // state of the visit that holds the time.
    const book = () => patient.send('POST /api/v2/scheduling/make_appointment.json', appointment);
    const booked = { visit: { visit: { state: 'scheduled', scheduled_at: time } } };
    const taken = { error_codes: ['visit-schedule-already-taken'] };
    const first = await book();
    expect(first.body).toMatchObject(booked);
    // The time is refused even to the patient who holds it already, so a request sent twice makes
    // one appointment.
    expect((await book()).body).toMatchObject(taken);
    const { visit } = first.body['visit'] as { visit: Fields };
    const change = (name: string) => patient.send(`PUT /api/v2/visits/${visit['id']}/transition/${name}`);
    // The time stays taken once the patient has joined.
    expect((await change('begin_impending')).body).toMatchObject({ state: 'submitted' });
    // The visit is now submitted and no longer scheduled. A check that looked at scheduled visits
    // alone would give its time away here.
    expect((await book()).body).toMatchObject(taken);
    // Canceling is what frees the time, and the next booking succeeds with the same scheduled_at.
    await change('cancel');
    expect((await book()).body).toMatchObject(booked);
  });

  it('lists the next appointment first, whichever was booked first', async () => {
    const provider = await signIn('provider@example.test');
    const { body } = await provider.send('GET /api/v3/visits?status=scheduled');
    const appointments = (await provider.send('GET /api/v2/scheduling/visits')).body['scheduled'] as Fields[];
    // Comparing sets asks for both states to occur and for no third one, however many appointments
    // there are.
    expect(new Set(appointments.map(({ aasm_state }) => aasm_state))).toEqual(
      new Set(['scheduled', 'impending']),
    );
    // Two routes list the appointments in different shapes, so both are reduced to plain records
    // before the same checks run on each.
    for (const visits of [list(body).map(({ attributes }) => attributes as Fields), appointments]) {
      const times = visits.map(({ scheduled_at }) => String(scheduled_at));
      // A list of one or none is sorted in any case, so the next check needs at least two.
      expect(times.length).toBeGreaterThan(1);
      // Sorting the strings sorts the times, since they share one ISO format. toSorted makes a
      // copy; sorting in place would compare the array with itself.
      expect(times).toEqual(times.toSorted());
    }
  });

  it('asks for no signature under a canceled visit', async () => {
    const provider = await signIn('provider2@example.test');
    const filters = { status: 'all', actions_required: ['to_sign'] };
    const { body } = await provider.send('POST /api/v3/visits/search', filters);
    const states = list(body).map((visit) => (visit['attributes'] as Fields)['state']);
    // The set has to hold exactly this state, so a canceled visit fails the test and so does an
    // empty list.
    expect(new Set(states)).toEqual(new Set(['completed']));
  });

  it('has one provider and is charged once, whoever else tries at the same moment', async () => {
    const [provider, other] = [await signIn('provider@example.test'), await signIn('provider2@example.test')];
    const [visit] = list((await other.send('GET /api/v3/visits?status=active')).body);
    // Sends an amount in whole units and reads back the copay in cents: 5 comes back as 500. The
    // optional chaining turns a refusal into [status, undefined] instead of an exception.
    const charge = async (amount: number) => {
      const { status, body } = await other.send(`POST /api/v2/visits/${visit!['id']}/charge`, {
        visit: { amount },
      });
      return [status, ((body['visit'] as Fields)?.['copay'] as Fields)?.['cents']];
    };
    const { patient_id } = visit!['attributes'] as Fields;
    await other.send(`POST /api/v2/users/${patient_id}/cards.json`, { number: '4242424242424242' });
    await other.send(`PUT /api/v2/visits/${visit!['id']}/transition/end`);
    expect(await charge(5)).toEqual([200, 500]);
    // The second charge is not an error. It answers 200 with the first amount, 500 and not 700, so
    // a repeated request neither fails nor charges again.
    expect(await charge(7)).toEqual([200, 500]);

    const [waiting] = list((await provider.send('GET /api/v3/visits?status=waiting')).body);
    const start = `PUT /api/v2/visits/${waiting!['id']}/transition/initiate`;
    // Both requests are under way before either is answered, which puts the check and the change
    // of state in the service to the test.
    const answers = await Promise.all([provider.send(start), other.send(start)]);
    // Either of the two may win, so the statuses are sorted before they are compared: one 200 and
    // one 422.
    expect(answers.map(({ status }) => status).sort()).toEqual([200, 422]);
  });
});

describe('rights', () => {
  it('shows staff the card that pays for a child, and the family whether the child has one', async () => {
    const [parent, provider] = [await signIn('family@example.test'), await signIn('clinician@example.test')];
    const { body } = await provider.send('PUT /api/v3/patients/search', { search_term: 'Lucia Delgado' });
    const [child] = list(body);
    // Staff see both facts: the child has no card of their own, and preferred_card is the one that
    // would be used.
    expect(child!['attributes']).toMatchObject({ card: null, preferred_card: { last4: '4242' } });
    const own = await parent.send(`GET /api/v3/current_user/${parent.id}/dependents/${child!['id']}`);
    // The family's answer has null where staff saw the parent's card. Searching the text finds the
    // member at whatever depth it stands.
    expect(JSON.stringify(own.body)).toContain('"preferred_card":null');
  });

  it('calls a child who has no number at their parent’s', async () => {
    const provider = await signIn('clinician@example.test');
    const mateo = service.world.users.find(({ first_name }) => first_name === 'Mateo')!;
    const visit = service.world.visits.find(({ patient_id }) => patient_id === mateo.id)!;
    // The call goes through for a child without a number as long as the parent has one. Once that
    // is gone too there is nobody to ring, and the answer is 422.
    const call = () => provider.send(`POST /api/v2/visits/${visit.id}/sip_start`);
    expect((await call()).status).toBe(200);
    // This changes the record that the running service itself uses, so the next request sees it at
    // once.
    service.world.users.get(mateo.creator_user_id)!['phone_cell'] = null;
    expect((await call()).status).toBe(422);
  });

  it('sends the link that signs a parent in to no other number than theirs', async () => {
    const provider = await signIn('clinician@example.test');
    const { users } = service.world;
    const mateo = users.find(({ first_name }) => first_name === 'Mateo')!;
    // The child gets a number different from the parent's. Without it the test could not tell
    // which of the two the message was meant for.
    mateo['phone_cell'] = '2075550188';
    await provider.send('POST /api/v2/visits.json', {
      ...{ practice_id: 12, patient_id: mateo.id, preferred_physician_id: provider.id, visit_type_id: 41 },
      ...{ kind: 'quick_entry', aasm_state: 'submitted' },
    });
    // The newest message is the one that the visit just caused. If nothing was sent, the optional
    // chaining below gives undefined and the comparison fails.
    const message = outboxOf(service.world).all().at(-1);
    // The token begins with the id of the account that it signs in, here the parent's. The hyphen
    // belongs to the check: without it the id 17 would also match 171.
    expect([message?.link, message?.to]).toEqual([
      expect.stringContaining(`AuthenticationToken=${mateo.creator_user_id}-`),
      users.get(mateo.creator_user_id)!['phone_cell'],
    ]);
  });

  it('lets children move with their parent, but for one whose address is changed alone', async () => {
    const parent = await signIn('family@example.test');
    const { users, addresses } = service.world;
    // These are the service's own records and not copies, so later reads of address_id show what
    // the requests below have changed.
    const family = users.where(({ last_name }) => last_name === 'Delgado');
    const [, mateo] = family;
    // Looks up each address again at every call, in the order of the family, so each place in the
    // expected arrays stands for one person.
    const cities = () => family.map(({ address_id }) => addresses.get(address_id)?.['city']);
    const home = { line1: '4 Mill Street', city: 'Bangor', state: 'ME', zip: '04401', id: mateo!.address_id };
    await parent.send(`PUT /api/v2/users/${parent.id}/addresses/${parent.user['address_id']}`, {
      address: home,
    });
    expect(cities()).toEqual(['Bangor', 'Bangor', 'Bangor', 'Bangor']);
    const change = (body: object) =>
      parent.send(`PATCH /api/v2/current_user/${parent.id}/dependents/${mateo!.id}`, body);
    // The body still carries the address id read at the start, yet only this child may move.
    // Writing the new city into an address that others use would move them as well.
    await change({ address: { ...home, city: 'Augusta' } });
    expect(cities()).toEqual(['Bangor', 'Augusta', 'Bangor', 'Bangor']);
    await change({ address: home, dependent: { address_same_as_user: true } });
    // Equal cities would not be enough here. One distinct id shows that the child shares the
    // family's address again and does not hold a copy of it, so the next move takes them along.
    expect(new Set(family.map(({ address_id }) => address_id)).size).toBe(1);

    // As the practice enters them: the parent's first address comes later.
    for (const one of family) one.address_id = null;
    await parent.send(`POST /api/v2/users/${parent.id}/addresses`, { address: home });
    expect(cities()).toEqual(['Bangor', 'Bangor', 'Bangor', 'Bangor']);
  });

  it('keeps the coordinates of an address until it is another place', async () => {
    const patient = await signIn('patient@example.test');
    const home = { line1: '82 Cove Road', city: 'Portland', state: 'ME', zip: '04103' };
    // Each call lays its changes over the same home address and not over the result of the call
    // before, so line2 and latitude are absent again unless they are given.
    const change = async (changes: object) => {
      const id = Number(patient.user['address_id']);
      await patient.send(`PUT /api/v2/addresses/${id}`, { address: { ...home, ...changes } });
      return service.world.addresses.get(id)?.latitude;
    };
    expect(await change({ line2: 'Apt 4' })).toBe(43.6831);
    // The longer zip still names the same place, and coordinates that the request brings along
    // replace the stored ones: 43.6831 becomes 43.7.
    expect(await change({ zip: '04103-2210', latitude: 43.7 })).toBe(43.7);
    // No latitude is sent and the hyphen is gone from the zip, yet 43.7 stays. The comparison must
    // not depend on how a zip is written.
    expect(await change({ zip: '041032210' })).toBe(43.7);
    // Another street makes it another place, and the old coordinates would point to the wrong one.
    // The value must be null; undefined, as for a missing address, would fail.
    expect(await change({ line1: '4 Mill Street' })).toBeNull();
  });

  it('keeps other people’s records, visits, vaults and channels from a patient', async () => {
    const [patient, provider] = [await signIn('patient@example.test'), await signIn('provider@example.test')];
    const { body } = await provider.send('GET /api/v3/visits?status=waiting');
    // The visit has to belong to someone else, since the patient may well read their own.
    const visit = list(body).find(({ attributes }) => (attributes as Fields)['patient_id'] !== patient.id)!;
    const { obfuscated_id, patient_id, vault_id, health_doc_id } = visit['attributes'] as Fields;
    const token = Buffer.from(String(patient.user['vault_access_token'])).toString('base64');
    const vault = `/vault/v1/vaults/${vault_id}/documents/${health_doc_id}`;

    // The requests start as the array is built and run side by side; the loop below only collects
    // them. The last one reaches for the vault with a token that is valid, but for another person.
    const refused = [
      patient.send(`GET /api/v3/visits/${visit['id']}`),
      patient.send(`PUT /api/v2/visits/${visit['id']}/transition/cancel`),
      patient.send(`GET /api/v2/patients/${patient_id}/visit_history`),
      patient.send('POST /api/v2/practices/12/patients', { email: 'new@example.test' }),
      patient.send('POST /api/v2/pusher/auth', {
        socket_id: '1.1',
        channel_name: `presence-visit-chat-${obfuscated_id}`,
      }),
      send(`GET ${vault}`, undefined, { authorization: `Basic ${token}` }),
    ];
    for (const { status, body } of await Promise.all(refused)) {
      expect([status, body['error_codes']]).toEqual([403, ['forbidden']]);
    }
    // The closing quote in the searched text keeps the id 5 from matching 57.
    expect(JSON.stringify(await patient.send('GET /api/v3/visits?status=all'))).not.toContain(
      `"id":"${visit['id']}"`,
    );
  });

  it('keeps a visit that has ended as it was, and its signed chart from all but the practice', async () => {
    const [patient, provider] = [await signIn('patient@example.test'), await signIn('provider@example.test')];
    const { body } = await patient.send('GET /api/v3/visits?status=all');
    const visit = list(body).find(({ attributes }) => (attributes as Fields)['state'] === 'paid')!;
    const { vault_id, health_doc_id } = visit['attributes'] as Fields;
    const path = `/api/v2/visits/${visit['id']}`;
    const time = { date: '2040-01-02', time: '10:00 +00:00' };
    // Each pair is a route and its body, and each would change the ended visit. The last one takes
    // a detour: it asks for a new visit that names the ended visit's chart as its own document.
    const changes: [string, object][] = [
      [`POST ${path}/update_preferred_physician`, { preferred_physician_id: provider.id }],
      [`PUT ${path}/update_visit_type`, { visit_type_id: 41 }],
      [`POST ${path}/update_scheduled_visit_date`, time],
      [`POST ${path}/update_unscheduled_visit_scheduled_at`, time],
      [`PUT /api/v2/scheduling/appointments/${visit['id']}`, { provider_id: provider.id, ...time }],
      [`PUT /api/v3/visits/${visit['id']}`, { patient_location: 'TX' }],
      [
        'POST /api/v2/visits.json',
        {
          practice_id: 12,
          patient_id: patient.id,
          visit_type_id: 41,
          aasm_state: 'unsubmitted',
          health_doc: { document_id: health_doc_id },
          request_questions: { chart: [] },
        },
      ],
    ];
    // The route is passed as a message, so a failure says which of them let the change through.
    for (const [route, data] of changes) expect((await patient.send(route, data)).status, route).toBe(422);
    expect((await provider.send(`POST /api/v4/visits_room/${visit['id']}/start_visit`)).status).toBe(422);

    // Sends the same write to the signed chart for whichever person is given. Only the vault token
    // differs, so the two statuses that follow depend on the person alone.
    const write = ({ user }: Person) =>
      send(
        `PATCH /vault/v1/vaults/${vault_id}/documents/${health_doc_id}`,
        { document: Buffer.from('{"addenda":[]}').toString('base64') },
        { authorization: `Basic ${Buffer.from(String(user['vault_access_token'])).toString('base64')}` },
      );
    expect((await write(patient)).status).toBe(403);
    expect((await write(provider)).status).toBe(200);
  });

  it('shows the review of a request to its own account alone, whatever the cookie says', async () => {
    const [patient, provider] = [await signIn('patient@example.test'), await signIn('provider@example.test')];
    const token = String(patient.user['secure_authentication_token']);
    // The cookie always holds the patient's valid token, while the token in the address varies. A
    // page that fell back on the cookie would answer the guessed token as well.
    const review = (visitID: unknown, given: string) =>
      send(`GET /ui/patient/intake/review_details?visitID=${visitID}&auth_token=${given}`, undefined, {
        cookie: `rareze_session=${token}`,
      });
    const { id } = await request(patient, provider);
    const [other] = list((await provider.send('GET /api/v3/visits?status=waiting')).body);
    expect((await review(id, token)).body['text']).toContain('Dr. Amara Osei');
    // An unknown token is 401, since nobody is signed in by it. The next check has a valid token
    // but a visit of someone else, and that is 403.
    expect((await review(id, 'guessed')).status).toBe(401);
    expect((await review(other!['id'], token)).status).toBe(403);
  });

  it('keeps an invited person out of the call until they are let in', async () => {
    const provider = await signIn('provider2@example.test');
    const [visit] = list((await provider.send('GET /api/v3/visits?status=active')).body);
    const path = `/api/v3/visits/${visit!['id']}`;
    await provider.send(`POST ${path}/attendees`, { kind: 'email', target: 'guest@example.test' });
    // The invitation reaches the guest only as a message, so the token is read from the outbox
    // page.
    const [, token] = /token=(\w+)/.exec(String((await send('GET /outbox')).body['text']))!;
    const { body } = await send(`POST /api/v4/visits_room/${token}/authorize`, {
      email: 'guest@example.test',
    });
    const place = `${path}/attendees/${(body['data'] as Fields)['membership_id']}`;
    const person = { first_name: 'Gus', last_name: 'Lind', request_permission: true };
    // The membership id alone is not enough to join; the token of the invitation has to come with
    // it.
    expect((await send(`POST ${place}/join`, { ...person, token: 'guessed' })).status).toBe(403);
    const joined = await send(`POST ${place}/join`, { ...person, token });
    const { secure_authentication_token } = joined.body['user'] as Fields;
    // Uses the token that joining returned. It already identifies the guest, but gives no access
    // to the call until the provider allows it, as the 403 and the 200 below show.
    const sendAsGuest = async (method: string, what: string, data?: object) =>
      send(`${method} /api/v2/visits/${visit!['id']}/${what}`, data, {
        'secure-authentication-token': String(secure_authentication_token),
      });
    const enterCall = () => sendAsGuest('GET', 'get_video_session_info');
    expect((await enterCall()).status).toBe(403);
    await provider.send(`POST ${place}/allow`);
    expect((await enterCall()).status).toBe(200);
    // A guest talks along, but neither changes the visit nor reads what was written about the patient.
    const chosen = { preferred_physician_id: (await signIn('provider@example.test')).id };
    // The guest has been let in by now, so this 403 comes from what a guest may do and not from
    // waiting at the door.
    expect((await sendAsGuest('POST', 'update_preferred_physician', chosen)).status).toBe(403);
    expect((await sendAsGuest('GET', 'summary')).status).toBe(403);
    await provider.send(`PUT /api/v2/visits/${visit!['id']}/transition/end`);
    const guest = await send('GET /api/v3/current_user', undefined, {
      'secure-authentication-token': String(secure_authentication_token),
    });
    expect(attributes(guest.body)['current_visit_id']).toBeNull();

    // Later the guest wants a visit of their own.
    const account = { email: 'Guest@example.test', password: PASSWORD, password_confirmation: PASSWORD };
    // The address is written with a capital here and without one at the invitation and at the
    // sign-in below, and all of them have to lead to one account.
    expect((await send('PUT /users/invitation.json', { user: account })).status).toBe(200);
    expect((await signIn('guest@example.test')).user).toMatchObject({ role: 'patient', first_name: '' });
  });

  it('takes whoever answers a text message to the patient’s number for the patient, unless it knows them otherwise', async () => {
    const provider = await signIn('provider@example.test');
    const patient = await signIn('patient@example.test');
    const { id } = await request(patient, provider);
    // Each row is a number, an address and the account expected to join. The first two write the
    // same number in different forms: an address the service does not know is taken for the
    // patient, one that has an account keeps it. In the last row neither is known, so there is no
    // account.
    for (const [target, email, account] of [
      ['+1 (207) 555-0142', 'elena.other@example.test', 'patient@example.test'],
      ['2075550142', 'family@example.test', 'family@example.test'],
      ['2075550199', 'ruth@example.test', null],
    ] as const) {
      await provider.send(`POST /api/v3/visits/${id}/attendees`, { kind: 'sms', target });
      const link = new URL(outboxOf(service.world).all().at(-1)!.link!);
      const invited = await send(`POST /api/v4/visits_room/${link.searchParams.get('token')}/authorize`, {
        email,
      });
      const place = invited.body['data'] as Fields;
      const join = `POST /api/v3/visits/${id}/attendees/${place['membership_id']}/join`;
      // The address comes back in base64. It is the account's own one where an account was
      // recognized, and otherwise the one that was typed in.
      expect(Buffer.from(String(place['email']), 'base64').toString()).toBe(account ?? email);
      const { token } = place;
      // Joining with the token alone shows what is still needed: a password where there is an
      // account, personal details where there is none.
      expect((await send(join, { token })).body['status']).toBe(account ? 'login' : 'info-needed');
      if (!account) continue;
      const { body } = await send(join, { token, password: PASSWORD });
      // With the password the join has to end in the existing account and not in a new one beside
      // it.
      expect(body['user']).toMatchObject({ id: (await signIn(account)).id });
    }
  });

  it('shows a patient the clinicians, without what is private to them', async () => {
    const [patient, provider] = [await signIn('patient@example.test'), await signIn('provider@example.test')];
    const change = { current_user: { last_name: 'Stone' } };
    await provider.send(`PATCH /api/v2/current_user/${provider.id}`, change, { 'accept-language': 'en-US' });
    // The provider changed the name in English, and the patient reads it with a language of their
    // own choice, so the title has to be made when the name is read and not stored with it.
    const read = (language: string) =>
      patient.send(
        'PUT /api/v3/providers/bulk_show',
        { ids: [provider.id] },
        { 'accept-language': language },
      );
    const { body } = await read('es-MX');
    const shown = list(body)[0]!['attributes'] as Fields;
    expect(shown).toMatchObject({
      full_name_with_prefix: 'Dra. Amara Stone',
      email: 'provider@example.test',
    });
    expect(Object.keys(shown)).not.toEqual(expect.arrayContaining(['dob']));
    // The values are searched for in the whole answer, so they would be found under any other
    // member name too.
    for (const secret of [provider.user['vault_access_token'], provider.user['notification_channel']]) {
      expect(JSON.stringify(body)).not.toContain(secret);
    }
  });
});

describe('several practices', () => {
  // Only the member that matters, for toMatchObject, which ignores the rest of the answer.
  const ofPractice = (primary_practice_id: number) => ({ data: { attributes: { primary_practice_id } } });

  it('answers lists of the practice that was asked for', async () => {
    const clinician = await signIn('clinician@example.test');
    // One person works in both practices, and the practice-id header says which of them a request
    // is about.
    const at = (practice: number, route: string, body?: object) =>
      clinician.send(route, body, { 'practice-id': String(practice) });
    const names = async (practice: number) => {
      const { body } = await at(practice, 'PUT /api/v3/patients/search', { search_term: 'Delgado' });
      return list(body).map((one) => (one['attributes'] as Fields)['first_name']);
    };
    // The four patients of practice 12 include one who is not in practice 15. The arrays compare
    // the order as well as the names.
    expect(await names(12)).toEqual(['Bruno', 'Lucia', 'Mateo', 'Rosa']);
    expect(await names(15)).toEqual(['Lucia', 'Mateo', 'Rosa']);
    const booked = async (practice: number) =>
      (await at(practice, 'GET /api/v2/scheduling/visits')).body['scheduled'];
    expect(await booked(15)).toHaveLength(2);
    for (const { practice_id } of (await booked(12)) as Fields[]) expect(practice_id).toBe(12);
  });

  it('begins in the practice whose front desk checks a patient in', async () => {
    const [parent, desk] = [await signIn('family@example.test'), await signIn('frontdesk@example.test')];
    const { id } = parent.user;
    await parent.send(`PATCH /api/v2/current_user/${id}`, { current_user: { last_practice_id: 15 } });
    expect((await parent.send('GET /api/v3/current_user')).body).toMatchObject(ofPractice(15));
    // The parent had chosen practice 15, as the check above confirms. Being checked in at the desk
    // of 12 overrides that choice.
    await desk.send(`POST /api/v2/practices/12/patients/${id}/mimic`);
    expect((await parent.send('GET /api/v3/current_user')).body).toMatchObject(ofPractice(12));
  });

  // Signs in under the header of practice 15 with consent given, which is how a patient of another
  // practice joins it.
  const signInAtJuniper = (email: string) =>
    send(SIGN_IN, { user: { email, password: PASSWORD }, consent: true }, { 'practice-id': '15' });
  // Staff of practice 15 enter a child under the parent's address. The parent takes no part in it.
  const enterChildAtJuniper = async (email: string) => {
    const child = { first_name: 'Leo', last_name: 'Brand', dob: '2019-02-03', is_dependent: true, email };
    await (await signIn('clinician@example.test')).send('POST /api/v2/practices/15/new_patient', child);
  };
  const both = [12, 15];

  // Each row has the words for the title, the account, the way of joining, the parent's practices
  // right after it, and those of each family member at the end. In the last row the parent
  // belonged to both from the start, so the sibling who is only in 12 is not drawn along and stays
  // at [12].
  it.each([
    ['signs in there and agrees', 'patient', signInAtJuniper, both, [both, both, both]],
    ['goes over to a child who was entered there', 'patient', enterChildAtJuniper, [12], [both, both, both]],
    ['has been there before', 'family', enterChildAtJuniper, both, [both, both, both, [12]]],
  ])('takes in a parent who %s, and the children of whoever is new', async (_, name, join, before, after) => {
    const email = `${name}@example.test`;
    const parent = await signIn(email);
    // The family is gathered before the join, so a child entered by it is not among them. The
    // records are live and show later changes; the parent comes first.
    const family = service.world.users.where(({ id, creator_user_id }) =>
      [id, creator_user_id].includes(parent.id),
    );
    await join(email);
    // Staff learn nothing of a parent's other practices by entering a child. The parent is told of the new
    // one.
    expect(family[0]!.practice_ids).toEqual(before);
    // Between the check above and this one nothing happens but the parent's own request. In the
    // second row the practices go from [12] to [12, 15] with it.
    const told = (await parent.send('GET /api/v3/current_user')).body;
    expect(told).toMatchObject({ data: { attributes: { practice_ids: both } } });
    await parent.send(`PATCH /api/v2/current_user/${parent.id}`, { current_user: { last_practice_id: 15 } });
    expect((await parent.send('GET /api/v3/current_user')).body).toMatchObject(ofPractice(15));
    expect(family.map(({ practice_ids }) => practice_ids)).toEqual(after);
  });

  it('names to a front desk of two practices the patients of the one that it asks for', async () => {
    const [patient, desk] = [await signIn('patient@example.test'), await signIn('clinician@example.test')];
    const { email, first_name, last_name, dob } = patient.user;
    // Tries three ways of finding a patient: by address, by entering them again with all details,
    // and by id. For each it gives the status and whether the address appears in the answer.
    // Promise.all keeps the order of the requests, whichever ends first.
    const ask = async (practice: number) => {
      const path = `POST /api/v2/practices/${practice}/patients`;
      const answers = await Promise.all([
        desk.send(path, { email, ref: 'advocate_app' }),
        desk.send(path, { patient: { email, first_name, last_name, dob, ref: 'advocate_app' } }),
        desk.send(`${path}/${patient.id}/mimic`),
      ]);
      return answers.map(({ status, body }) => [status, JSON.stringify(body).includes(String(email))]);
    };
    // Practice 12 knows the patient, so its desk finds them, is told that they exist already when
    // entering them again, and can check them in.
    expect(await ask(12)).toEqual([
      [200, true],
      [422, true],
      [200, false],
    ]);
    // The same person asks for practice 15, where this is no patient. The refusals must not
    // contain the address, or the desk would learn of a patient elsewhere.
    expect(await ask(15)).toEqual([
      [422, false],
      [422, false],
      [404, false],
    ]);
  });

  it('leaves it to a new patient whom the front desk checks in to complete their profile', async () => {
    const desk = await signIn('frontdesk@example.test');
    const name = { first_name: 'Ada', last_name: 'Lane', dob: '1990-02-03', gender: 'female' };
    const sent = { ...name, email: 'lane@example.test' };
    const { body } = await desk.send('POST /api/v2/practices/12/new_patient', sent);
    const { id } = (body['user'] as { patient_lite: Fields }).patient_lite;
    const { status } = await desk.send(`POST /api/v2/practices/12/patients/${id}/mimic`);
    const search = { search_term: 'Ada Lane', status: 'pending' };
    const found = list((await desk.send('PUT /api/v3/patients/search', search)).body);
    // The patient is still found as pending after the check-in, so the desk has not completed the
    // profile in their place.
    expect([status, found.length]).toEqual([200, 1]);
  });

  it('lets an owner who is a provider start a visit, and no manager', async () => {
    const [owner, manager] = [await signIn('owner@example.test'), await signIn('manager@example.test')];
    const [waiting] = list((await owner.send('GET /api/v3/visits?status=patient_waiting')).body);
    const start = `PUT /api/v2/visits/${waiting!['id']}/transition/initiate`;
    // The manager goes first on purpose: the owner can still start the same visit afterwards, so
    // the refused attempt has left its state alone.
    expect((await manager.send(start)).status).toBe(403);
    expect((await owner.send(start)).body).toEqual({ state: 'pending' });
  });
});

describe('signing in', () => {
  it('lets a patient in by the link of one visit, to that visit alone', async () => {
    const [patient, provider] = [await signIn('family@example.test'), await signIn('provider@example.test')];
    const { body } = await provider.send('POST /api/v2/visits.json', {
      ...{ practice_id: 12, patient_id: patient.id, preferred_physician_id: provider.id, visit_type_id: 41 },
      ...{ kind: 'quick_entry', aasm_state: 'submitted' },
    });
    const { id } = (body['visit'] as Fields)['visit'] as Fields;
    // The pattern allows hyphens, since the token has one after the user id; \w alone would stop
    // there.
    const [, token] = /AuthenticationToken=([\w-]+)/.exec(String((await send('GET /outbox')).body['text']))!;
    const entered = await send(SIGN_IN, { secure_authentication_token: token });
    expect(entered.body['meta']).toEqual({ scopes: ['quick_entry_visit'] });

    const ask = (route: string, data?: object) =>
      send(route, data, { 'secure-authentication-token': String(token) });
    // From here on the link's token is used in place of the patient's ordinary one, which is still
    // needed below to find another visit of the same person.
    expect((await ask(`GET /api/v3/visits/${id}`)).status).toBe(200);
    const [other] = list((await patient.send('GET /api/v3/visits?status=scheduled')).body);
    // All three would be allowed to this patient after an ordinary sign-in. They fail with a code
    // of their own, session-scope-forbidden, because the session is limited and not the person.
    const refused = [
      ask(`GET /api/v3/visits/${other!['id']}`),
      ask(`PATCH /api/v2/current_user/${patient.id}`, { current_user: { first_name: 'Eve' } }),
      ask('POST /api/v2/visits.json', { practice_id: 12, patient_id: patient.id, aasm_state: 'unsubmitted' }),
    ];
    for (const { body } of await Promise.all(refused)) {
      expect(body['error_codes']).toEqual(['session-scope-forbidden']);
    }
    // Lists are narrowed instead of refused: the patient has other visits, but only the one of the
    // link appears.
    expect(list((await ask('GET /api/v3/visits?status=upcoming')).body).map((visit) => visit['id'])).toEqual([
      String(id),
    ]);
  });

  it('locks an account after wrong passwords, and a code unlocks it', async () => {
    const wrong = { user: { email: 'patient@example.test', password: 'wrong' } };
    // The first four wrong passwords get no error code; the fifth, sent after the loop, locks the
    // account.
    for (let time = 1; time < 5; time += 1)
      expect((await send(SIGN_IN, wrong)).body).not.toHaveProperty('error_codes');
    expect((await send(SIGN_IN, wrong)).body).toMatchObject({
      errors: [expect.stringContaining('your account has been temporarily locked')],
      error_codes: ['login-account-temporarily-locked'],
    });
    const { email } = wrong.user;
    const person = service.world.users.find((one) => one.email === email)!;
    const number = person['phone_cell'];
    // Without a number there is nowhere to send the code, and the request has to say so. The
    // number is put back before the next attempt.
    person['phone_cell'] = null;
    const sendCode = () => send('POST /api/v2/password_reset/authenticate', { email, type: 'SMS' });
    expect((await sendCode()).status).toBe(422);
    person['phone_cell'] = number;
    await sendCode();
    const outbox = await send('GET /outbox');
    const [, code] = /Your code is (\d+)/.exec(String(outbox.body['text']))!;
    // A wrong code is refused but does not use up the right one, which still works right after.
    expect((await send('POST /api/v2/password_reset/token/authenticate', { email, token: '0' })).status).toBe(
      422,
    );
    await send('POST /api/v2/password_reset/token/authenticate', { email, token: code });
    // signIn uses the right password and throws if it is refused, so getting here shows that the
    // lock is gone.
    expect((await signIn(email)).user['email']).toBe(email);
  });

  it('invites the parent of a child whom the practice enters, unless they have an account, and reaches both at the parent’s number', async () => {
    const { send: ask } = await signIn('provider@example.test');
    const family = await signIn('family@example.test');
    await family.send('PUT /api/v3/current_user/update_locale', { locale: 'es' });
    const child = { first_name: 'Leo', last_name: 'Brand', dob: '2019-02-03', is_dependent: true };
    const phone = '2075550111';
    const completed = expect.any(String);
    // Each pair is what the answer must say of the parent and of the child. A new parent takes the
    // number that staff typed in and has still to complete the child's profile. A parent with an
    // account keeps their own number and language.
    for (const [creator, entered] of [
      [
        { email: 'brand@example.test', phone_cell: phone, locale: null },
        { phone_cell: null, profile_valid_at: null },
      ],
      [
        { email: 'family@example.test', phone_cell: family.user['phone_cell'], locale: 'es' },
        { phone_cell: null, profile_valid_at: completed },
      ],
      // An account without a number gets none from staff.
      [
        { email: 'aaron.abbott@example.test', phone_cell: null, locale: null },
        { phone_cell: phone, profile_valid_at: completed },
      ],
    ] as const) {
      // The same phone goes along in all three cases, so the expected rows show where it ends up:
      // with the new parent, nowhere, or with the child when the parent's account has no number.
      const sent = { ...child, email: creator.email, phone };
      const { body } = await ask('POST /api/v2/practices/12/new_patient', sent);
      expect(body).toMatchObject({ user: { patient_lite: { ...entered, creator } } });
    }
    const outbox = String((await send('GET /outbox')).body['text']);
    // The address stands in a link, hence the encoded @. Only the parent without an account may be
    // invited.
    expect(outbox).toContain('email=brand%40example.test');
    expect(outbox).not.toContain('email=family%40example.test');
    // Each one's row says "Registered".
    const search = { search_term: 'Leo Brand', status: 'enrolled' };
    // The three children share a name and a date of birth but have different parents, so they must
    // remain three records.
    expect(list((await ask('PUT /api/v3/patients/search', search)).body)).toHaveLength(3);
  });

  it('gives an e-mail address to one account, however it is written', async () => {
    const { id, send: ask } = await signIn('provider@example.test');
    const change = (email: string) =>
      ask(`PUT /api/v2/current_user/${id}/update_email`, { email, current_password: PASSWORD });
    // Upper and lower case do not make another address, so this one is taken. The next change
    // differs from the person's own address only in case and is allowed, since an account does not
    // stand in its own way.
    expect((await change('Patient@example.test')).status).toBe(422);
    expect((await change('Provider@example.test')).status).toBe(200);
  });

  it('takes a device’s signature over its own challenge, once, and no other', async () => {
    const patient = await signIn('patient@example.test');
    const { publicKey, privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 });
    const credential = publicKey.export({ format: 'der', type: 'spki' }).toString('base64');
    const device_id = 'device';
    const { uid } = (await patient.send('POST /api/v3/auth_credentials/register', { device_id, credential }))
      .body;

    // Fetches a new challenge, signs what change makes of it, and returns a function that sends
    // the signature. Keeping the sending apart lets the test send the same signature twice.
    async function answer(change: (challenge: string) => string) {
      // Calls fetch directly because send does not hand out the response headers, and the cookie
      // that ties the signature to this challenge is in them.
      const response = await fetch(`${origin}/api/v3/auth_credentials/auth_init`, {
        method: 'POST',
        body: JSON.stringify({ device_id, uid }),
      });
      const { challenge } = (await response.json()) as { challenge: string };
      const signature = sign('sha256', Buffer.from(change(challenge)), privateKey).toString('base64');
      // Only the name=value pair goes back to the server, without attributes such as Path.
      const cookie = response.headers.get('set-cookie')!.split(';')[0]!;
      return () => send('POST /api/v3/auth_credentials/auth_verify', { signature }, { cookie });
    }
    const right = await answer((challenge) => challenge);
    expect((await right()).body).toHaveProperty('secure_authentication_token');
    // The signature is still correct, but its challenge has been used, so a recorded answer cannot
    // be sent again.
    expect((await right()).status).toBe(422);
    // Here the challenge is new and the key is right, but the signed text is not the challenge, so
    // it is 401 instead of 422.
    expect((await (await answer(() => 'constant'))()).status).toBe(401);
  });
});

it('answers in the language of the device until the account has one', async () => {
  const patient = await signIn('patient@example.test');
  // Always asks as a Spanish device, so that the difference between the two answers can only come
  // from the locale saved in the account.
  const read = async () => {
    const { body } = await patient.send('GET /api/v3/visit_types', undefined, { 'accept-language': 'es-MX' });
    return (list(body)[0]!['attributes'] as Fields)['name'];
  };
  expect(await read()).toBe('Visita general');
  await patient.send('PUT /api/v3/current_user/update_locale', { locale: 'en' });
  expect(await read()).toBe('General visit');
});

it('gives addresses of its own as the web server before it is reached', async () => {
  // The request itself comes over plain HTTP. The forwarded header names the scheme that the
  // visitor used, and the addresses in the answer have to follow it.
  const path = 'GET /api/v3/practices/search/lakeside';
  const { body } = await send(path, undefined, { 'x-forwarded-proto': 'https' });
  expect(attributes(body)['azadb2c_providers']).toMatchObject([{ provider_scheme: 'https' }]);
});

it('gives patients the phone number that the owner of the practice has changed, in whichever form', async () => {
  const owner = await signIn('owner@example.test');
  // Whichever of the two members is written, both have to read the same afterwards. The second
  // round uses another number, so it cannot pass on what the first one left behind.
  for (const [name, number] of Object.entries({ office: '2075550111', phone: '2075550122' })) {
    await owner.send('PUT /api/v2/practices/12', { practice: { [name]: number } });
    const { body } = await owner.send('GET /api/v3/practices/12');
    expect(attributes(body)).toMatchObject({ office: number, phone: number });
    // The support number is kept a third time, among the preferences and with its digits grouped,
    // and has to follow the change too.
    const support = { name: 'support_phone_number', value: groupPhoneDigits(number) };
    expect(service.world.practices.get(12)?.preferences).toContainEqual(expect.objectContaining(support));
  }
});

it('takes a profile that the practice has entered for complete once its patient had nothing to change', async () => {
  const patient = await signIn('patient@example.test');
  service.world.users.get(patient.id)!['profile_valid'] = false;
  // Only the user id is sent and no changed field. That alone has to turn the profile_valid set to
  // false above into true.
  const { body } = await patient.send('PUT /api/v3/current_user/welcome', { user_id: patient.id });
  expect(attributes(body)).toMatchObject({ profile_valid: true });
});

describe('bad input', () => {
  /** Has every member, and each is the value. */
  const all = (value: unknown) => new Proxy({}, { get: () => value, has: () => true }) as Fields;

  it('never breaks a route, whatever the members of a request are', async () => {
    // A world apart from the running service. It is not renewed between the calls, so handlers
    // also meet what earlier junk calls have left in it.
    const world = fillWorld(new World(new Channels()));
    const request = { url: 'http://localhost/', header: () => undefined, parseBody: async () => ({}) };
    const cookies = { get: () => 'x', set: () => {} };
    // Missing, null, nested, negative and plain text values, one string that reads as a number,
    // and a boolean.
    const junk = [undefined, null, [null], { a: [] }, -1, 'x', '1001', true];
    for (const [name, handler] of Object.entries(ROUTES)) {
      // Eight values go in as they are, eight more one level deeper, and two inside lists. With
      // data.user as the example, first the user itself is junk and then each member of the user.
      // That makes 18 values, tried for two users on every route.
      for (const value of [...junk, ...junk.map(all), [all(-1)], [all('x')]]) {
        for (const id of [171, 177]) {
          const user = world.users.get(id)!;
          const call = {
            world,
            user,
            token: 'x',
            cookies,
            params: {},
            data: all(value),
            request: request as object,
          } as Call;
          // Parameters of a path are always text, so a value that is not a string is replaced by
          // "1001".
          call.params = all(typeof value === 'string' ? value : '1001') as Call['params'];
          try {
            // An entry of ROUTES is either the handler itself or an object that holds it under
            // open. The in operator works on functions too, so one check tells them apart.
            await ('open' in handler ? handler.open(call) : handler(call));
          } catch (error) {
            // Completing is fine, and so is a Refusal, which is a deliberate answer. Anything
            // else, such as a TypeError from reading a member of null, fails the test and names
            // the route.
            expect(error, `${name} with ${typeof value}`).toBeInstanceOf(Refusal);
          }
        }
      }
    }
  });

  // The first and the last are not JSON at all. The three between them are valid JSON but no
  // object with members, and have to be refused in the same way.
  it.each(['{"user":', '[]', 'null', '"text"', '<html>'])('refuses the body %s', async (body) => {
    // send passes strings on unchanged and labels them as JSON. toEqual compares the whole answer,
    // so no detail of the parser's error may appear in it.
    expect(await send(SIGN_IN, body)).toEqual({
      status: 400,
      body: {
        success: false,
        errors: ['The request could not be read.'],
        error_codes: ['invalid-parameters'],
      },
    });
  });
});
