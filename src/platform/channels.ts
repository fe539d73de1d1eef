import Pusher from 'pusher-js';
import { toWireAddress } from './page';

export interface ChannelClientOptions {
  key: string;
  cluster?: string;
  /** Host of the socket, with its port when it is not the usual one; without it the cluster's own. */
  host?: string;
  /** Absolute address that authorizes private and presence channels. */
  endpoint: string;
  /** What is sent with an authorization, asked for each time; members without a value are left out. */
  getHeaders?: () => Record<string, string | null | undefined>;
}

type Callback = (...args: never[]) => void;

export interface Channel {
  readonly name: string;
  readonly subscribed: boolean;
  bind(event: string, callback: Callback): unknown;
  unbind(event?: string, callback?: Callback): unknown;
  /** Sends a "client-" event to the other members of a private or presence channel. */
  trigger(event: string, data: unknown): boolean;
}

export interface Member {
  id: string;
  info?: unknown;
}

export interface PresenceChannel extends Channel {
  readonly members: {
    readonly count: number;
    readonly me: Member | null;
    each(callback: (member: Member) => void): void;
    get(id: string): Member | null;
  };
}

export interface ChannelClient {
  readonly connection: {
    /** "connected", "connecting", "unavailable" … */
    readonly state: string;
    bind(event: string, callback: Callback): unknown;
    unbind(event?: string, callback?: Callback): unknown;
  };
  channel(name: string): Channel | undefined;
  allChannels(): Channel[];
  subscribe(name: string): Channel;
  unsubscribe(name: string): void;
  disconnect(): void;
}

/** Between two tries to connect. Each next time it takes twice as long, up to the longest. */
const FIRST_WAIT_MS = 3000;
const LONGEST_WAIT_MS = 30_000;

/** Connects at once, encrypted, and again after each break. Names that begin "presence-" give a `PresenceChannel`. */
export function createChannelClient(options: ChannelClientOptions): ChannelClient {
  const { key, cluster, host, endpoint, getHeaders } = options;
  const socket = host ? new URL(toWireAddress(`wss://${host}/`)) : undefined;
  const encrypted = socket?.protocol !== 'ws:';
  const client = new Pusher(key, {
    cluster: cluster || 'mt1',
    forceTLS: encrypted,
    enabledTransports: ['ws', 'wss'],
    // A connection that died in silence is noticed within a minute.
    activityTimeout: 40_000,
    pongTimeout: 10_000,
    ...(socket && {
      wsHost: socket.hostname,
      wsPort: Number(socket.port) || 80,
      wssPort: Number(socket.port) || 443,
    }),
    channelAuthorization: {
      transport: 'ajax',
      endpoint: toWireAddress(endpoint),
      headersProvider: () =>
        Object.fromEntries(Object.entries(getHeaders?.() ?? {}).filter(([, value]) => value != null)),
    },
  }) as ChannelClient;
  keepTrying(client);
  return client;
}

/** The library tries a second time at once, and then only after 15 seconds: a short break would be a long silence. */
function keepTrying({ connection }: ChannelClient): void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tryIn = (milliseconds: number) => {
    timer = setTimeout(() => {
      // What the library does when the network is back: it drops a try that is stuck, and begins a new one.
      Pusher.Runtime.getNetwork().emit('online');
      tryIn(Math.min(milliseconds * 2, LONGEST_WAIT_MS));
    }, milliseconds);
  };
  connection.bind('state_change', ({ current }: { current: string }) => {
    const isTrying = current === 'connecting' || current === 'unavailable';
    if (isTrying && timer !== undefined) return;
    clearTimeout(timer);
    timer = undefined;
    if (isTrying) tryIn(FIRST_WAIT_MS);
  });
}

/** Where the client writes what it does; without a function it keeps quiet. */
export function setChannelLog(log: ((message: string) => void) | undefined): void {
  Pusher.log = log as (message: string) => void;
}
