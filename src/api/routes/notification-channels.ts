import type { NotificationChannel } from '@/store';
import { answers, type ID, mainRoute, path } from '../engines';

type NewChannel = Pick<NotificationChannel, 'default' | 'is_active' | 'kind' | 'target'>;

export const createChannel = mainRoute({
  require: ['default', 'is_active', 'kind'],
  request: ({ default: isDefault, is_active, kind, target }: NewChannel) => ({
    method: 'POST',
    url: path`/notification_channels`,
    data: { default: isDefault, is_active, kind, target },
  }),
  mutator: answers<NotificationChannel>(),
});

export const updateChannel = mainRoute({
  require: ['data.id'],
  request: ({ data }: { data: NotificationChannel }) => ({
    method: 'PUT',
    url: path`/notification_channels/${data.id}`,
    data,
  }),
  mutator: answers<NotificationChannel>(),
});

export const deleteChannel = mainRoute({
  require: ['channelID'],
  request: ({ channelID }: { channelID: ID }) => ({
    method: 'DELETE',
    url: path`/notification_channels/${channelID}`,
  }),
});
