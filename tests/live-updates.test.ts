// Two people at one practice: what one does, the other sees without asking.
import { beforeAll, describe, expect, test } from 'vitest';
import { tellPractice, tellUser, tellVisit, visitFacts } from '../service/realtime/announce';
import type { User, Visit } from '../service/records';
import { openChat, say } from '../service/resources/chats';
import { visitView } from '../service/resources/visit-views';
import { noticePresence } from '../service/visits/clock';
import { addVisit } from '../service/visits/create';
import { changeState } from '../service/visits/states';
import { runApplication } from './fixture';
import { PATIENCE, type Person } from './person';
import { enter, listens, loadVisit, moveVisit } from './shortcuts';

/**
 * The array lives in the browser's page. It is declared here so that functions handed to
 * `evaluate` can name it, and as `var`, because `let` and `const` do not become properties of
 * `globalThis`.
 */
declare global {
  /** The states that a visit was seen in, one after the other. */
  var seen: unknown[];
}

const application = await runApplication();
/**
 * Both are signed in once and kept for the whole file, so what one test does to a visit is still
 * there in the next.
 */
let provider: Person;
let owner: Person;
/**
 * A function, so that the world is looked up when it is needed and not while the file loads.
 */
const world = () => application.world;

/** Signs in, and holds the practice's visits as the waiting room does. */
async function sitDown(name: string): Promise<Person> {
  // Without navigation no page fetches the visits, so they are asked for and stored by hand below.
  const person = await enter(application, name, { device: 'desktop', navigate: false });
  await person.page.evaluate(async () => {
    const answer = await app.rarezeAPI('getVisits', { filters: { status: 'upcoming', all_segments: true } });
    await app.store.multiDispatchUpdate({ data: answer!.data });
  });
  await listens(person);
  return person;
}

/**
 * Takes the first visit in that state from the provider's store, and throws if there is none.
 * Tests use visits up: one that has ended is no longer found as submitted.
 */
const findVisit = (state: string) =>
  provider.page.evaluate((wanted) => {
    const { selectors, getState } = app.store;
    return selectors.getVisits(getState()).find((visit) => visit.state === wanted)!.id;
  }, state);

/** Notes each state of the visit that the page is told of. */
const watch = (person: Person, visitID: number) =>
  person.page.evaluate((id) => {
    const { store } = globalThis.app;
    const read = () => store.selectors.getVisit(store.getState(), id)?.state;
    // Starts with the present state, which is why the expected lists begin with "submitted". The
    // callback keeps to its own array, so an earlier watch does not write into the list of a later
    // one.
    const seen = [read()];
    globalThis.seen = seen;
    store.subscribe(() => {
      // The store reports every change of anything; only a state that differs from the last one
      // noted is added.
      if (read() !== seen.at(-1)) seen.push(read());
    });
  }, visitID);

/**
 * Looks at the last state only. The way there is compared separately, once the final state has
 * come.
 */
const hasSeen = (person: Person, state: string) =>
  person.page.waitForFunction((wanted) => globalThis.seen.at(-1) === wanted, state);

beforeAll(async () => {
  // A visit for each group of tests.
  await application.control('crowd', { count: 6 });
  provider = await sitDown('provider');
  owner = await sitDown('owner');
});

test('a visit moves on at the other side, in order and once', async () => {
  const visitID = await findVisit('submitted');
  // Both must be watching before the first move, or its state would be missing from the list.
  for (const person of [owner, provider]) await watch(person, visitID);
  // "initiate" leads to pending, "requeue" back to submitted, "initiate" to pending again and
  // "end" to completed: four moves, five states with the first.
  const states = ['submitted', 'pending', 'submitted', 'pending', 'completed'];
  for (const transition of ['initiate', 'requeue', 'initiate', 'end'])
    await moveVisit(provider, visitID, transition);
  for (const person of [owner, provider]) {
    await hasSeen(person, 'completed');
    expect(await person.page.evaluate(() => globalThis.seen)).toEqual(states);
  }
});

test('after ten seconds without a connection nothing is missing', async () => {
  const visitID = await findVisit('submitted');
  await watch(owner, visitID);
  await application.control('cut', { milliseconds: 10_000 });
  await moveVisit(provider, visitID, 'initiate');
  // The second move waits until the first is known. If both fell into the break, the owner could
  // go from submitted straight to completed.
  await hasSeen(owner, 'pending');
  await moveVisit(provider, visitID, 'end');
  await hasSeen(owner, 'completed');
  expect(await owner.page.evaluate(() => globalThis.seen)).toEqual(['submitted', 'pending', 'completed']);
});

/** Makes the change while none of these people are connected. */
async function withoutConnection(people: Person[], change: () => unknown): Promise<void> {
  // Longer than any test: the connection stays away until it is given back.
  await application.control('cut', { milliseconds: 600_000 });
  // Each page must have noticed the loss before the change, or the news might still reach it over
  // the old connection.
  for (const { page } of people)
    await page.waitForFunction(() => app.pusher?.connection.state !== 'connected');
  await change();
  await application.control('cut');
  // Without a browser's word that its network is back, the next try may be a while away.
  for (const { page } of people) await page.evaluate(() => void dispatchEvent(new Event('online')));
}

/** What a provider should know of the visit before them, as the service has it. */
function readService(visit: Visit, viewer: User) {
  // Has the same keys as `readStore`, for the two are compared whole; a field added to one belongs
  // in the other. What may be missing becomes null or 0 on both sides, because `toEqual` tells
  // null from undefined.
  const { world } = application;
  const records = world.chatRecords.where(({ chat_session_id }) => chat_session_id === visit.chat_session_id);
  const session = world.chatSessions.get(visit.chat_session_id);
  const patient = world.users.get(visit.patient_id)!;
  return {
    state: visit.state,
    provider: visit.preferred_physician_id,
    segment: visit.current_segment_id,
    status: visit['patient_status'] ?? null,
    files: visit.attachments.map(({ blob_id }) => blob_id),
    unread: visitView(world, visit, viewer)['chat_unread_message_count'] ?? 0,
    messages: records.flatMap(({ document_id }) =>
      (world.vault.read(session!.vault_id, document_id)!['messages'] as { message: string }[]).map(
        ({ message }) => message,
      ),
    ),
    presence: (patient['live_status'] as { status?: string } | undefined)?.status ?? null,
    guests: world.attendees.where(({ visit_id }) => visit_id === visit.id).map(({ status }) => status),
    colleague: application.user('provider2').is_available,
    picture: viewer['thumb_url'] ?? null,
    booked: world.visits.where((one) => one.state === 'scheduled' && one.patient_id === visit.patient_id)
      .length,
  };
}

/** The same, as the person's application has it. */
const readStore = ({ page }: Person, visitID: number, colleagueID: number) =>
  page.evaluate(
    ([id, colleague]) => {
      const { selectors, getState } = app.store;
      const state = getState();
      // The visit must have been loaded into the store before, or the next lines throw.
      const visit = selectors.getVisit(state, id)!;
      // Attendees lie in the store by their ids. Entries that are empty or belong to another visit
      // give `[]`, which `flatMap` drops.
      return {
        state: visit.state,
        provider: visit.preferred_physician_id,
        segment: visit.current_segment_id,
        status: visit.patient_status ?? null,
        files: (visit.attachments ?? []).map(({ blob_id }) => blob_id),
        unread: visit.chat_unread_message_count ?? 0,
        messages: selectors.getVisitChatMessages(state, visit).map(({ message }) => message),
        presence: selectors.getVisitPatient(state, visit)?.live_status?.status ?? null,
        guests: Object.values(state.data.visit_attendees).flatMap((one) =>
          one?.data?.visit_id === id ? one.data.status : [],
        ),
        colleague: selectors.getUser(state, colleague)?.is_available,
        picture: selectors.getCurrentUser(state)?.thumb_url ?? null,
        booked: selectors
          .getVisits(state)
          .filter((one) => one.state === 'scheduled' && one.patient_id === visit.patient_id).length,
      };
    },
    [visitID, colleagueID] as const,
  );
const file = { id: 1, filename: 'rash.png', user_id: 1, created_at: '2030-01-01T00:00:00Z' };
const guest = { status: 'waiting_for_permission', token: '' } as const;

/** By the kind of event, what happens at the service. They follow each other in one visit. */
const HAPPENINGS: [string, (visit: Visit, patient: User, viewer: User) => unknown][] = [
  [
    'visitStateChanged',
    (visit) => changeState(world(), visit, visit.state === 'pending' ? 'active' : 'pending'),
  ],
  [
    'visitSegmentChanged',
    (visit) => {
      // Goes back and forth, since the whole list runs twice and each happening has to make a
      // difference. As in the others that write to a record, the record changes first and the
      // event follows.
      visit['patient_status'] = visit['patient_status'] === 'ready' ? 'arrived' : 'ready';
      tellVisit(world(), visit, 'visitSegmentChanged', { patient_status: visit['patient_status'] });
    },
  ],
  [
    'chatSessionCreated, chatSessionUserAdded, visitChatMessageSent',
    (visit, patient) => {
      // One happening for three events. The patient writes, so the message also counts as unread
      // for the provider.
      const chat = openChat(world(), visit, patient);
      say(world(), visit, chat, patient, 'My chest hurts, I took too many pills');
    },
  ],
  [
    'visitAttachmentAdded',
    (visit) => {
      // Files are compared by their `blob_id`, so it is made from the number already there:
      // `rash0` in a visit without any, then `rash1`.
      const attachment = { ...file, blob_id: `rash${visit.attachments.length}` };
      // The next happening takes this file away again, and so needs this one to have run.
      visit.attachments.push(attachment as (typeof visit.attachments)[number]);
      tellVisit(world(), visit, 'visitAttachmentAdded', { attachment });
    },
  ],
  [
    'visitAttachmentRemoved',
    (visit) => tellVisit(world(), visit, 'visitAttachmentRemoved', { attachment: visit.attachments.pop() }),
  ],
  [
    'liveStatusChanged',
    (visit, { id, live_status }) => {
      // The last argument is true for a patient without a status or not present, and false for
      // others, so the presence is turned round.
      const { status } = (live_status ?? {}) as { status?: string };
      noticePresence(
        world(),
        `presence-visit-${visit.obfuscated_id}`,
        id,
        !status || status === 'not_present',
      );
    },
  ],
  [
    'providerAvailabilityChanged',
    ({ practice_id }) => {
      // The colleague is shared by both runs of the list, so the value is reversed and not set: a
      // fixed one would change nothing the second time.
      const colleague = application.user('provider2');
      const is_available = !colleague.is_available;
      Object.assign(colleague, { is_available });
      const event = { physician_id: colleague.id, is_available, practice_id };
      tellPractice(world(), practice_id, 'providerAvailabilityChanged', event);
    },
  ],
  [
    'avatarUploadComplete',
    (_visit, _patient, viewer) => {
      // Adds a 0 to the address each time, so that it is a new one in both runs: without a picture
      // at first, `/media/files/0` and then `/media/files/00`.
      const thumb = `${viewer['thumb_url'] ?? '/media/files/'}0`;
      const urls = { large: thumb, medium: thumb, tiny: thumb, thumb };
      // The record and the event name the sizes differently: `thumb_url` here is `thumb` there.
      Object.assign(viewer, { large_url: thumb, medium_url: thumb, tiny_url: thumb, thumb_url: thumb });
      tellUser(world(), viewer, 'avatarUploadComplete', { user_id: viewer.id, ...urls });
    },
  ],
  [
    'visitAttendeeAttemptingJoin',
    (visit, patient, viewer) => {
      const { id: user_id, first_name, last_name, full_name, email } = application.user('family');
      // The first of three happenings about one guest, whose status goes from
      // `waiting_for_permission` to `allowed` to `removed`. The later two look this record up and
      // fail without it.
      const visit_attendee = world().attendees.add({ ...guest, visit_id: visit.id, user_id });
      const user = { id: user_id, first_name, last_name, full_name, email, phone_cell: null };
      for (const one of [patient, viewer])
        tellUser(world(), one, 'visitAttendeeAttemptingJoin', { visit_attendee, user });
    },
  ],
  [
    'visitAttendeeAllowed',
    (visit, _patient, viewer) => {
      const visit_attendee = world().attendees.find((one) => one.visit_id === visit.id)!;
      visit_attendee.status = 'allowed';
      tellUser(world(), viewer, 'visitAttendeeAllowed', { visit_attendee, user: application.user('family') });
    },
  ],
  [
    'visitAttendeeRemoved',
    (visit, _patient, viewer) => {
      const attendee = world().attendees.find(
        (one) => one.visit_id === visit.id && one.status !== 'removed',
      )!;
      // The record stays, with a new status. Both sides should therefore list a guest who is
      // `removed`, and not an empty list.
      attendee.status = 'removed';
      tellUser(world(), viewer, 'visitAttendeeRemoved', { ...attendee });
    },
  ],
  [
    'appointmentCreated',
    ({ practice_id: practiceID, visit_type_id: visitTypeID }, patient, viewer) => {
      // Belongs to the same patient as the open visit, so the number of scheduled visits that both
      // sides count rises by one.
      const booked = { practiceID, visitTypeID, providerID: viewer.id, scheduled_at: '2040-01-01T09:00:00Z' };
      const visit = addVisit(world(), { patient, state: 'scheduled', ...booked });
      tellUser(world(), viewer, 'appointmentCreated', { ...visitFacts(visit), to_state: visit.state });
    },
  ],
  [
    'visitPhysicianChanged',
    (visit) => {
      // Passes the visit to the other of the two providers. The fields given to the event name
      // only who did it, not who has the visit now.
      const [one, other] = [application.user('provider').id, application.user('provider2').id];
      visit.preferred_physician_id = visit.preferred_physician_id === one ? other : one;
      tellVisit(world(), visit, 'visitPhysicianChanged', { initiator_id: one });
    },
  ],
];

/** Asks for all that lists and pages read. Answers the function by which those answers arrive. */
async function askBefore({ page }: Person, visit: Visit, colleagueID: number) {
  // The answers stay in the page behind a handle and are not put into the store yet. They show the
  // service as it was before the happening.
  const answers = await page.evaluateHandle(
    ([visitID, providerID]) =>
      Promise.all([
        app.rarezeAPI('getVisits', { filters: { status: 'upcoming', all_segments: true } }),
        app.rarezeAPI('getVisit', { visitID }),
        app.rarezeAPI('getVisitAttendees', { visitID }),
        app.rarezeAPI('getProvidersBulk', { providerIDs: [providerID] }),
        app.rarezeAPI('getUser', {}),
      ]),
    [visit.id, colleagueID] as const,
  );
  return () =>
    answers.evaluate(async (all) => {
      // One after the other, each finished before the next, as late answers would come in.
      for (const answer of all) await app.store.multiDispatchUpdate({ data: answer!.data });
    });
}

describe.each(['older answers', 'a break of the connection'])(
  'what happens in an open visit is known after %s',
  (trouble) => {
    let visit: Visit;

    beforeAll(async () => {
      // The first happening moves its visit on from submitted, so the second run finds another one
      // here.
      visit = world().visits.find(({ state }) => state === 'submitted')!;
      await loadVisit(provider, visit.id);
      // The comparison includes whether the colleague is available, so that user has to be in the
      // store as well. Only the users are taken from the answer.
      await provider.page.evaluate(async (id) => {
        const answer = await app.rarezeAPI('getProvidersBulk', { providerIDs: [id] });
        await app.store.multiDispatchUpdate({ data: { users: answer!.data.users } });
      }, application.user('provider2').id);
    });

    test.each(HAPPENINGS)('%s', async (_, change) => {
      // This is the service's own record. Happenings write to it, and `readService` then reads the
      // new values from it.
      const viewer = application.user('provider');
      const colleagueID = application.user('provider2').id;
      const happen = () => change(visit, world().users.get(visit.patient_id)!, viewer);
      // The store is read again at each try, but the service's side is taken once per call, so
      // this must be called after the change.
      const knows = () =>
        expect
          .poll(() => readStore(provider, visit.id, colleagueID), PATIENCE)
          .toEqual(readService(visit, viewer));
      const before = readService(visit, viewer);
      if (trouble === 'older answers') {
        // Asked before the change, delivered after it is known. Were the old answers to come
        // first, the event would simply replace them, and nothing would show whether they can
        // overwrite newer facts.
        const arrive = await askBefore(provider, visit, colleagueID);
        happen();
        await knows();
        await arrive();
      } else await withoutConnection([provider], happen);
      // A happening that changed nothing would let the comparison pass without any news having
      // arrived.
      expect(readService(visit, viewer)).not.toEqual(before);
      await knows();
    });
  },
);
