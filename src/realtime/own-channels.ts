import type { Channel, ChannelClient, Member, PresenceChannel } from '@/platform';

/** What a screen says and hears on a visit's channel, over the application's one connection. */

interface Held {
  channel: Channel;
  /** How many listeners keep it. */
  users: number;
}

/** Milliseconds until a channel that refused the device is joined again. */
const REFUSED_MS = 3000;

let connection: ChannelClient | undefined;
let held = new Map<string, Held>();

/** Takes the application's connection. Channels of an earlier connection are gone with it. */
export function start(client: ChannelClient | undefined): void {
  if (client === connection) return;
  connection = client;
  held = new Map();
}

/** Answers the function that ends the listening. */
export function listen(
  channelName: string,
  eventName: string,
  handler: (data: never) => unknown,
): () => void {
  return join(channelName, (channel) => {
    channel.bind(eventName, handler);
    return () => channel.unbind(eventName, handler);
  });
}

/** Sends a "client-" event to the others on a channel that this screen listens to. */
export function trigger(channelName: string, eventName: string, data: unknown): boolean {
  return held.get(channelName)?.channel.trigger(eventName, data) ?? false;
}

/** Tells who is on the channel, now and with every change. Answers the function that leaves it. */
export function presence(channelName: string, onMembers: (members: Member[]) => unknown): () => void {
  const events = ['pusher:subscription_succeeded', 'pusher:member_added', 'pusher:member_removed'];
  return join(channelName, (channel) => {
    const tell = () => {
      const members: Member[] = [];
      (channel as PresenceChannel).members.each((member) => members.push(member));
      onMembers(members);
    };
    for (const event of events) channel.bind(event, tell);
    if (channel.subscribed) tell();
    return () => {
      for (const event of events) channel.unbind(event, tell);
    };
  });
}

/** Joins the channel, and tries again when that is refused: the client would do so only after the next break. */
function hold(client: ChannelClient, name: string): Held {
  const entry = { channel: client.subscribe(name), users: 0 };
  held.set(name, entry);
  entry.channel.bind('pusher:subscription_error', () => {
    setTimeout(() => held.get(name) === entry && client.subscribe(name), REFUSED_MS);
  });
  return entry;
}

/** Several parts of a screen may share a channel: the last one to go leaves it. */
function join(name: string, begin: (channel: Channel) => () => unknown): () => void {
  const client = connection;
  if (!client) return () => undefined;
  const entry = held.get(name) ?? hold(client, name);
  entry.users += 1;
  const end = begin(entry.channel);
  let isOver = false;
  return () => {
    if (isOver) return;
    isOver = true;
    end();
    entry.users -= 1;
    if (entry.users > 0) return;
    if (held.get(name) === entry) held.delete(name);
    client.unsubscribe(name);
  };
}
