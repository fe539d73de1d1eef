/*
 * Sends events to the realtime workers by hand and checks what they leave in a real store and
 * which calls reach the replaced application. `open` signs a person in and builds a worker on a
 * test channel, so that a test has only to send. Handlers may promise or delay their work, so fake
 * time has to pass through `settle` before the outcome can be read. Towards the end a small
 * in-memory client takes over, to check how channels are held, shared and released.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { ChannelClient } from '@/platform';
import { standIn } from '@/utils/for-tests';
import {
  buildNotificationChannelConnectors,
  buildPracticeChannelConnector,
  getChannelSubscriptions,
  ownChannels,
  subscribeToChannel,
  unsubscribeFromChannel,
} from '.';
import { ChatChannel } from './chat-channel';
import { asChannel, createTestApplication, noClient, TestChannel } from './for-tests';
import { PracticeChannel } from './practice-channel';
import { UserChannel } from './user-channel';

/**
 * The unread count starts at 2, so the counts expected below are 2 plus the messages that other
 * people sent.
 */
const VISIT = { id: 10, patient_id: 2, practice_id: 9, state: 'active', chat_unread_message_count: 2 };
const DOCUMENTS = {
  chat_sessions: [{ id: 4, chat_sessionable_id: 10, chat_sessionable_type: 'visit', vault_id: 'w' }],
};

beforeEach(() => {
  // Faked before a test opens a channel, so that the workers' delays pass only when `settle` moves
  // the clock.
  vi.useFakeTimers();
  // A worker reports a failing handler to `console.error` and carries on. With that silenced, a
  // failure shows only in the state or calls a test expects.
  for (const name of ['log', 'warn', 'error'] as const) vi.spyOn(console, name).mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * Runs pending promises as well as timers. The default of 50 ms is shorter than the 250 ms window
 * for duplicates, so events that wait for that window need a longer time.
 */
const settle = (milliseconds = 50) => vi.advanceTimersByTimeAsync(milliseconds);

function open(
  Worker: typeof PracticeChannel | typeof UserChannel | typeof ChatChannel,
  userID = 1,
  data: Parameters<typeof createTestApplication>[1] = {},
) {
  // The spread comes last: a test that passes its own `visits` replaces this list and has to
  // include `VISIT` itself if it needs it.
  const world = createTestApplication(userID, { visits: [VISIT], ...data });
  const channel = new TestChannel('channel');
  // The instance needs no variable, as the handlers bound to the channel keep it alive. `noClient`
  // is an empty object because the worker's constructor throws on a missing client.
  new Worker(asChannel(channel), channel.name, noClient, world.app);
  return { ...world, channel };
}

describe('the practice tells', () => {
  // Files are told apart by `blob_id`, not by `id`, which is 1 throughout. The second "b" is
  // dropped, "a" is removed, and removing an unknown file changes nothing, so one "b" is left.
  test('of files, each once', async () => {
    const { channel, getVisit } = open(PracticeChannel);
    const send = (event: string, blob_id: string) =>
      channel.send(event, { visit_id: 10, attachment: { id: 1, blob_id } });
    for (const blob of ['a', 'b', 'b']) send('visitAttachmentAdded', blob);
    send('visitAttachmentRemoved', 'a');
    send('visitAttachmentRemoved', 'unknown');
    await settle();
    expect(getVisit(10)?.attachments).toEqual([{ id: 1, blob_id: 'b' }]);
  });

  // Two messages from user 2 raise the count from 2 to 4, while the one from user 1, who is signed
  // in, isn't counted. The first message marks the writer's record as `audioNotified`, which keeps
  // the second one silent.
  test('of messages: counted, read from the vault, and heard once', async () => {
    const wish = { owner_type: 'User', owner_id: 1, name: 'audio_chat_messages', value: true };
    const { app, answers, channel, store, getVisit } = open(PracticeChannel, 1, {
      preferences: [wish],
      ...DOCUMENTS,
    });
    channel.send('chatSessionUserAdded', {
      id: 7,
      chat_session_id: 4,
      user_id: 2,
      document_id: 'd',
      visit_id: 10,
    });
    // The text of the message is the requested document's ID, so finding "d" in the store proves
    // that the writer's own document was read.
    answers['getDocument'] = ({ documentID }: { documentID: string }) => ({
      document: { messages: [{ chat_message_id: 'm', chat_record_id: 7, message: documentID }] },
    });
    const message = { visit_id: 10, chat_session_id: 4 };
    channel.send('visitChatMessageSent', { ...message, user_id: 2 });
    await settle();
    channel.send('visitChatMessageSent', { ...message, user_id: 2 });
    channel.send('visitChatMessageSent', { ...message, user_id: 1 });
    await settle();
    expect(getVisit(10)?.chat_unread_message_count).toBe(4);
    expect(app.playSound).toHaveBeenCalledOnce();
    expect(store.selectors.getVisitChatMessages(store.getState(), 10)).toMatchObject([{ message: 'd' }]);
    expect(app.vozezaAPI).toHaveBeenCalledWith('getDocument', {
      vaultAccessToken: 'vault',
      vaultID: 'w',
      documentID: 'd',
    });
  });

  test("of one patient's message while another's is still being read", async () => {
    const { answers, channel, getVisit } = open(PracticeChannel, 1, {
      visits: [VISIT, { ...VISIT, id: 11 }],
      chat_records: [{ id: 7, chat_session_id: 4, user_id: 2, document_id: 'd' }],
      ...DOCUMENTS,
    });
    // This promise never settles. If the handler awaited its reading, the event for visit 11 would
    // queue behind that for visit 10 and its count would stay at 2 instead of reaching 3.
    answers['getDocument'] = () => new Promise(() => undefined);
    for (const visit_id of [10, 11])
      channel.send('visitChatMessageSent', { visit_id, chat_session_id: 4, user_id: 2 });
    await settle();
    expect(getVisit(11)?.chat_unread_message_count).toBe(3);
  });

  test('of a message before its writer has come to the open chat', async () => {
    // The session has visit 10 open, but no chat record of user 2 is stored. That combination
    // makes the handler read the whole chat instead of one document.
    const { answers, channel, store } = open(PracticeChannel, 1, {
      session: { visit: { visitID: 10 } },
      ...DOCUMENTS,
    });
    const record = { id: 7, chat_session_id: 4, user_id: 2, document_id: 'd' };
    answers['getChatSession'] = () => ({ chatSession: { vault_id: 'w' }, data: { chat_records: [record] } });
    answers['getDocument'] = () => ({
      document: { messages: [{ chat_message_id: 'm', chat_record_id: 7, message: 'My chest hurts' }] },
    });
    channel.send('visitChatMessageSent', { visit_id: 10, chat_session_id: 4, user_id: 2 });
    await settle();
    expect(store.selectors.getVisitChatMessages(store.getState(), 10)).toMatchObject([
      { message: 'My chest hurts' },
    ]);
  });

  // Each row holds a description, the visit in the session, the current flow, the practice of the
  // event and the number of alerts. Every row after the first breaks one condition for the alert.
  test.each([
    ['who is asked for a visit now', { providerID: 1 }, 'requestVisit', 9, 1],
    ['who is asked for an appointment', { providerID: 1, scheduledAt: 5 }, 'requestVisit', 9, 0],
    ['who was not chosen', { providerID: 8 }, 'requestVisit', 9, 0],
    ['who is the first of all', { providerID: 1, prefers_first_available: true }, 'requestVisit', 9, 0],
    ['while the patient does something else', { providerID: 1 }, 'patientHome', 9, 0],
    ['at another practice', { providerID: 1 }, 'requestVisit', 8, 0],
  ])('that a provider went offline %s', async (_, visit, flow, practice_id, alerts) => {
    const { app, channel, route, getUser } = open(PracticeChannel, 2, { session: { visit } });
    // The navigation service hands out this same object, so changing it here changes the flow that
    // the worker sees.
    Object.assign(route, { flow });
    const event = { physician_id: 1, practice_id, is_available: false };
    // All three events have the key "1:false", so only the last is handled, 250 ms after it came.
    // Hence the 300 ms below.
    for (let time = 0; time < 3; time += 1) channel.send('providerAvailabilityChanged', event);
    await settle(300);
    expect(app.showAlertModal).toHaveBeenCalledTimes(alerts);
    // Availability is stored even where no alert is due. An event of practice 8 is ignored
    // altogether, and the provider starts without the field.
    expect(getUser(1)?.is_available).toBe(practice_id === 9 ? false : undefined);
  });

  test('a provider of a patient who waits too long, if the visit is new to them', async () => {
    const { app, answers, channel } = open(PracticeChannel);
    const visit = { ...VISIT, id: 11 };
    answers['getVisit'] = () => ({ visit, data: { visits: [visit] } });
    // Neither event is news for user 1: the first names only provider 8, and the second is about a
    // visit that is already stored.
    channel.send('visitOverMaxRespondTime', { visit_id: 11, provider_ids: [8] });
    channel.send('visitOverMaxRespondTime', { visit_id: 10, provider_ids: [1] });
    await settle();
    expect(app.pushToast).not.toHaveBeenCalled();
    // The first round loads visit 11 into the store, so the second finds it there and shows no
    // further toast.
    for (const _time of [1, 2]) {
      channel.send('visitOverMaxRespondTime', { visit_id: 11, provider_ids: [1] });
      await settle();
    }
    const message = 'North: Patient over maximum wait.';
    expect(app.pushToast.mock.calls).toEqual([[{ type: 'warning', message }]]);
  });
});

describe('the service tells a person', () => {
  // User 8 isn't among the people stored at the start, so a name found later can only come from
  // this event.
  const knock = {
    visit_attendee: { id: 5, user_id: 8, visit_id: 10, status: 'waiting_for_permission' },
    user: { id: 8, full_name: 'Ada Guest', email: 'ada@x.test' },
  };

  test.each([
    ['who stays at the door', () => undefined, 'waiting_for_permission'],
    [
      'who went away again',
      ({ channel }: ReturnType<typeof open>) =>
        channel.send('visitAttendeeRemoved', { ...knock.visit_attendee, status: 'removed' }),
      'removed',
    ],
    ['after somebody else signed in', ({ store }: ReturnType<typeof open>) => store.endSignIn(), undefined],
  ])('of a guest %s', async (_, meanwhile, status) => {
    const world = open(UserChannel);
    world.channel.send('visitAttendeeAttemptingJoin', knock);
    // Whatever happens meanwhile comes two seconds after the knock, and the outcome is read five
    // seconds after that.
    await settle(2000);
    meanwhile(world);
    await settle(5000);
    const { selectors, getState } = world.store;
    expect(selectors.getAteendeeMembership(getState(), 5)?.status).toBe(status);
    expect(world.getUser(8)?.full_name).toBe(status === 'waiting_for_permission' ? 'Ada Guest' : undefined);
  });

  test('of a new picture, and leaves the rest of the person as it is by then', async () => {
    const { channel, store, getUser } = open(UserChannel);
    channel.send('avatarUploadComplete', { user_id: 2, large: 'l', medium: 'm', tiny: 't', thumb: 'h' });
    // The name is written after the event but before its delayed effect. Both must be there in the
    // end, so the worker may not write back an older copy of the person.
    store.multiDispatchUpdate({ data: { users: [{ id: 2, first_name: 'Ann' }] } });
    await settle(1600);
    expect(getUser(2)).toMatchObject({ first_name: 'Ann', large_url: 'l', thumb_url: 'h' });
  });

  // User 1 is signed in. An event that names somebody else, or no one, must not end that session.
  test.each([
    ['the signed-in one', 1, 1],
    ['a dependant', 3, 0],
    ['nobody', undefined, 0],
  ])('to sign out: %s', async (_, user_id, times) => {
    const { app, channel } = open(UserChannel);
    channel.send('userSignOut', { user_id });
    await settle();
    expect(app.logout).toHaveBeenCalledTimes(times);
  });
});

test('somebody types until five seconds after the last notice', async () => {
  const { channel, store } = open(ChatChannel, 1, { chat_records: [{ id: 7 }] });
  const isTyping = () => store.selectors.getChatRecord(store.getState(), 7)?.isTyping;
  channel.send('client-typingNotice', { chatRecordID: 7 });
  await settle(3000);
  channel.send('client-typingNotice', { chatRecordID: 7 });
  // The second notice, at 3000 ms, replaces the timer that would have fired at 5000. At 7900 ms
  // the flag still stands, and at 8100 the new timer has cleared it at 8000.
  await settle(4900);
  expect(isTyping()).toBe(true);
  await settle(200);
  expect(isTyping()).toBe(false);
});

/** The connection with the channels that it holds. */
function createClient() {
  const channels = new Map<string, TestChannel>();
  const client = {
    channel: (name: string) => channels.get(name),
    allChannels: () => [...channels.values()],
    subscribe: (name: string) => {
      // Subscribing again under a held name gives the same channel, so its handlers are kept.
      channels.set(name, channels.get(name) ?? new TestChannel(name));
      return channels.get(name);
    },
    unsubscribe: (name: string) => channels.delete(name),
  };
  return { channels, client: standIn<ChannelClient>(client) };
}

test('a channel is held once, and one whose worker fails is not held at all', () => {
  const { channels, client: pusher } = createClient();
  const { app } = createTestApplication(1);
  // `of` becomes `this` of the call. Passing null leaves the worker without the application that
  // its constructor demands.
  const subscribe = (channelName: string, of: unknown = app) =>
    subscribeToChannel.call(of as typeof app, { channelName, channelType: 'practice', pusher });
  expect(subscribe('north')).toBeDefined();
  expect(subscribe('north')).toBeUndefined();
  expect(subscribe('south', null)).toBeUndefined();
  expect([...channels.keys()]).toEqual(['north']);
  unsubscribeFromChannel({ channelName: 'north', pusher });
  expect(getChannelSubscriptions({ pusher })).toEqual([]);
});

test("a screen's own channel is left with its last listener, and is none of the session's", () => {
  const { channels, client } = createClient();
  ownChannels.start(client);
  const heard: unknown[] = [];
  const stops = [1, 2].map((listener) =>
    ownChannels.listen('private-visit-v', 'client-x', (data) => heard.push([listener, data])),
  );
  expect(getChannelSubscriptions({ pusher: client })).toEqual([]);
  stops[0]!();
  // Ending twice must count once. Otherwise the count of users would fall from 2 to 0 and the
  // second listener would lose its channel.
  stops[0]!();
  channels.get('private-visit-v')!.send('client-x', {});
  expect(heard).toEqual([[2, {}]]);
  expect(ownChannels.trigger('private-visit-v', 'client-x', {})).toBe(true);
  stops[1]!();
  expect(channels.size).toBe(0);
});

test('each channel is wanted once', () => {
  // The null and the record without a practice give no name, and the two "north" become one
  // channel.
  const people = [{ practice: 'north' }, null, { practice: 'north' }, {}];
  const name = (handle: string) => `${handle}_notification_channel`;
  expect(buildNotificationChannelConnectors('practice', buildPracticeChannelConnector, people, name)).toEqual(
    [{ channel: 'north_notification_channel', channelType: 'practice' }],
  );
});
