import {
  isVisitActiveOrPending,
  isVisitImpending,
  isVisitScheduled,
  isVisitSubmitted,
  type Visit,
} from '@/store';
import { getOrMake } from '@/utils';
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
] as const;

/** The practices' channels come back one after the other: one look at the service serves them all. */
const DELAY_MS = 250;
/** After a look that failed. Each next time it takes twice as long. */
const RETRY_MS = 10_000;

/** So many who came last are read after the first connection; a list that sees one of them asks for the others. */
const FIRST_LOOK = 5;

interface Memory {
  timer?: ReturnType<typeof setTimeout>;
  account?: number;
  /** The visits that the service listed last. */
  listed?: Set<number>;
}

const memories = new WeakMap<ChannelApplication, Memory>();

/** Nobody repeats what was told while the connection was down, so it is asked for. */
export function scheduleCatchUp(channel: PracticeChannel, delay = DELAY_MS): void {
  const memory = getOrMake(memories, channel._app, (): Memory => ({}));
  clearTimeout(memory.timer);
  memory.timer = setTimeout(() => {
    catchUp(channel, memory).catch((error) => {
      console.warn('Pusher: Could not catch up: ', error);
      scheduleCatchUp(channel, Math.max(RETRY_MS, delay * 2));
    });
  }, delay);
}

const isWaiting = (visit: Visit) =>
  [isVisitSubmitted, isVisitImpending, isVisitActiveOrPending].some((test) => test(visit));
const isListed = (visit: Visit) => isWaiting(visit) || isVisitScheduled(visit);

async function catchUp(channel: PracticeChannel, memory: Memory): Promise<void> {
  const account = channel.getAccountID();
  if (!account) return;
  const isOver = () => account !== channel.getAccountID();
  const getStored = () =>
    channel.getStore(({ state, selectors }) => selectors.getVisits(state)).filter(isListed);
  const before = new Map(getStored().map(({ id, vtime }) => [id, vtime]));

  const filters = { all_segments: true, status: 'upcoming' };
  const fields = [...FIELDS, 'submitted_at', 'scheduled_at'];
  const answer = await channel._app.rarezeAPI('getVisits', { filters, fields });
  if (!answer || isOver()) return;
  const listed = new Map(answer.data.visits?.map((visit) => [visit.id, visit]));
  const isWhole = listed.size >= (answer.meta.total_in_set ?? 0);
  const hasChanged = (visit: Visit) => {
    const present = listed.get(visit.id);
    if (!present) return isWhole;
    const isMoved = !Object.is(Date.parse(present.scheduled_at ?? ''), Date.parse(visit.scheduled_at ?? ''));
    return isMoved || FIELDS.some((name) => (present[name] ?? null) !== (visit[name] ?? null));
  };

  let isComplete = true;
  for (const visit of getStored()) {
    // What an event has told since is newer.
    const isUntouched = before.has(visit.id) && before.get(visit.id) === visit.vtime;
    if (isUntouched && hasChanged(visit) && !(await channel.reloadVisit(visit))) isComplete = false;
    if (isOver()) return;
  }
  const known = memory.account === account ? memory.listed : undefined;
  const news = known
    ? [...listed.values()].filter(({ id }) => !known.has(id))
    : findLatest([...listed.values()], getStored());
  for (const { id: visit_id, ...visit } of news) {
    const provider_id = visit.prefers_first_available ? null : visit.preferred_physician_id;
    const event = { visit_id, patient_id: visit.patient_id, provider_id, to_state: visit.state };
    const reading = channel.visitStateOrSegmentChanged(event);
    if (reading && !(await reading)) {
      listed.delete(visit_id);
      isComplete = false;
    }
    if (isOver()) return;
  }
  Object.assign(memory, { account, listed: new Set(listed.keys()) });
  await catchUpWithCurrentVisit(channel);
  if (!isComplete) throw new Error('Not every visit could be read');
}

/** Those who came after the first lists were read and before the first connection. */
function findLatest(listed: readonly Visit[], stored: readonly Visit[]): Visit[] {
  const ids = new Set(stored.map(({ id }) => id));
  return listed
    .filter((visit) => isWaiting(visit) && !ids.has(visit.id))
    .sort((a, b) => (b.submitted_at ?? '').localeCompare(a.submitted_at ?? ''))
    .slice(0, FIRST_LOOK);
}

/** Who knocked, and what was written, in the visit that is held. */
async function catchUpWithCurrentVisit(channel: PracticeChannel): Promise<void> {
  const visit = channel.getStore(({ state, selectors }) => selectors.getCurrentVisit(state));
  if (!visit) return;
  const account = channel.getAccountID();
  // Guests knock only during the call; people write before and after it, too.
  const attendees =
    isVisitActiveOrPending(visit) &&
    (await channel._app.rarezeAPI('getVisitAttendees', { visitID: visit.id }));
  const chatSessionID = visit.chat_session_id;
  const chat = chatSessionID && (await channel._app.rarezeAPI('getChatSession', { chatSessionID }));
  if (account !== channel.getAccountID()) return;
  if (attendees) await channel.update(attendees.data);
  if (!chat) return;
  await channel.update(chat.data);
  for (const { document_id } of chat.data.chat_records ?? []) {
    await channel.loadChatMessages(chat.chatSession?.vault_id, document_id);
  }
}
