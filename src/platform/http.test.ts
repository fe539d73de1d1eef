/*
 * Runs the device's own client against a real server on this machine, which answers with the
 * method and content type it received, or never answers at /silent. Each test first sets a page
 * address on that server, and the reset afterwards takes this and any simulated network state away
 * again.
 */
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest';
import { http, platformForTests } from '.';

let server: Server;
let host: string;

beforeAll(async () => {
  server = createServer((request, response) => {
    if (request.url === '/silent') return;
    // The boundary differs with each request, so the content type is cut at the equals sign before
    // it.
    response.end(JSON.stringify([request.method, request.headers['content-type']?.split('=')[0]]));
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  host = `127.0.0.1:${(server.address() as AddressInfo).port}`;
});

afterAll(() => {
  // Requests to /silent are still open here, and close alone would wait for them.
  server.closeAllConnections();
  server.close();
});

afterEach(platformForTests.reset);

const start = () => platformForTests.use({ address: `http://${host}/` });

it('sends what servers understand, whatever way a route writes it', async () => {
  start();
  const body = new FormData();
  body.set('file', new Blob(['x']));
  const headers = { 'Content-Type': 'multipart/form-data' };
  const response = await http.fetch(`https://${host}/`, { method: 'patch', headers, body });
  expect(await response.json()).toEqual(['PATCH', 'multipart/form-data; boundary']);
});

it('tells waiting too long, giving up and being offline apart', async () => {
  start();
  const address = `https://${host}/silent`;
  await expect(http.fetch(address, { timeout: 20 })).rejects.toMatchObject({ name: 'TimeoutError' });
  const leaving = new AbortController();
  const request = http.fetch(address, { signal: leaving.signal });
  leaving.abort();
  await expect(request).rejects.toMatchObject({ name: 'AbortError' });
  platformForTests.goOffline();
  await expect(http.fetch(address)).rejects.toThrow('offline');
});

it('gives up a file on a line that died in silence, and gives a large one its time', async () => {
  start();
  // Only these two are faked, so the requests themselves go on in real time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const lost: string[] = [];
  for (const [name, megabytes] of Object.entries({ photo: 1, film: 50 })) {
    const body = new FormData();
    body.set('file', new Blob([new Uint8Array(megabytes * 1024 * 1024)]));
    http.fetch(`https://${host}/silent`, { method: 'POST', body }).catch(() => lost.push(name));
  }
  // By its size the photo gets 60,000 + 1,048,576 / 16 = 125,536 ms and the film about 56 minutes,
  // so three minutes end only the first.
  await vi.advanceTimersByTimeAsync(3 * 60_000);
  vi.useRealTimers();
  await vi.waitFor(() => expect(lost).toEqual(['photo']));
});
