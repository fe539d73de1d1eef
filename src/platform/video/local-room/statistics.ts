import { FULL_AUDIO_LEVEL, type TrackStats } from '../library';

/** The members that are read here, of all kinds of entries in a browser's statistics. Times are seconds. */
interface Entry {
  type: string;
  timestamp: number;
  mid?: string;
  codecId?: string;
  remoteId?: string;
  mediaSourceId?: string;
  mimeType?: string;
  bytesSent?: number;
  bytesReceived?: number;
  packetsSent?: number;
  packetsLost?: number;
  fractionLost?: number;
  jitter?: number;
  roundTripTime?: number;
  currentRoundTripTime?: number;
  audioLevel?: number;
  totalAudioEnergy?: number;
  framesPerSecond?: number;
  frameWidth?: number;
  frameHeight?: number;
  width?: number;
  height?: number;
}

export interface Measurement {
  stats: ReadonlyMap<string, Entry>;
  mids: (string | null)[];
}

const findStream = ({ stats, mids }: Measurement, type: string, slot: number) =>
  [...stats.values()].find((entry) => entry.type === type && entry.mid === mids[slot]);

const milliseconds = (seconds?: number) => (seconds === undefined ? null : Math.round(seconds * 1000));
const level = (share?: number) => (share === undefined ? null : Math.round(share * FULL_AUDIO_LEVEL));
const size = (width?: number, height?: number) => (width && height ? { width, height } : null);

function describeStream(measurement: Measurement | undefined, stream: Entry | undefined) {
  return {
    timestamp: Math.round(stream?.timestamp ?? Date.now()),
    codec: measurement?.stats.get(stream?.codecId ?? '')?.mimeType?.split('/')[1] ?? null,
    frameRate: stream?.framesPerSecond ?? null,
    dimensions: size(stream?.frameWidth, stream?.frameHeight),
  };
}

/** The statistics of a sent track. Without a measurement no one else is in the room, and nothing was sent. */
export function describeSent(
  measurement: Measurement | undefined,
  slot: number,
): Omit<TrackStats, 'trackSid'> {
  const stream = measurement && findStream(measurement, 'outbound-rtp', slot);
  const atReceiver = measurement?.stats.get(stream?.remoteId ?? '');
  const source = measurement?.stats.get(stream?.mediaSourceId ?? '');
  return {
    ...describeStream(measurement, stream),
    bytesSent: stream?.bytesSent ?? 0,
    packetsSent: stream?.packetsSent ?? 0,
    packetsLost: atReceiver?.packetsLost ?? 0,
    jitter: milliseconds(atReceiver?.jitter),
    roundTripTime: milliseconds(atReceiver?.roundTripTime),
    audioLevel: level(source?.audioLevel),
    captureDimensions: size(source?.width, source?.height),
  };
}

export function describeReceived(measurement: Measurement, slot: number): Omit<TrackStats, 'trackSid'> {
  const stream = findStream(measurement, 'inbound-rtp', slot);
  return {
    ...describeStream(measurement, stream),
    bytesReceived: stream?.bytesReceived ?? 0,
    packetsLost: stream?.packetsLost ?? 0,
    jitter: milliseconds(stream?.jitter),
    audioLevel: level(stream?.audioLevel),
  };
}

/** All the sound that has come from the other side so far; its growth over a second is that second's loudness. */
export const readAudioEnergy = (measurement: Measurement) =>
  findStream(measurement, 'inbound-rtp', 0)?.totalAudioEnergy ?? 0;

/** The share of lost packets and the round trip in seconds that each cost one level. */
const LOSS_STEPS = [0.01, 0.03, 0.07, 0.15, 0.4];
const ROUND_TRIP_STEPS = [0.15, 0.3, 0.5, 1, 3];

/** From 0 (broken) to 5, by the worse of loss and round trip. */
export function readQuality({ stats }: Measurement): number {
  const entries = [...stats.values()];
  const stepsPassed = (steps: number[], name: 'fractionLost' | 'currentRoundTripTime') =>
    steps.filter((step) => entries.some((entry) => (entry[name] ?? 0) > step)).length;
  return (
    5 -
    Math.max(stepsPassed(LOSS_STEPS, 'fractionLost'), stepsPassed(ROUND_TRIP_STEPS, 'currentRoundTripTime'))
  );
}
