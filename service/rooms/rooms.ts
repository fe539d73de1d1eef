/*
 * Seats WebSocket clients in rooms and passes signals and track lists between them. accept
 * upgrades a connection, and the first message on it is read as a request to join; after that,
 * #receive handles 'tracks' and 'signal'. The methods share #members: whoever is in it is in a
 * room, #seat adds to it and #leave takes away. A removal with a reason goes through #refuse,
 * which tells the client why, closes its socket and lets the others know.
 */
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { type WebSocket, WebSocketServer } from 'ws';
import type { FromService, PeerSignal, RoomMember, TrackNotice } from '@/platform';
import { isPlainObject } from '@/utils';
import { code, secret } from '../core/codes';
import { parseRecord, text } from '../core/input';
import { endWhenSilent } from '../core/sockets';
import type { Fields } from '../core/tables';
import { type Grant, RoomTokens } from './tokens';

/**
 * Checked at the join alone: a token issued at 10:00 is refused from 14:00 on, but whoever is
 * seated by then stays.
 */
const TOKEN_LIFE_MS = 4 * 3_600_000;
const HEARTBEAT_MS = 5000;
const MOST_TRACKS = 8;

/** With the codes that the video service has for the same cases. */
const REFUSALS = {
  invalid: { code: 20_101, message: 'The access token is not valid for this room.' },
  expired: { code: 20_104, message: 'The access token has expired.' },
  closed: { code: 53_104, message: 'The room takes nobody at the moment.' },
  replaced: { code: 53_205, message: 'The same participant has joined again.' },
  removed: { code: 53_118, message: 'The participant was removed from the room.' },
};

interface Member extends RoomMember {
  grant: Grant;
  socket: WebSocket;
}

/** Introduces the browsers of a call to each other. Sound, pictures and messages never pass through here. */
export class Rooms {
  readonly #tokens = new RoomTokens();
  readonly #members = new Map<WebSocket, Member>();
  readonly #server = new WebSocketServer({ noServer: true, maxPayload: 256 * 1024 });
  #closedUntil = 0;

  /** `admits` says whether the holder of a good token still belongs in the room. */
  constructor(private readonly admits: (grant: Grant) => boolean) {}

  issueToken(room: string, personID: number, accountID: number, now = Date.now()): string {
    const identity = `${personID}_${secret(6)}`;
    return this.#tokens.sign({ identity, room, accountID, expires: now + TOKEN_LIFE_MS });
  }

  accept(request: IncomingMessage, line: Duplex, head: Buffer): void {
    this.#server.handleUpgrade(request, line, head, (socket) => this.#open(socket));
  }

  /** Removes the members who may no longer be in the room. */
  review(): void {
    for (const { grant, socket } of this.#members.values())
      if (!this.admits(grant)) this.#refuse(socket, 'removed');
  }

  /** With all their devices. Their token still counts. */
  putOut(room: string, personID: number): void {
    for (const { grant, socket } of this.#membersOf(personID))
      if (grant.room === room) this.#refuse(socket, 'removed');
  }

  /** Refuses everyone who wants to join, for so many milliseconds. */
  refuseJoins(milliseconds: number): void {
    // Members already seated stay. A later call replaces the time, so 0 opens the rooms again at
    // once.
    this.#closedUntil = Date.now() + milliseconds;
  }

  /** Breaks off the sockets of one person, or of everybody, as a lost network does. */
  drop(personID?: number): void {
    // The server's clients include sockets that haven't joined. The others in a room learn of the
    // loss through the 'close' event, which runs #leave.
    const sockets = personID ? this.#membersOf(personID).map(({ socket }) => socket) : this.#server.clients;
    for (const socket of sockets) socket.terminate();
  }

  forceQuality(personID: number, level: number | null): void {
    for (const { sid, grant } of this.#membersOf(personID))
      this.#tell(grant.room, { type: 'quality', sid, level });
  }

  /**
   * The underscore belongs to the match: without it, person 1 would also find the identities of
   * person 12.
   */
  #membersOf(personID: number): Member[] {
    return [...this.#members.values()].filter(({ identity }) => identity.startsWith(`${personID}_`));
  }

  #membersIn(room: string): Member[] {
    return [...this.#members.values()].filter(({ grant }) => grant.room === room);
  }

  #open(socket: WebSocket): void {
    endWhenSilent(socket, HEARTBEAT_MS, () => send(socket, { type: 'alive' }));
    // Without a listener, an 'error' event would be thrown and could end the whole process.
    socket.on('error', () => socket.terminate());
    socket.on('message', (raw) => this.#receive(socket, parseRecord(String(raw))));
    socket.on('close', () => this.#leave(socket));
  }

  #receive(socket: WebSocket, message: Fields): void {
    // A refused socket can still deliver messages while it closes. It is no longer in #members, so
    // without this line they would count as a new join.
    if (socket.readyState !== socket.OPEN) return;
    const member = this.#members.get(socket);
    if (!member) this.#join(socket, message);
    else if (message['type'] === 'tracks') {
      member.tracks = readTracks(message['tracks']);
      this.#tell(member.grant.room, { type: 'tracks', sid: member.sid, tracks: member.tracks }, socket);
    } else if (message['type'] === 'signal' && isPlainObject(message['signal'])) {
      // Looked up in the sender's own room, so a sid from another room finds nobody and the signal
      // is dropped without an answer.
      const other = this.#membersIn(member.grant.room).find(({ sid }) => sid === message['to']);
      if (other)
        send(other.socket, { type: 'signal', from: member.sid, signal: message['signal'] as PeerSignal });
    }
  }

  #join(socket: WebSocket, message: Fields): void {
    // The order decides the answer: signature and room come first, so an expired token for the
    // wrong room is 'invalid', not 'expired'.
    const grant = this.#tokens.read(text(message['token']));
    if (!grant || grant.room !== message['room']) this.#refuse(socket, 'invalid');
    else if (grant.expires <= Date.now()) this.#refuse(socket, 'expired');
    else if (!this.admits(grant)) this.#refuse(socket, 'removed');
    else if (Date.now() < this.#closedUntil) this.#refuse(socket, 'closed');
    else this.#seat(socket, grant, readTracks(message['tracks']));
  }

  #seat(socket: WebSocket, grant: Grant, tracks: TrackNotice[]): void {
    const { identity, room } = grant;
    // The old socket goes before the list of members is made, so the newcomer doesn't meet its
    // former self there.
    const earlier = this.#membersIn(room).find((member) => member.identity === identity);
    if (earlier) this.#refuse(earlier.socket, 'replaced');
    const member = { sid: `PA${code(16)}`, identity, tracks, grant, socket };
    send(socket, { type: 'joined', sid: member.sid, identity, members: this.#membersIn(room).map(describe) });
    this.#tell(room, { type: 'arrived', member: describe(member) });
    // Added last, so that the newcomer is neither in its own list nor told of its own arrival.
    this.#members.set(socket, member);
  }

  #refuse(socket: WebSocket, reason: keyof typeof REFUSALS): void {
    send(socket, { type: 'refused', ...REFUSALS[reason] });
    socket.close();
    // Doesn't wait for 'close', so the others hear at once. When that event comes, #leave finds no
    // entry, and 'left' isn't sent twice.
    this.#leave(socket);
  }

  #leave(socket: WebSocket): void {
    const member = this.#members.get(socket);
    this.#members.delete(socket);
    if (member) this.#tell(member.grant.room, { type: 'left', sid: member.sid });
  }

  #tell(room: string, message: FromService, except?: WebSocket): void {
    for (const { socket } of this.#membersIn(room)) if (socket !== except) send(socket, message);
  }
}

const send = (socket: WebSocket, message: FromService) => socket.send(JSON.stringify(message));

/**
 * Keeps the socket and the grant, with its accountID, out of what other members are sent.
 */
const describe = ({ sid, identity, tracks }: Member): RoomMember => ({ sid, identity, tracks });

/**
 * Bad entries are dropped before the cut: of ten with three bad, seven stay; of twelve good ones,
 * the first eight. Anything but an array gives no tracks.
 */
function readTracks(list: unknown): TrackNotice[] {
  return (Array.isArray(list) ? list : [])
    .filter(isPlainObject)
    .flatMap(({ id, kind, name, enabled }): TrackNotice[] =>
      typeof id === 'number' && (kind === 'audio' || kind === 'video' || kind === 'data')
        ? [{ id, kind, name: text(name), enabled: enabled === true }]
        : [],
    )
    .slice(0, MOST_TRACKS);
}
