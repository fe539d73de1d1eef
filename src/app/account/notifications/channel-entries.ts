import type { NotificationChannel } from '@/store';

export const CHANNEL_KINDS = {
  sms: { caption: 'sms_notification', icon: 'fal-fa-comment-lines', validate: 'required,phone' },
  voice: { caption: 'voice_notification', icon: 'fal-fa-phone', validate: 'required,phone' },
  email: { caption: 'email_notification', icon: 'fal-fa-envelope', validate: 'required,email' },
} as const;

export type ChannelKind = keyof typeof CHANNEL_KINDS;

/** A channel while it is edited. */
export interface ChannelEntry {
  /** Names its row and its fields, also before the service has given it an id. */
  key: string;
  kind: ChannelKind;
  target: string;
  is_active: boolean;
  /** As it was loaded or last saved. */
  saved?: NotificationChannel;
  /** The next save deletes it. */
  removed?: boolean;
}

const isKind = (kind: string | null | undefined): kind is ChannelKind =>
  Object.hasOwn(CHANNEL_KINDS, kind ?? '');

/** Leaves out channels of other kinds. */
export const toEntries = (channels: readonly NotificationChannel[]): ChannelEntry[] =>
  channels.flatMap((saved) => {
    const { id, kind, target, is_active } = saved;
    if (!isKind(kind)) return [];
    return [{ key: `channel${id}`, kind, target: target ?? '', is_active: Boolean(is_active), saved }];
  });

function isChanged({ kind, target, is_active, saved }: ChannelEntry): boolean {
  if (!saved) return false;
  const plain = (text: string) => (kind === 'email' ? text : text.replace(/\D/g, ''));
  return is_active !== Boolean(saved.is_active) || plain(target) !== plain(saved.target ?? '');
}

/** What a save has to do, step by step. */
export const planChanges = (entries: readonly ChannelEntry[]) =>
  [
    ['deleteChannels', entries.filter(({ removed, saved }) => removed && saved)],
    ['createChannels', entries.filter(({ removed, saved }) => !removed && !saved)],
    ['updateChannels', entries.filter((entry) => !entry.removed && isChanged(entry))],
  ] as const;
