/*
 * Checks the bitrate on single samples, then runs one CallStatistics over four successive reports
 * to see what it tells once and what it repeats. The order of the reports matters, since the
 * expectations rest on state carried from one to the next.
 */
import { expect, it } from 'vitest';
import type { StatsReport } from '@/platform';
import { CallStatistics, generateMediaStats } from './call-statistics';
import type { VideoStream } from './video-types';

it.each([
  ['250 bytes in half a second', { bytesSent: 1250, timestamp: 1500 }, 4],
  ['another track in the same place', { bytesSent: 1250, timestamp: 1500, trackSid: 'other' }, undefined],
  ['fewer bytes than before', { bytesSent: 10, timestamp: 1500 }, undefined],
  ['no time between the samples', { bytesSent: 1250, timestamp: 1000 }, undefined],
])('the bitrate after %s', (_name, sample, bitrate) => {
  const [record] = generateMediaStats(
    [{ trackSid: 'T', ...sample }],
    [{ trackSid: 'T', bytesSent: 1000, timestamp: 1000 }],
  );
  // The first case is 250 bytes in 500 ms: 8 * 250 / 500 = 4 kilobits a second. In the others the
  // record has no bitrate at all.
  expect(Reflect.get(record!, 'bitrate')).toBe(bitrate);
});

it('tells of codecs, layers and first data once, and of the local tracks in every report', () => {
  const events: unknown[][] = [];
  const video: object[] = [];
  const statistics = new CallStatistics({
    // The number that starts a sid becomes the user: '1-own' belongs to user 1, the current user
    // below, so only '2-other' may be told of.
    videoSessionManagerGetStreamBySID: (sid) => ({ userID: Number.parseInt(sid, 10) }) as VideoStream,
    mediaStatsManagerLogCtrlEvent: (event) => void events.push(Object.values(event)),
    mediaStatsManagerLogVideoStats: (record) => void video.push(record),
    mediaStatsManagerLogAudioStats: () => undefined,
  });
  const report = (layers: number, bytesReceived: number): StatsReport => ({
    localVideoTrackStats: Array.from({ length: layers }, () => ({ trackSid: 'V', codec: 'VP8' })),
    localAudioTrackStats: [],
    remoteVideoTrackStats: [],
    remoteAudioTrackStats: ['1-own', '2-other'].map((trackSid) => ({ trackSid, bytesReceived })),
  });
  for (const entry of [report(3, 0), report(3, 10), report(0, 20), report(1, 30)])
    statistics.processStats([entry], 1);

  expect(events).toEqual([
    ['trackCodec', 'video', 'VP8'],
    ['videoTrackCountChange', 'V', 3],
    ['usingSimulcast'],
    ['receivedAudio', 2],
    ['videoTrackCountChange', 'V', 0],
    ['videoTrackCountChange', 'V', 1],
  ]);
  // The first two reports give three records each, so index 5 is the last layer of the second one.
  // The empty third report still gives a record of zeros and uses up sample number 3.
  expect(video.slice(5)).toMatchObject([
    { sampleID: 2, indexedTrackSid: '2-V', layerCount: 3 },
    { bytesSent: 0, frameRate: 0 },
    { sampleID: 4, trackSID: 'V', layerCount: 1 },
  ]);
});
