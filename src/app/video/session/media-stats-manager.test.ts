/*
 * Drives the manager with a real store, fake timers and uploads that stay open until a test
 * answers them, so that the cache, the storage and the batches can be looked at between two steps.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { storage } from '@/platform';
import { DataStore } from '@/store';
import { createResolvable, type Resolvable } from '@/utils';
import { createMediaStatsManager, type MediaStatsRecord } from './media-stats-manager';

const KEY = '_rarezeAppMediaStatsCache';

async function setUp({ signedIn = true } = {}) {
  const store = new DataStore();
  const session = { currentUserID: 2, visit: { visitID: 7 } };
  if (signedIn)
    await store.multiDispatchUpdate({ data: { users: [{ id: 2 }], visits: [{ id: 7 }], session } });
  // The clock is faked only after the store is filled, and then stands still unless a test moves
  // it, so timestamps can be compared exactly.
  vi.useFakeTimers();
  const uploads: { stats: MediaStatsRecord[]; answer: Resolvable }[] = [];
  const manager = createMediaStatsManager({
    getStore: () => store,
    getConfig: () => ({}),
    upload(stats) {
      uploads.push({ stats, answer: createResolvable() });
      return uploads.at(-1)!.answer;
    },
  });
  const log = (event: string) => manager.mediaStatsManagerLogCtrlEvent({ event });
  return { manager, uploads, log };
}

const eventsOf = (records: MediaStatsRecord[] = []) => records.flatMap(({ event }) => event ?? []);
const readStored = async () => eventsOf(await storage.getValue<MediaStatsRecord[]>(KEY));

beforeEach(() => storage.clear());
afterEach(() => void vi.useRealTimers());

it('stamps records, leaves out what must not be sent, and tells of a codec when it changes', async () => {
  const { manager, uploads } = await setUp();
  for (const codec of ['VP8', 'VP8', 'H264'])
    manager.mediaStatsManagerLogVideoStats({ codec, trackSid: 'T', trackSID: 'T' });
  manager.mediaStatsManagerLogCtrlEvent({ event: 'waiting', status: 'invited' }, { visitId: 9 });
  manager.stopMediaStatsManager();
  const { stats } = uploads[0]!;
  // The info record (type 0) comes before the record that caused it. The second VP8 brings none,
  // H264 does, and visit 9 gets one of its own because this knowledge is kept by visit and user.
  expect(stats.map(({ type, visitID, videoCodec }) => [type, visitID, videoCodec].join())).toEqual([
    '0,7,VP8',
    '3,7,',
    '3,7,',
    '0,7,H264',
    '3,7,',
    '0,9,',
    '1,9,',
  ]);
  expect(stats[1]).toMatchObject({ userID: 2, trackSID: 'T', timestamp: Date.now() });
  expect(JSON.stringify(stats)).not.toMatch(/"trackSid"|"status"/);
});

it('loses nothing that is stored, logged during the start, or on its way', async () => {
  await storage.setValue(KEY, [{ event: 'stored', timestamp: 1 }]);
  const { manager, uploads, log } = await setUp();
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  void manager.startMediaStatsManager();
  log('early');
  await vi.advanceTimersByTimeAsync(10);
  log('meanwhile');
  await vi.advanceTimersByTimeAsync(5000);
  log('late');
  // 'stored' to 'recovered-media-stats' are in the first open upload, 'meanwhile' is in the
  // second, and 'late' still waits in the cache.
  const all = ['stored', 'early', 'recovered-media-stats', 'meanwhile', 'late'];
  expect(await readStored()).toEqual(all);

  for (const { answer } of uploads) answer.reject(new Error('offline'));
  await vi.advanceTimersByTimeAsync(5000);
  // Both failed batches are back in order of time and go out as one, together with 'late'.
  expect(eventsOf(uploads[2]?.stats)).toEqual(all);
  uploads[2]?.answer.resolve();
  await vi.advanceTimersByTimeAsync(5000);
  expect([await readStored(), uploads.length]).toEqual([[], 3]);
});

it('cuts a cache that the service never takes, and says how much is lost', async () => {
  await storage.setValue(
    KEY,
    Array.from({ length: 5000 }, (_, event) => ({ event })),
  );
  const { manager, uploads } = await setUp();
  void manager.startMediaStatsManager();
  await vi.advanceTimersByTimeAsync(0);
  // The info record makes 5001, so 4001 are cut and 1000 stay; the two events below bring the
  // batch to 1002.
  expect(uploads[0]?.stats).toHaveLength(1002);
  expect(uploads[0]?.stats.slice(-2)).toMatchObject([
    { event: 'dropped-telemetry', count: 4001 },
    { event: 'recovered-media-stats' },
  ]);
});

it('keeps stored records until somebody is signed in', async () => {
  await storage.setValue(KEY, [{ event: 'stored' }]);
  const { manager, uploads, log } = await setUp({ signedIn: false });
  await manager.startMediaStatsManager();
  log('of nobody');
  await vi.advanceTimersByTimeAsync(20_000);
  // sendStats returns before it touches the cache, and an event without a user is not noted, so
  // only the stored record remains.
  expect([await readStored(), uploads]).toEqual([['stored'], []]);
});
