import { appState, type Channel, type ChannelClient, createChannelClient, setChannelLog } from '@/platform';
import type { ChannelConnector } from '@/store';
import type { ChannelApplication } from './application';
import { scheduleCatchUp } from './catch-up';
import type { ChannelBase } from './channel-base';
import { ChatChannel } from './chat-channel';
import { watchCheckIns } from './check-in';
import { GeneralChannel } from './general-channel';
import { PracticeChannel } from './practice-channel';
import { UserChannel } from './user-channel';

export interface ChannelServiceOptions {
  /** The application's key at the real-time service. */
  pusherKey: string;
  cluster?: string;
  /** The service's host, when it isn't that of the cluster. */
  host?: string;
  /** Absolute address that authorizes private and presence channels. */
  endpoint: string;
  getHeaders?: () => Record<string, string | null | undefined>;
}

interface ChannelAddress {
  channelName: string;
  channelType?: ChannelConnector['channelType'];
  pusher: ChannelClient | null | undefined;
}

const GENERAL = 'general';
const LIMIT_REACHED = 4004;

/** A locked phone holds back events, and may take a minute to notice that its connection has died. */
const LOCKED_MS = 30_000;

const WORKERS = { general: GeneralChannel, user: UserChannel, chat: ChatChannel, practice: PracticeChannel };

const workers = new WeakMap<Channel, ChannelBase>();

/** Connects, and keeps the general channel. `onConnected` is called after each break, too. */
export function initializePusherService(
  this: ChannelApplication,
  { pusherKey, ...options }: ChannelServiceOptions,
  onConnected?: (client: ChannelClient) => unknown,
): ChannelClient | undefined {
  // What follows the first words of a message is an event with its names, or a proof of access.
  setChannelLog((message) =>
    console.log(message.replace(/^Pusher : /, 'Pusher: ').replace(/ : [[{].*/s, '')),
  );
  const client = connect({ key: pusherKey, ...options });
  if (!client) return undefined;
  client.connection.bind('error', (event: { data?: { code?: number } } | undefined) => {
    if (event?.data?.code === LIMIT_REACHED) console.error('Pusher: Limit reached to subscription');
  });
  for (const stop of [followLocking(client), watchCheckIns(this)])
    client.connection.bind('disconnected', stop);
  client.connection.bind('connected', () => {
    console.log('Pusher: Pusher is now Connected');
    subscribeToChannel.call(this, { channelName: GENERAL, channelType: 'general', pusher: client });
    onConnected?.(client);
  });
  return client;
}

/** Asks for what was missed when the application comes back to the foreground. Answers the function that ends this. */
function followLocking(client: ChannelClient): () => void {
  let leftAt = Date.now();
  return appState.onChange((state) => {
    if (state === 'background') {
      leftAt = Date.now();
      return;
    }
    const held = client.allChannels().flatMap((channel) => workers.get(channel) ?? []);
    const practice = held.find((one) => one instanceof PracticeChannel);
    if (practice && Date.now() - leftAt >= LOCKED_MS) scheduleCatchUp(practice);
  });
}

/** Live updates are no condition for the rest: with unusable settings the application does without. */
function connect(options: Parameters<typeof createChannelClient>[0]): ChannelClient | undefined {
  try {
    return createChannelClient(options);
  } catch (error) {
    console.error('Pusher: No connection can be made: ', error);
    return undefined;
  }
}

/** Subscribes a channel that isn't held yet, and starts the worker of its kind. */
export function subscribeToChannel(
  this: ChannelApplication,
  { channelName, channelType, pusher }: ChannelAddress,
): Channel | undefined {
  const Worker = channelType && WORKERS[channelType];
  if (!pusher || !Worker || pusher.channel(channelName)) return undefined;
  try {
    console.log('Pusher: Subscribing to notification channel: ', channelName);
    const channel = pusher.subscribe(channelName);
    const worker = new Worker(channel, channelName, pusher, this);
    worker.start();
    workers.set(channel, worker);
    return channel;
  } catch (error) {
    const place = `${channelType}:${channelName}`;
    console.error(`Pusher: Error attempting to subscribe to notification channel [${place}]: `, error);
    // Without a worker it would be held and say nothing.
    pusher.unsubscribe(channelName);
    return undefined;
  }
}

export function unsubscribeFromChannel({ channelName, pusher }: ChannelAddress): void {
  const channel = pusher?.channel(channelName);
  if (!pusher || !channel) return;
  try {
    console.log('Pusher: Unsubscribing from notification channel: ', channelName);
    workers.get(channel)?.stop();
    workers.delete(channel);
    pusher.unsubscribe(channelName);
  } catch (error) {
    console.error(
      `Pusher: Error attempting to unsubscribe from notification channel [${channelName}]: `,
      error,
    );
  }
}

/** The names of the channels that have a worker here. */
export function getChannelSubscriptions({ pusher }: Pick<ChannelAddress, 'pusher'>): string[] {
  const channels = pusher?.allChannels() ?? [];
  return channels.filter((channel) => workers.has(channel)).map(({ name }) => name);
}
