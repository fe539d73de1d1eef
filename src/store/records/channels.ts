import { getMasterUser } from '../core/people';
import { groupRecords } from '../group-records';
import { mapToArray } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';

/** A way by which an account is notified. */
export interface NotificationChannel
  extends Fields<{
    user_id: number;
    /** "sms", "voice" or "email". */
    kind: string;
    target: string;
    default: boolean;
    is_active: boolean;
  }> {
  id: number;
}

export const template = { channels: mapPayloadToID<NotificationChannel>() };

export const getAllChannels = createSelector('data.channels', (channels) => mapToArray(channels));

const channelsByUser = createSelector(getAllChannels, (channels) =>
  groupRecords(channels, ({ user_id }) => user_id),
);

export const getMasterUserChannels = (state: StoreState) => channelsByUser(state)(getMasterUser(state)?.id);

export const getDefaultChannels = createSelector(getMasterUserChannels, (channels) =>
  channels.filter((channel) => channel.default),
);

/** Those that the person added. */
export const getCustomChannels = createSelector(getMasterUserChannels, (channels) =>
  channels.filter((channel) => channel.default === false),
);

/** The one in use, where somebody has several telephones. */
export function getChannelOfKind(state: StoreState, kind: string) {
  const channels = getMasterUserChannels(state).filter((channel) => channel.kind === kind);
  return channels.find((channel) => channel.is_active) ?? channels[0];
}
