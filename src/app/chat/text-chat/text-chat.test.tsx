/*
 * Drives the chat panel against a faked API and checks what becomes of a message when sending,
 * reading or closing goes wrong. Each test writes its visits to the store, selects one as current,
 * shows the panel and types as a person would, while promises it settles itself decide when an
 * answer comes. The store and what is typed outlive the panel, so tests take it off the screen and
 * show it again to see what was kept.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { pass, pressKey, type } from '@/app/kit/for-tests';
import { inputOf, showWithService, until } from '@/app/people/for-tests';
import { clearPendingUnloadTasks, platformForTests } from '@/platform';
import { createResolvable, sleep } from '@/utils';
import { ChatPanel } from '../chat-panel/chat-panel';

let shown: Awaited<ReturnType<typeof showWithService>>;
// Typed text outlives the panel, so its unload tasks would hold back the page in the next test as
// well. Real timers undo the clock that one case moves.
afterEach(() => {
  shown.close();
  vi.useRealTimers();
  clearPendingUnloadTasks();
  platformForTests.setAppState(undefined);
});

/**
 * Looked up at each use, as the field may be another element after a change of visit or a new
 * showing of the panel.
 */
const input = () => inputOf('chatInputField');
const select = (visitID: number) => shown.write({ session: { visit: { visitID } } });

it('keeps what was typed, and what failed to go out after the chat closed, for that visit alone', async () => {
  // Left unsettled until the other visit is on screen. The visits have no chat session, so the
  // first message has to create one and waits here.
  const answer = createResolvable();
  shown = await showWithService({ rarezeAPI: { createChatSession: () => answer } });
  await shown.write({ visits: [1, 2].map((id) => ({ id, state: 'active' })) });
  await select(1);
  await shown.show(<ChatPanel />);
  await type(input(), 'Take one tablet.');
  await pressKey('Enter');
  // Typed while the first message is still on its way.
  await type(input(), 'Not two');

  await select(2);
  answer.reject(new Error('Offline'));
  await pass();
  // The failure belongs to visit 1, so its text must not turn up in the field of visit 2.
  expect(input().value).toBe('');

  await select(1);
  // The failed message goes back in front of what was typed after it, joined by a space.
  await until(() => expect(input().value).toBe('Take one tablet. Not two'));
  await shown.show(null);
  await shown.show(<ChatPanel />);
  await until(() => expect(input().value).toBe('Take one tablet. Not two'));
});

it.each([
  ['until its visit is over', false],
  ['after its visit, too, where that kind keeps its chat open', true],
])('holds the page back for a message that was not sent, %s', async (_, post_visit_messaging_enabled) => {
  // dispatchEvent returns false when a listener has called preventDefault on a cancelable event,
  // which is how a page asks not to be left.
  const isHeldBack = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  shown = await showWithService({});
  await shown.write({
    visit_types: [{ id: 4, post_visit_messaging_enabled }],
    visits: [{ id: 1, state: 'active', visit_type_id: 4 }],
  });
  await select(1);
  await shown.show(<ChatPanel />);
  expect(isHeldBack()).toBe(false);
  await type(input(), 'Thank you');
  expect(isHeldBack()).toBe(true);
  // Closing the panel sends nothing, so the text still counts as unsent.
  await shown.show(null);
  expect(isHeldBack()).toBe(true);
  // Only the state is written: the visit keeps its type from the first write, and that type
  // decides whether the text can still be sent.
  await shown.write({ visits: [{ id: 1, state: 'completed' }] });
  expect(isHeldBack()).toBe(post_visit_messaging_enabled);
});

// Visit 1 gets a chat that already holds one "Come in", and visit 2 has two of them. Neither may
// be taken for the new "Come in", whose sending fails while visit 2 is on screen, so the text has
// to come back.
it('never takes an unsent message for sent because an earlier one, or one to the next patient, says the same', async () => {
  const answer = createResolvable();
  const sendChatMessage = vi.fn(() => answer);
  // Message ids are made of chat and index, such as 2/0 and 2/1, so messages with equal texts
  // remain distinct.
  const chatOf = (id: number, texts: string[]) => ({
    chat_sessions: [{ id, chat_sessionable_id: id, chat_sessionable_type: 'visit', vault_id: 'v' }],
    chat_records: [{ id, chat_session_id: id, user_id: 7, document_id: 'd' }],
    chat_messages: texts.map((message, index) => ({
      chat_message_id: `${id}/${index}`,
      chat_record_id: id,
      user_id: 7,
      message,
      created_at: '2026-01-01T09:00:00Z',
    })),
  });
  shown = await showWithService({
    rarezeAPI: {
      getChatSession: () => Promise.reject(new Error('Offline')),
      createChatSession: async () => ({ chatSession: { id: 1 }, data: chatOf(1, ['Come in']) }),
      sendChatMessage,
    },
    vozezaAPI: { getDocument: async () => ({ document: { messages: [] } }) },
  });
  await shown.write({
    users: [{ id: 7, vault_access_token: 't' }],
    session: { masterUserID: 7 },
    visits: [1, 2].map((id) => ({ id, state: 'active', chat_session_id: id })),
    ...chatOf(2, ['Come in', 'Come in']),
  });
  await select(1);
  await shown.show(<ChatPanel />);
  await type(input(), 'Come in');
  await pressKey('Enter');
  await until(() => expect(sendChatMessage).toHaveBeenCalled());
  await select(2);
  // Rejected with visit 2 as the current one, where a search by text alone would find a match.
  answer.reject(new Error('Offline'));
  await pass();
  await select(1);
  await until(() => expect(input().value).toBe('Come in'));
  // A chat that can't be read takes the next message all the same.
  await type(input(), 'Hello?');
  await pressKey('Enter');
  await until(() => expect(sendChatMessage).toHaveBeenCalledTimes(2));
});

// In each case the server stores the message and the answer to the sender is lost. The message
// must then be recognised in what is read later: shown in the chat, gone from the field and sent
// once.
it.each<[string, { isBroken: boolean; isKnown?: boolean; isRepeated?: boolean; isClosed?: boolean }]>([
  ['the first message of a chat when only its answer was lost', { isBroken: false }],
  ['the first message of a chat when the line was broken for a while', { isBroken: true }],
  ['a message that was sent while the chat was being read', { isBroken: false, isKnown: true }],
  ['a message that is sent again minutes later', { isBroken: true, isRepeated: true }],
  ['a message whose chat is closed for a while', { isBroken: true, isClosed: true }],
])('finds %s', async (_, { isBroken, isKnown, isRepeated, isClosed }) => {
  const messages: object[] = [];
  const chat = {
    chat_sessions: [{ id: 1, chat_sessionable_id: 1, chat_sessionable_type: 'visit', vault_id: 'v' }],
    chat_records: [{ id: 4, chat_session_id: 1, user_id: 7, document_id: 'd' }],
  };
  // Stores first and throws afterwards, so to the sender it looks like a failure.
  const sendChatMessage = vi.fn(async ({ message }) => {
    const created_at = new Date().toISOString();
    messages.push({ chat_message_id: '4/1', chat_record_id: 4, user_id: 7, message, created_at });
    throw new Error('Timeout');
  });
  shown = await showWithService({
    rarezeAPI: {
      // The channel is quicker to tell of the new chat, which is still being read as the message goes out.
      async createChatSession() {
        // Puts the session id in the store before the call returns, so the panel begins reading
        // the chat while the message is still waiting to go out.
        await shown.store.multiDispatchUpdate({ data: { visits: [{ id: 1, chat_session_id: 1 }] } });
        return { chatSession: { id: 1 }, data: chat };
      },
      // Slow enough for the message to be sent before this reading ends.
      getChatSession: () => sleep(100).then(() => ({ data: chat })),
      sendChatMessage,
    },
    vozezaAPI: {
      async getDocument() {
        // The chat can be read until the message is stored; from then on a broken line also hides
        // the proof that it arrived.
        if (isBroken && messages.length > 0) throw new Error('Offline');
        return { document: { messages: [...messages] } };
      },
    },
  });
  await shown.write({
    users: [{ id: 7, vault_access_token: 't' }],
    session: { masterUserID: 7 },
    visits: [{ id: 1, state: 'active', ...(isKnown && { chat_session_id: 1 }) }],
    ...(isKnown && chat),
  });
  await select(1);
  await shown.show(<ChatPanel />);
  await type(input(), 'My chest hurts');
  await pressKey('Enter');
  if (isClosed) {
    await until(() => expect(sendChatMessage).toHaveBeenCalled());
    // The failure now comes with no panel to show it, so the test waits for the toast before it
    // goes on.
    await shown.show(null);
    await until(() => expect(shown.toasts).toHaveLength(1));
    await shown.write({ chat_messages: messages });
    await shown.show(<ChatPanel />);
  } else if (isBroken) {
    // With the line broken nobody can tell that the message arrived, so its text is handed back.
    await until(() => expect(input().value).toBe('My chest hurts'));
    expect(shown.toasts).toHaveLength(1);
    if (isRepeated) {
      // Moves the clock on by 300,000 ms, five minutes, and mends the line, so pressing Enter
      // again has to find the old message instead of sending a second one.
      vi.setSystemTime(Date.now() + 300_000);
      isBroken = false;
      await pressKey('Enter');
    } else await shown.write({ chat_messages: messages });
  }
  await until(() => expect(document.body.textContent).toContain('My chest hurts'));
  // Gives late answers time to arrive, so that a text put back or a message sent twice would be
  // noticed.
  await pass(100);
  expect(input().value).toBe('');
  expect(sendChatMessage).toHaveBeenCalledOnce();
});

it('counts nothing as read while the person is elsewhere, nor what comes once the chat is closed', async () => {
  const answer = createResolvable<undefined>();
  const updateChatLastReadAt = vi.fn(() => answer);
  // The record names no document, so reading this chat asks for none and it counts as loaded with
  // no messages.
  const chat = { chat_sessions: [{ id: 3, vault_id: 'v' }], chat_records: [{ id: 4, chat_session_id: 3 }] };
  shown = await showWithService({
    rarezeAPI: { getChatSession: async () => ({ data: chat }), updateChatLastReadAt },
    vozezaAPI: { getDocument: async () => ({ document: { messages: [] } }) },
  });
  await shown.write({
    users: [{ id: 7, vault_access_token: 't' }],
    session: { masterUserID: 7 },
    visits: [{ id: 1, state: 'active', chat_session_id: 3, chat_unread_message_count: 2 }],
  });
  await select(1);
  platformForTests.setAppState('background');
  await shown.show(<ChatPanel />);
  await pass();
  // The chat is loaded and on screen by now; the background state alone holds the call back.
  expect(updateChatLastReadAt).not.toHaveBeenCalled();
  await act(async () => platformForTests.setAppState('active'));
  await until(() => expect(updateChatLastReadAt).toHaveBeenCalledOnce());
  await shown.show(null);
  // A third message arrives after closing, while the server has yet to confirm that the first two
  // were read.
  await shown.write({ visits: [{ id: 1, chat_unread_message_count: 3 }] });
  answer.resolve(undefined);
  const { selectors, getState } = shown.store;
  // Three unread now less the two there were at the time of the call leaves 1; setting the count
  // to 0 would lose the late message.
  await until(() => expect(selectors.getVisit(getState(), 1)?.chat_unread_message_count).toBe(1));
});
