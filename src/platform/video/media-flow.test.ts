import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { StatsReport } from './library';
import { MediaFlow } from './media-flow';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('tells within three seconds that nothing arrives from people who send, and when it does again', async () => {
  let bytesReceived = 0;
  let sends = true;
  const told: boolean[] = [];
  const report = () =>
    [{ remoteAudioTrackStats: [{ bytesReceived }], remoteVideoTrackStats: [] }] as unknown as StatsReport[];
  const getStats = vi.fn(async () => report());
  const flow = new MediaFlow({ getStats, expectsMedia: () => sends }, (is) => told.push(is));
  const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
  flow.start();
  // Sound takes its time to begin.
  await pass(10);
  expect(told).toEqual([]);
  bytesReceived = 100;
  await pass(1);
  expect(told).toEqual([]);
  await pass(2);
  expect(told).toEqual([true]);
  bytesReceived = 200;
  await pass(1);
  expect(told).toEqual([true, false]);
  // Who has muted everything isn't missed.
  sends = false;
  await pass(10);
  sends = true;
  await pass(1);
  expect(told).toEqual([true, false]);
  await pass(2);
  expect(told).toEqual([true, false, true]);
  // Nor is who has left.
  sends = false;
  flow.judge();
  expect(told).toEqual([true, false, true, false]);

  // A reading is shared: the flow takes none of its own while others read.
  getStats.mockClear();
  for (let reading = 0; reading < 10; reading += 1) {
    await flow.read();
    await pass(0.2);
  }
  expect(getStats).toHaveBeenCalledTimes(10);
  flow.stop();
});
