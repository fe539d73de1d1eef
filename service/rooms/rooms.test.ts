/*
 * Runs Rooms behind a real HTTP server and talks to it over real WebSockets. Before each test a
 * new Rooms and server are set up; join then connects a client, sends its token and records what
 * it hears. The tests cover refused tokens, signals between members, joining twice and removal.
 * Messages arrive at their own time, so checks on later ones wait until they are heard.
 */
import { once } from 'node:events';
import { createServer } from 'node:http';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { WebSocket } from 'ws';
import type { FromService } from '@/platform';
import { serveSockets } from '../core/sockets';
import { listen } from '../listen';
import { Rooms } from './rooms';

let rooms: Rooms;
let listening: Awaited<ReturnType<typeof listen>>;
/**
 * The account that the admits callback turns away; setting it takes away a right in the middle of
 * a call.
 */
let putOut: number | undefined;

beforeEach(async () => {
  putOut = undefined;
  rooms = new Rooms(({ accountID }) => accountID !== putOut);
  const server = createServer();
  serveSockets(server, () => rooms);
  // Port 0 lets the system choose a free one, which join reads from listening.
  listening = await listen(server, 0);
});

afterEach(async () => {
  rooms.drop();
  await listening.close();
});

/**
 * Each call makes a new random identity, so two tokens of one user stand for two devices.
 */
const tokenOf = (userID: number, room = 'A') => rooms.issueToken(room, userID, userID);

/** Answers once the service has said whether it takes the token. */
async function join(token: unknown, room = 'A') {
  const socket = new WebSocket(`ws://127.0.0.1:${listening.port}/room`);
  const heard: FromService[] = [];
  socket.on('message', (raw) => heard.push(JSON.parse(String(raw))));
  await once(socket, 'open');
  const say = (message: object) => socket.send(JSON.stringify(message));
  say({ type: 'join', token, room, tracks: [] });
  // The listener above was added first, so heard is already filled when this wait ends.
  await once(socket, 'message');
  const [answer] = heard;
  const hears = (message: object) =>
    vi.waitFor(() => expect(heard).toContainEqual(expect.objectContaining(message)));
  return { socket, heard, say, hears, sid: answer?.type === 'joined' ? answer.sid : undefined };
}

/**
 * Keeps the signature of the old body, so the check against the new one must fail.
 */
function withAnotherIdentity(token: string) {
  const [body = '', signature] = token.split('.');
  const grant = { ...JSON.parse(Buffer.from(body, 'base64url').toString()), identity: '1_provider' };
  return `${Buffer.from(JSON.stringify(grant)).toString('base64url')}.${signature}`;
}

// Tokens are made inside functions because rooms isn't set until beforeEach has run. The last one
// was issued 24 hours ago for 4, so it ran out 20 hours ago; its signature is good, hence the
// other code.
it.each<[string, () => unknown, number]>([
  ['no token', () => undefined, 20_101],
  ['a token without its signature', () => tokenOf(2).split('.')[0], 20_101],
  ['a token whose identity was changed', () => withAnotherIdentity(tokenOf(2)), 20_101],
  ['a token that another service signed', () => new Rooms(() => true).issueToken('A', 2, 2), 20_101],
  ["a token for another visit's room", () => tokenOf(2, 'B'), 20_101],
  ['an expired token', () => rooms.issueToken('A', 2, 2, Date.now() - 24 * 3_600_000), 20_104],
])('refuses %s, and tells nobody of anybody', async (_name, makeToken, code) => {
  const inside = await join(tokenOf(1));
  const stranger = await join(makeToken());
  await vi.waitFor(() => expect(stranger.socket.readyState).toBe(WebSocket.CLOSED));
  expect(stranger.heard).toEqual([{ type: 'refused', code, message: expect.any(String) }]);
  // The member inside hears neither 'arrived' nor 'left' about a stranger who was refused.
  expect(inside.heard.map(({ type }) => type)).toEqual(['joined']);
});

it('passes signals on under the name of their real sender, and only within a room', async () => {
  const [provider, patient, elsewhere] = [
    await join(tokenOf(1)),
    await join(tokenOf(2)),
    await join(tokenOf(3, 'B'), 'B'),
  ];
  expect(patient.heard[0]).toMatchObject({ identity: /^2_\w+$/, members: [{ sid: provider.sid }] });
  expect(elsewhere.heard[0]).toMatchObject({ members: [] });

  elsewhere.say({ type: 'signal', to: provider.sid, signal: { candidate: 'foreign' } });
  // One socket's messages are handled in order, so once this echo is back, the foreign signal has
  // been dealt with too.
  elsewhere.say({ type: 'signal', to: elsewhere.sid, signal: { candidate: 'echo' } });
  await elsewhere.hears({ type: 'signal' });
  patient.socket.send('{garbled');
  patient.say({
    type: 'tracks',
    tracks: [null, { id: 1, kind: 'smell' }, { id: 2, kind: 'audio', name: 'a', enabled: true }],
  });
  patient.say({ type: 'signal', to: provider.sid, from: elsewhere.sid, signal: { candidate: 'own' } });
  await provider.hears({ type: 'signal' });
  expect(provider.heard.filter(({ type }) => type === 'signal' || type === 'tracks')).toEqual([
    { type: 'tracks', sid: patient.sid, tracks: [{ id: 2, kind: 'audio', name: 'a', enabled: true }] },
    { type: 'signal', from: patient.sid, signal: { candidate: 'own' } },
  ]);
});

it('replaces an identity that joins again, and keeps a second device of the same person', async () => {
  const token = tokenOf(2);
  // The second use of one token carries the same identity and takes the first one's place, while
  // the other device has an identity of its own.
  const [otherDevice, first, again] = [await join(tokenOf(2)), await join(token), await join(token)];
  await first.hears({ type: 'refused', code: 53_205 });
  await otherDevice.hears({ type: 'left', sid: first.sid });
  expect(again.heard[0]).toMatchObject({ members: [{ sid: otherDevice.sid }] });
});

it('puts out whoever has lost the right to the call, and does not take their token again', async () => {
  const token = tokenOf(3);
  const [provider, guest] = [await join(tokenOf(1)), await join(token)];
  putOut = 3;
  rooms.review();
  await guest.hears({ type: 'refused' });
  await provider.hears({ type: 'left', sid: guest.sid });
  // The signature still holds, but admits is asked again at the join.
  expect((await join(token)).heard).toMatchObject([{ type: 'refused', code: 53_118 }]);
});
