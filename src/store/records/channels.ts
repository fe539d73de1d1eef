/*
 * Keeps the notification channels of all users in one table and narrows them down step by step:
 * grouped by user, then those of the master user, then by default, custom or kind.
 */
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

/**
 * Starts from the master user, so the channels stay the same while the account acts for a
 * dependant.
 */
export const getMasterUserChannels = (state: StoreState) => channelsByUser(state)(getMasterUser(state)?.id);

/**
 * A channel whose flag is null or missing is neither default nor custom, since getCustomChannels
 * asks for exactly false.
 */
export const getDefaultChannels = createSelector(getMasterUserChannels, (channels) =>
  channels.filter((channel) => channel.default),
);

/** Those that the person added. */
export const getCustomChannels = createSelector(getMasterUserChannels, (channels) =>
  channels.filter((channel) => channel.default === false),
);

/**
 * The first match, whether active or not; undefined when there is none.
 */
export const getChannelOfKind = (state: StoreState, kind: string) =>
  getMasterUserChannels(state).find((channel) => channel.kind === kind);
