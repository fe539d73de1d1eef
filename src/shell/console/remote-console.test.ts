import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Server, type Socket } from 'socket.io';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { platformForTests } from '@/platform';
import { generateShortSecret } from '@/utils';
import { RemoteConsole } from './remote-console';

const SECRET = generateShortSecret('device-1');
const senders: Record<string, string> = { 'dev 1': SECRET, stranger: 'WRONG' };

/** A developer's machine: greets the device, knows the senders' secrets, and notes what it is told. */
async function startHost() {
  const told: [string, unknown][] = [];
  let device: Socket | undefined;
  const http = createServer((request, response) => {
    const { pathname, searchParams } = new URL(request.url ?? '', 'http://host');
    if (pathname === '/error') told.push(['/error', searchParams.get('error')]);
    const secret = senders[searchParams.get('senderID') ?? ''];
    response.end(pathname === '/validate' && secret ? JSON.stringify({ secret }) : 'no');
  });
  const host = new Server(http);
  host.on('connection', (socket) => {
    device = socket;
    socket.onAny((event, data) => told.push([event, data]));
    socket.emit('connection');
  });
  await new Promise<void>((resolve) => http.listen(0, '127.0.0.1', resolve));
  return {
    port: (http.address() as AddressInfo).port,
    told,
    run: (senderID: string | undefined, command: string) => device?.emit('run', { senderID, command }),
    stop: () => host.close(),
  };
}

let host: Awaited<ReturnType<typeof startHost>>;
let remote: RemoteConsole;
const app = { name: 'core' };

beforeEach(async () => {
  platformForTests.use({ device: { uniqueID: 'device-1' } });
  Object.assign(globalThis, { app });
  host = await startHost();
  remote = new RemoteConsole();
});

afterEach(async () => {
  remote.disconnect();
  await host.stop();
  platformForTests.reset();
  Object.assign(globalThis, { app: undefined });
});

const written = () =>
  host.told.flatMap(([event, data]) =>
    event === 'console_write' ? [[(data as { type: string }).type, (data as { args: string }).args]] : [],
  );

test('sends the console in order, and runs what a known developer sends', async () => {
  await remote.connect('127.0.0.1', host.port);
  await vi.waitFor(() => expect(remote.connected).toBe(true));
  console.log('one', { two: 2 });
  console.debug('not this');
  console.warn('three');
  await vi.waitFor(() => expect(written()).toHaveLength(2));
  expect(host.told.slice(0, 2)).toEqual([
    ['subscribe', { secret: SECRET }],
    ['clear', undefined],
  ]);
  expect(written()).toEqual([
    ['log', '["one",{"two":2}]'],
    ['warn', '["three"]'],
  ]);
  host.run('dev 1', 'app.name + 1');
  host.run('dev 1', 'missing.thing');
  await vi.waitFor(() => expect(written()).toHaveLength(4));
  expect(written()[2]).toEqual(['log', '["core1"]']);
  expect(written()[3]?.[1]).toContain('missing is not defined');
});

test('runs nothing for someone who does not know the secret, and does not tell it', async () => {
  await remote.connect('127.0.0.1', host.port);
  await vi.waitFor(() => expect(remote.connected).toBe(true));
  host.run(undefined, 'app.broken = 1');
  host.run('stranger', 'app.broken = 2');
  host.run('unknown', 'app.broken = 3');
  const errors = () => host.told.filter(([event]) => event === '/error');
  await vi.waitFor(() => expect(errors()).toHaveLength(2));
  expect(JSON.stringify(errors())).not.toContain(SECRET);
  expect(app).not.toHaveProperty('broken');
});
