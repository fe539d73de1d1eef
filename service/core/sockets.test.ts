/*
 * Connects two real clients to a server with a beat of 200 ms. One answers pings by itself; the
 * other has autoPong off, so the second beat, after about 400 ms, ends it.
 */
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { expect, it } from 'vitest';
import { WebSocket, WebSocketServer } from 'ws';
import { endWhenSilent } from './sockets';

it('ends the socket of a browser that has gone without a word, and no other', async () => {
  const server = new WebSocketServer({ port: 0 });
  server.on('connection', (socket) => endWhenSilent(socket, 200));
  const address = `ws://127.0.0.1:${(server.address() as AddressInfo).port}`;
  const [present, gone] = [new WebSocket(address), new WebSocket(address, { autoPong: false })];
  await once(gone, 'close');
  expect(present.readyState).toBe(WebSocket.OPEN);
  present.terminate();
  server.close();
});
