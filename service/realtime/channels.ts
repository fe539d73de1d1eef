/*
 * Keeps the open WebSocket connections with the channels each has subscribed, and passes events
 * between them. An upgrade request comes in through accept, gets a connection with an id, and from
 * then on its messages run through one dispatcher that subscribes, leaves, answers pings or
 * forwards client events. Proofs are signed and checked with one key held by the instance. Who is
 * present is not stored separately but worked out from the connections, so the order of changing a
 * connection and asking for members matters throughout.
 */
import { createHmac } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { type WebSocket, WebSocketServer } from 'ws';
import { isPlainObject } from '@/utils';
import { secret } from '../core/codes';
import { parseRecord, text } from '../core/input';
import { endWhenSilent } from '../core/sockets';
import type { Fields } from '../core/tables';

interface Connection {
  id: string;
  socket: WebSocket;
  /** The subscribed channels; presence channels with their member. */
  channels: Map<string, Member | undefined>;
}

/**
 * The id is text here because it travels as JSON; members and the presence listener turn it back
 * into a number.
 */
interface Member {
  user_id: string;
  user_info?: unknown;
}

const HEARTBEAT_MS = 20_000;

/** Channels that need a proof from the authorization route. */
const RESTRICTED = /^(private|presence)-/;

type PresenceListener = (channel: string, userID: number, isPresent: boolean) => void;

/** The publish and subscribe service, in the Pusher protocol. */
export class Channels {
  readonly #secret = secret();
  readonly #connections = new Map<string, Connection>();
  readonly #server = new WebSocketServer({ noServer: true, maxPayload: 256 * 1024 });
  /**
   * Only counts up, so the id of a closed connection isn't given out again by this instance.
   */
  #lastID = 0;
  #closedUntil = 0;

  /** Called when a person joins a presence channel or leaves it. */
  onPresence: PresenceListener = () => {};

  accept(request: IncomingMessage, line: Duplex, head: Buffer): void {
    // While a cut lasts, the line is dropped before any handshake, so the client sees a failed
    // connection and not a refusal.
    if (Date.now() < this.#closedUntil) line.destroy();
    else this.#server.handleUpgrade(request, line, head, (socket) => this.#open(socket));
  }

  publish(channel: string, event: string, data: Fields, except?: string): void {
    // The data is encoded twice because the protocol carries it as a string: { a: 1 } travels as
    // "{\"a\":1}" within the outer message.
    const message = JSON.stringify({ event, channel, data: JSON.stringify(data) });
    for (const { id, socket, channels } of this.#connections.values()) {
      // The exception is a connection id, not a person: a sender's other devices still get the
      // event.
      if (id !== except && channels.has(channel)) socket.send(message);
    }
  }

  /** The proof that a client may subscribe a private or presence channel. */
  authorize(socketID: string, channel: string, member?: Member): Fields {
    // Serialized once, and the same text is both signed and handed out: the client sends it back,
    // and a different spacing or order of members would no longer match the signature.
    const data = member && JSON.stringify(member);
    return {
      auth: `local:${this.#sign(socketID, channel, data)}`,
      ...(data && { channel_data: data }),
    };
  }

  /** Drops every connection, as a lost network does, and takes no new ones for so many milliseconds. */
  cut(milliseconds = 0): void {
    // Set before the connections end, so that clients which reconnect at once are already turned
    // away. With 0 the time is over immediately and they may return.
    this.#closedUntil = Date.now() + milliseconds;
    for (const { socket } of this.#connections.values()) socket.terminate();
  }

  members(channel: string): number[] {
    const members = [...this.#connections.values()].flatMap(({ channels }) => channels.get(channel) ?? []);
    // A person connected with two devices appears twice in the list above and is counted once
    // here.
    return [...new Set(members.map(({ user_id }) => Number(user_id)))];
  }

  #sign(socketID: string, channel: string, data: string | undefined): string {
    // A private channel has no member data, so its text has two parts, such as
    // 41.3:private-visit-ab12; a presence channel adds the member's JSON as a third.
    const text = [socketID, channel, data].filter((part) => part !== undefined).join(':');
    return createHmac('sha256', this.#secret).update(text).digest('hex');
  }

  #open(socket: WebSocket): void {
    this.#lastID += 1;
    const connection: Connection = { id: `${process.pid}.${this.#lastID}`, socket, channels: new Map() };
    this.#connections.set(connection.id, connection);
    endWhenSilent(socket, HEARTBEAT_MS);
    socket.on('error', () => socket.terminate());
    socket.on('close', () => {
      // Removed first, so the farewells below are not sent to the closed socket. The channel names
      // are copied because leaving deletes them from the map being walked.
      this.#connections.delete(connection.id);
      for (const channel of [...connection.channels.keys()]) this.#leave(connection, channel);
    });
    socket.on('message', (raw) => this.#receive(connection, String(raw)));
    const data = JSON.stringify({ socket_id: connection.id, activity_timeout: 120 });
    this.#send(connection, { event: 'pusher:connection_established', data });
  }

  #send({ socket }: Connection, message: Fields): void {
    socket.send(JSON.stringify(message));
  }

  #refuse(connection: Connection, code: number | null, message: string): void {
    this.#send(connection, { event: 'pusher:error', data: { code, message } });
  }

  #receive(connection: Connection, raw: string): void {
    const message = parseRecord(raw);
    const event = text(message['event']);
    const data = isPlainObject(message['data']) ? message['data'] : {};
    // Subscriptions name their channel inside the data, client events beside it.
    const channel = text(data['channel'] ?? message['channel']);
    if (event === 'pusher:ping') this.#send(connection, { event: 'pusher:pong', data: '{}' });
    else if (event === 'pusher:subscribe') this.#subscribe(connection, channel, data);
    else if (event === 'pusher:unsubscribe') this.#leave(connection, channel);
    else if (!event.startsWith('client-')) this.#refuse(connection, null, 'The message was not understood.');
    else if (!RESTRICTED.test(channel) || !connection.channels.has(channel))
      this.#refuse(connection, 4301, 'Client events need a subscribed private or presence channel.');
    else this.publish(channel, event, data, connection.id);
  }

  #subscribe(connection: Connection, channel: string, { auth, channel_data }: Fields): void {
    const data = typeof channel_data === 'string' ? channel_data : undefined;
    // The proof is computed again from this connection's own id, so one issued for another
    // connection, channel or member doesn't match. Other channels need none.
    if (RESTRICTED.test(channel) && auth !== `local:${this.#sign(connection.id, channel, data)}`) {
      this.#refuse(connection, 4009, `Not allowed to subscribe ${channel}.`);
      return;
    }
    // Parsed only after the proof matched, so a presence channel's text is the one that authorize
    // wrote.
    const member: Member | undefined = channel.startsWith('presence-') && data ? JSON.parse(data) : undefined;
    // Must be asked before the channel is set below; afterwards the person would find themselves
    // and never count as new.
    const isNew = member && !this.members(channel).includes(Number(member.user_id));
    connection.channels.set(channel, member);
    // The reply comes after the channel is set, so the list of those present includes the
    // newcomer.
    this.#send(connection, {
      event: 'pusher_internal:subscription_succeeded',
      channel,
      data: JSON.stringify(member ? { presence: this.#presence(channel) } : {}),
    });
    if (!member || !isNew) return;
    this.publish(channel, 'pusher_internal:member_added', { ...member }, connection.id);
    this.onPresence(channel, Number(member.user_id), true);
  }

  #leave(connection: Connection, channel: string): void {
    const member = connection.channels.get(channel);
    // Deleted before the members are asked, so whoever is still found there comes from another
    // connection.
    connection.channels.delete(channel);
    // The same person may still be there on another device.
    if (!member || this.members(channel).includes(Number(member.user_id))) return;
    this.publish(channel, 'pusher_internal:member_removed', { user_id: member.user_id });
    this.onPresence(channel, Number(member.user_id), false);
  }

  #presence(channel: string) {
    const members = [...this.#connections.values()].flatMap(({ channels }) => channels.get(channel) ?? []);
    // Entries with the same id fall together and the later one stays: person 7 on two devices
    // gives a count of 1.
    const hash = Object.fromEntries(members.map(({ user_id, user_info }) => [user_id, user_info ?? null]));
    const ids = Object.keys(hash);
    return { count: ids.length, ids, hash };
  }
}
