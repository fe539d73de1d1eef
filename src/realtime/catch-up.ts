// What the channels would have told while the connection was away. Events aren't repeated, so the service is asked.
import { wasRefused } from '@/api';
import {
  isPatientUser,
  isVisitActiveOrPending,
  isVisitImpending,
  isVisitPendingSubmission,
  isVisitScheduled,
  isVisitSubmitted,
  type User,
  type Visit,
} from '@/store';
import { noe } from '@/utils';
import type { ChannelApplication } from './application';
import type { PracticeChannel } from './practice-channel';

/** By these a visit is recognised as changed. */
const FIELDS = [
  'id',
  'obfuscated_id',
  'state',
  'patient_id',
  'preferred_physician_id',
  'prefers_first_available',
  'current_segment_id',
  'patient_status',
  'needs_patient_confirmation',
  'chat_session_id',
  'chat_unread_message_count',
] as const;
const TIMES = ['scheduled_at', 'check_in_at'] as const;

/** The practices' channels come back one after the other: one look at the service serves them all. */
const DELAY_MS = 250;
/** After a look that failed. Each next time it takes twice as long, up to the longest. */
const RETRY_MS = 10_000;
const LONGEST_RETRY_MS = 60_000;

/** How many of the latest waiting visits are read after the first connection. A list that sees a new one loads the others. */
const FIRST_LOOK = 5;
/** Up to this number visits are read one by one, and more of them in pages of the list. */
const FEW = 5;
const PAGE = 50;
/** How many waiting visits are read after a break with their patients' presence. */
const MOST_WAITING = 50;

interface Memory {
  timer?: ReturnType<typeof setTimeout>;
  /** Whether the service was asked before. */
  hasLooked?: boolean;
  /** The visits that the service listed last. */
  listed?: Set<number>;
  isReading?: boolean;
}

const makeMemory = (): Memory => ({});

/** True while events that were missed may still be unknown here. */
export const isCatchingUp = ({ store }: ChannelApplication) =>
  Boolean(store.signIn.own(makeMemory).isReading);

export function scheduleCatchUp(channel: PracticeChannel, delay = DELAY_MS): void {
  const { signIn } = channel.getStore();
  const memory = signIn.own(makeMemory);
  clearTimeout(memory.timer);
  memory.isReading = true;
  memory.timer = setTimeout(async () => {
    const { timer } = memory;
    if (signIn.hasEnded || !channel.getAccountID()) return;
    try {
      await catchUp(channel, memory);
      if (memory.timer === timer) memory.isReading = false;
    } catch (error) {
      console.warn('Pusher: Could not catch up: ', error);
      // Another break has begun its own look.
      if (memory.timer !== timer || signIn.hasEnded) return;
      scheduleCatchUp(channel, Math.min(LONGEST_RETRY_MS, Math.max(RETRY_MS, delay * 2)));
    }
  }, delay);
}

async function catchUp(channel: PracticeChannel, memory: Memory): Promise<void> {
  const { signIn } = channel.getStore();
  const isFirst = !memory.hasLooked;
  memory.hasLooked = true;
  const before = new Map(getVisits(channel).map((visit) => [visit.id, visit]));
  // One part that can't be read doesn't keep the others away.
  const parts = [readVisits(channel, memory, isFirst), readOpenVisit(channel)];
  if (!isFirst) parts.push(readPeople(channel));
  const failure = (await Promise.allSettled(parts)).find(
    // A refusal is final: the service would refuse again.
    (result) => result.status === 'rejected' && !wasRefused(result.reason),
  );
  if (signIn.hasEnded) return;

  for (const visit of getVisits(channel)) {
    const known = before.get(visit.id);
    const unread = visit.chat_unread_message_count ?? 0;
    if (known && unread > (known.chat_unread_message_count ?? 0)) channel.playMissedMessageSound(visit);
  }
  if (failure) throw (failure as PromiseRejectedResult).reason;
}

const isWaiting = (visit: Visit) =>
  [isVisitSubmitted, isVisitImpending, isVisitActiveOrPending].some((test) => test(visit));

/** Those that are still to end, with the request that a patient hasn't sent. */
const getVisits = (channel: PracticeChannel) =>
  channel
    .getStore(({ state, selectors }) => selectors.getVisits(state))
    .filter((visit) => isWaiting(visit) || isVisitScheduled(visit) || isVisitPendingSubmission(visit));

const concerns = (channel: PracticeChannel, visit: Visit) =>
  !channel._shouldIgnoreVisitStateChange({
    visit_id: visit.id,
    patient_id: visit.patient_id,
    provider_id: visit.prefers_first_available ? null : visit.preferred_physician_id,
  });

/** The visits of the person or the practice: those that have come, changed or ended. */
async function readVisits(channel: PracticeChannel, memory: Memory, isFirst: boolean): Promise<void> {
  const { rarezeAPI } = channel._app;
  if (!isFirst) {
    const filters = { all_segments: true, status: 'waiting' };
    const waiting = await rarezeAPI('getVisits', { filters, limit: MOST_WAITING });
    if (!waiting) return;
    const visits = waiting.data.visits?.filter((visit) => concerns(channel, visit));
    await channel.enterVisits({ ...waiting.data, visits });
  }
  const filters = { all_segments: true, status: 'upcoming' };
  const answer = await rarezeAPI('getVisits', {
    filters,
    fields: [...FIELDS, ...TIMES, 'attachments', 'submitted_at'],
  });
  if (!answer) return;
  const listed = new Map(answer.data.visits?.map((visit) => [visit.id, visit]));
  const isWhole = listed.size >= (answer.meta.total_in_set ?? 0);
  const hasChanged = (visit: Visit) => {
    const present = listed.get(visit.id);
    return present ? describe(present, present) !== describe(visit, present) : isWhole;
  };
  const stored = getVisits(channel);
  const news = memory.listed
    ? [...listed.values()].filter(({ id }) => !memory.listed!.has(id))
    : findLatest(channel, [...listed.values()], stored);
  const wanted = new Set(
    [...stored.filter(hasChanged), ...news.filter((visit) => concerns(channel, visit))].map(({ id }) => id),
  );
  if (wanted.size > FEW) {
    const places = [...listed.keys()].flatMap((id, index) => (wanted.has(id) ? index : []));
    for (const page of new Set(places.map((place) => Math.floor(place / PAGE)))) {
      const { data } = (await rarezeAPI('getVisits', { filters, offset: page * PAGE, limit: PAGE })) ?? {};
      const visits = data?.visits?.filter(({ id }) => wanted.has(id)) ?? [];
      await channel.enterVisits({ ...data, visits });
      for (const { id } of visits) wanted.delete(id);
    }
  }
  const missed: number[] = [];
  for (const id of wanted) if (!(await channel.readVisit({ visit_id: id }))) missed.push(id);
  for (const id of missed) listed.delete(id);
  memory.listed = new Set(listed.keys());
  if (missed.length > 0) throw new Error('Not every visit could be read');
}

/** The visit as far as the list tells of it: the service may leave members out. */
const describe = (visit: Visit, listed: Visit) =>
  JSON.stringify([
    FIELDS.map((name) => name in listed && (visit[name] || null)),
    TIMES.map((name) => name in listed && Date.parse(visit[name] ?? '')),
    'attachments' in listed && visit.attachments?.map(({ blob_id }) => blob_id),
  ]);

/** The visits that came after the first lists were read and before the first connection. */
function findLatest(channel: PracticeChannel, listed: readonly Visit[], stored: readonly Visit[]): Visit[] {
  const ids = new Set(stored.map(({ id }) => id));
  const unknown = listed.filter(({ id }) => !ids.has(id));
  // A patient's home shows whatever is stored, and asks for no others.
  if (channel.getStore(({ state, selectors }) => isPatientUser(selectors.getMasterUser(state))))
    return unknown;
  return unknown
    .filter(isWaiting)
    .sort((a, b) => (b.submitted_at ?? '').localeCompare(a.submitted_at ?? ''))
    .slice(0, FIRST_LOOK);
}

/** The visit that is held, with its files, its people and what was written. */
async function readOpenVisit(channel: PracticeChannel): Promise<void> {
  const find = () => channel.getStore(({ state, selectors }) => selectors.getCurrentVisit(state));
  const held = find();
  if (!held) return;
  if (!(await channel.readVisit({ visit_id: held.id }))) throw new Error('The open visit could not be read');
  const visit = find();
  if (visit?.id !== held.id) return;
  const { rarezeAPI } = channel._app;
  // Guests knock only during the call; people write before and after it, too.
  const attendees =
    isVisitActiveOrPending(visit) && (await rarezeAPI('getVisitAttendees', { visitID: visit.id }));
  if (attendees) await channel.update(attendees.data);
  if (visit.chat_session_id) await readChat(channel, visit.chat_session_id);
}

/** Reads a chat with all its messages. */
export async function readChat(channel: PracticeChannel, chatSessionID: number): Promise<void> {
  const chat = await channel._app.rarezeAPI('getChatSession', { chatSessionID });
  if (!chat) return;
  await channel.update(chat.data);
  const records = chat.data.chat_records ?? [];
  await Promise.all(
    records.map(({ document_id }) => channel.loadChatMessages(chat.chatSession?.vault_id, document_id)),
  );
}

/** The person's own record, and those of the practice's providers: their pictures, and whether they take calls. */
async function readPeople(channel: PracticeChannel): Promise<void> {
  const { rarezeAPI } = channel._app;
  const { practiceID, providers } = channel.getStore(({ state, selectors }) => ({
    practiceID: selectors.getCurrentPracticeID(state),
    providers: selectors.getProviders(state).filter((provider): provider is User => !noe(provider)),
  }));
  const own = await rarezeAPI('getUser', {});
  if (own) await channel.update({ users: own.data.users });
  if (providers.length === 0) return;
  const providerIDs = providers.map(({ id }) => id);
  const answer = await rarezeAPI('getProvidersBulk', { providerIDs, practiceID });
  if (!answer) return;
  await channel.update({ users: answer.data.users });
  for (const { id, is_available: wasAvailable } of providers) {
    const provider = channel.getStore(({ state, selectors }) => selectors.getUser(state, id));
    if (provider && wasAvailable && provider.is_available === false) channel.askForAnotherProvider(provider);
  }
}
