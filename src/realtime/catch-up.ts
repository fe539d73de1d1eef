import {
  isVisitActiveOrPending,
  isVisitImpending,
  isVisitScheduled,
  isVisitSubmitted,
  type Visit,
} from '../store';
import { getOrMake } from '../utils';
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

interface Memory {
  timer?: ReturnType<typeof setTimeout>;
  account?: number;
  /** The visits that the service listed last. */
  listed?: Set<number>;
}

const memories = new WeakMap<ChannelApplication, Memory>();

/** Nobody repeats what was told while the connection was down, so it is asked for. */
export function scheduleCatchUp(channel: PracticeChannel): void {
  const memory = getOrMake(memories, channel._app, (): Memory => ({}));
  clearTimeout(memory.timer);
  memory.timer = setTimeout(() => {
    catchUp(channel, memory).catch((error) => console.warn('Pusher: Could not catch up: ', error));
  }, DELAY_MS);
}

const isListed = (visit: Visit) =>
  [isVisitSubmitted, isVisitImpending, isVisitActiveOrPending, isVisitScheduled].some((test) => test(visit));

async function catchUp(channel: PracticeChannel, memory: Memory): Promise<void> {
  const account = channel.getAccountID();
  if (!account) return;
  const isOver = () => account !== channel.getAccountID();
  const getStored = () =>
    channel.getStore(({ state, selectors }) => selectors.getVisits(state)).filter(isListed);
  const before = new Map(getStored().map(({ id, vtime }) => [id, vtime]));

  const filters = { all_segments: true, status: 'upcoming' };
  const answer = await channel._app.rarezeAPI('getVisits', { filters, fields: FIELDS });
  if (!answer || isOver()) return;
  const listed = new Map(answer.data.visits?.map((visit) => [visit.id, visit]));
  const isWhole = listed.size >= (answer.meta.total_in_set ?? 0);
  const known = memory.account === account ? memory.listed : undefined;
  Object.assign(memory, { account, listed: new Set(listed.keys()) });

  const hasChanged = (visit: Visit) => {
    const present = listed.get(visit.id);
    return present ? FIELDS.some((name) => (present[name] ?? null) !== (visit[name] ?? null)) : isWhole;
  };
  for (const visit of getStored()) {
    // What an event has told since is newer.
    const isUntouched = before.has(visit.id) && before.get(visit.id) === visit.vtime;
    if (isUntouched && hasChanged(visit)) await channel.reloadVisit(visit);
    if (isOver()) return;
  }
  for (const { id: visit_id, ...visit } of known ? listed.values() : []) {
    if (known!.has(visit_id)) continue;
    const provider_id = visit.prefers_first_available ? null : visit.preferred_physician_id;
    const event = { visit_id, patient_id: visit.patient_id, provider_id, to_state: visit.state };
    await channel.visitStateOrSegmentChanged(event);
  }
  await catchUpWithCurrentVisit(channel);
}

/** Who knocked, and what was written, in the visit that is held. */
async function catchUpWithCurrentVisit(channel: PracticeChannel): Promise<void> {
  const visit = channel.getStore(({ state, selectors }) => selectors.getCurrentVisit(state));
  if (!visit || !isVisitActiveOrPending(visit)) return;
  const account = channel.getAccountID();
  const attendees = await channel._app.rarezeAPI('getVisitAttendees', { visitID: visit.id });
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
