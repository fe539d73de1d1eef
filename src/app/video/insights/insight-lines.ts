/*
 * Turns track statistics and preflight reports into flat lists of labelled text lines, without
 * rendering anything. Both describing functions build their lines through one helper, and the
 * order of each list is the order on the screen. Some missing values leave a bare label, others
 * drop their line altogether.
 */
import type { TrackStats } from '@/platform';
import type { PreflightReport } from '../session/preflight-checks';

// The pane is for support staff and developers, so its texts are English and its values as they came.

export interface Line {
  text: string;
  testID?: string;
}

/**
 * Null and undefined leave the label alone, but 0 is kept: line('Packets Lost: ', 0) reads
 * "Packets Lost: 0".
 */
const line = (label: string, value?: string | number | null, testID?: string): Line => ({
  text: `${label}${value ?? ''}`,
  testID,
});

export function describeTrack(track: TrackStats): Line[] {
  // Gives a list of one line or none, so that spreading it leaves out a missing size. A width of
  // 640 and a height of 480 read "640 X 480".
  const size = (label: string, value: TrackStats['dimensions'], testID: string) =>
    value ? [line(label, `${value.width} X ${value.height}`, testID)] : [];
  // Leaves out null, undefined, NaN and negative numbers; 0 still gets its line.
  const measure = (label: string, value: number | null | undefined, testID: string) =>
    typeof value === 'number' && value >= 0 ? [line(label, value, testID)] : [];
  return [
    line('SID: ', track.trackSid, 'insightsTrackSID'),
    line('Track ID: ', track.trackId, 'insightsTrackID'),
    line('Codec: ', track.codec, 'insightsTrackCodec'),
    line('Packets Sent: ', track.packetsSent, 'insightsTrackPacketsSent'),
    line('Packets Lost: ', track.packetsLost, 'insightsTrackPacketsLost'),
    line('Round Trip: ', track.roundTripTime, 'insightsTrackRoundTrip'),
    line('Bytes Sent: ', track.bytesSent, 'insightsTrackBytesSent'),
    ...size('Dimensions: ', track.dimensions, 'insightsTrackDimensions'),
    ...size('Capture Dimensions: ', track.captureDimensions, 'insightsTrackCaptureDimensions'),
    ...measure('Frame Rate: ', track.frameRate, 'insightsTrackFrameRate'),
    ...measure('Jitter: ', track.jitter, 'insightsTrackJitter'),
    ...measure('Audio Level: ', track.audioLevel, 'insightsTrackAudioLevel'),
  ];
}

/**
 * Shares its first labels with describePreflight, so that the lines keep their places when the
 * results replace them.
 */
export const RUNNING_PREFLIGHT: Line[] = [
  'Failure Count: ',
  'Skipped Count: ',
  'Duration: ',
  'Details: ',
].map((label) => line(label, 'running...'));

/**
 * The parts of details may be missing: the defaults then leave a heading such as "- STATS -" with
 * no lines below it.
 */
export function describePreflight({ failureCount, duration, details }: PreflightReport): Line[] {
  const { iceCandidates: ice, mos, networkTiming, progressEvents = [], stats = {} } = details;
  // One line per entry, in the object's own order: { min: 1, max: 3 } gives "min: 1" and "max: 3".
  const named = (values: Record<string, number> = {}) =>
    Object.entries(values).map(([name, value]) => line(`${name}: `, value));
  return [
    line('Failure Count: ', failureCount, 'preflightFailureCount'),
    line('Skipped Count: ', details.checksSkipped, 'preflightSkippedCount'),
    line('Duration: ', duration, 'preflightDuration'),
    line('Details: '),
    line('- ICE -'),
    line('Candidates: ', ice?.iceCandidateCount),
    line('Selected local protocol : ', ice?.localIceCandidateProtocol),
    line('Selected remote protocol : ', ice?.remoteIceCandidateProtocol),
    line('- MOS -'),
    ...named(mos),
    line('- NETWORK TIMING -'),
    ...named(networkTiming),
    line('- PROGRESS EVENTS -'),
    ...progressEvents.map((event) => line(`${event.name}: `, event.duration)),
    line('- STATS -'),
    ...Object.entries(stats).flatMap(([name, { min, max, average }]) => [
      line(`${name}:`),
      ...named({ min, max, average }),
    ]),
  ];
}
