/*
 * Compares a room's successive track statistics and passes the outcome on as audio, video and
 * control records. processStats drives it all: codecs and layer counts are read from the first
 * entry of a report, then each entry gives its first-data events and its audio and video records,
 * with a bitrate measured against the samples kept from the call before. The sids already told of
 * live as long as the instance, so the same instance has to serve across a reconnect for events
 * not to be repeated.
 */
import type { StatsReport, TrackStats } from '@/platform';
import type { MediaStatsManager } from './media-stats-manager';
import type { VideoSessionManager } from './session-manager';

const NOTHING_SENT = {
  frameRate: 0,
  packetsLost: 0,
  packetsSent: 0,
  bytesSent: 0,
  roundTripTime: 0,
  jitter: 0,
};
const SIMULCAST_LAYERS = 3;

/** Adds the kilobits a second since the previous sample, where they can be known. */
function calcBitrate(stats: TrackStats, previous: TrackStats | undefined): TrackStats & { bitrate?: number } {
  if (previous?.bytesSent == null || previous.timestamp == null) return stats;
  const bytes = (stats.bytesSent ?? 0) - previous.bytesSent;
  const milliseconds = (stats.timestamp ?? 0) - previous.timestamp;
  // A counter that has fallen, or two samples of the same time, would give a negative or
  // meaningless rate, so the sample then goes out without one. 1000 more bytes after 2000 ms give
  // 8 * 1000 / 2000 = 4.
  return bytes >= 0 && milliseconds > 0
    ? { ...stats, bitrate: Math.floor((8 * bytes) / milliseconds) }
    : stats;
}

/** One record for each local track, or for each layer of one; a record of zeros when there is none. */
export function generateMediaStats(tracks: TrackStats[], previous: TrackStats[], sampleID = 0): object[] {
  if (tracks.length === 0) return [NOTHING_SENT];
  // The layers of one track share its sid, so the position tells them apart. A previous sample
  // counts only if the same sid stood at the same position; otherwise the difference would mix two
  // tracks.
  return tracks.map((track, trackIndex) => ({
    ...calcBitrate(
      track,
      previous[trackIndex]?.trackSid === track.trackSid ? previous[trackIndex] : undefined,
    ),
    indexedTrackSid: `${trackIndex}-${track.trackSid}`,
    trackIndex,
    trackSID: track.trackSid,
    sampleID,
    layerCount: tracks.length,
  }));
}

type Application = Pick<VideoSessionManager, 'videoSessionManagerGetStreamBySID'> &
  Pick<
    MediaStatsManager,
    'mediaStatsManagerLogAudioStats' | 'mediaStatsManagerLogVideoStats' | 'mediaStatsManagerLogCtrlEvent'
  >;

/** Turns a room's statistics into telemetry. What it has told once is not told again after a reconnect. */
export class CallStatistics {
  private mqsSampleNumber = 1;
  private prevStats = { audio: [] as TrackStats[], video: [] as TrackStats[] };
  private readonly sentCodecTrackSids = new Set<string>();
  private readonly sentSimulcastSidCounts = new Map<string, number>();
  private readonly reportedTrackSids = new Set<string>();

  constructor(private readonly app: Application) {}

  processStats(report: StatsReport[], currentUserID: number | undefined): void {
    const [first] = report;
    if (!first) return;
    this.recordCodecs(first);
    // These names keep the samples from before this call, so replacing this.prevStats in the loop
    // does not change what the entries are compared with.
    const { app, prevStats, mqsSampleNumber } = this;
    for (const entry of report) {
      const { localAudioTrackStats: audio, localVideoTrackStats: video } = entry;
      this.reportReceivedTrackData(entry.remoteAudioTrackStats, 'receivedAudio', currentUserID);
      this.reportReceivedTrackData(entry.remoteVideoTrackStats, 'receivedVideo', currentUserID);
      for (const record of generateMediaStats(audio, prevStats.audio, mqsSampleNumber))
        app.mediaStatsManagerLogAudioStats(record);
      for (const record of generateMediaStats(video, prevStats.video, mqsSampleNumber))
        app.mediaStatsManagerLogVideoStats(record);
      this.prevStats = { audio, video };
    }
    this.mqsSampleNumber += 1;
  }

  private recordCodecs({ localAudioTrackStats: audio, localVideoTrackStats: video }: StatsReport): void {
    this.recordNewCodecs(video, 'video');
    const counts = this.sentSimulcastSidCounts;
    // The sids already counted are included so that a track missing from this report is found too,
    // with a count of 0. The set is built before the loop, which may then delete from the map.
    for (const changedTrackSid of new Set([...video.map(({ trackSid }) => trackSid), ...counts.keys()])) {
      const trackCount = video.filter(({ trackSid }) => trackSid === changedTrackSid).length;
      if (trackCount === counts.get(changedTrackSid)) continue;
      if (trackCount === 0) counts.delete(changedTrackSid);
      else counts.set(changedTrackSid, trackCount);
      this.app.mediaStatsManagerLogCtrlEvent({ event: 'videoTrackCountChange', changedTrackSid, trackCount });
      if (trackCount === SIMULCAST_LAYERS)
        this.app.mediaStatsManagerLogCtrlEvent({ event: 'usingSimulcast' });
    }
    this.recordNewCodecs(audio, 'audio');
  }

  /** The codec of a track is known once another participant receives it. */
  private recordNewCodecs(tracks: TrackStats[], kind: 'audio' | 'video'): void {
    for (const { trackSid, codec } of tracks) {
      // A track without a codec is not remembered, so a later report can still tell it.
      if (!codec || this.sentCodecTrackSids.has(trackSid)) continue;
      this.sentCodecTrackSids.add(trackSid);
      this.app.mediaStatsManagerLogCtrlEvent({ event: 'trackCodec', kind, codec });
    }
  }

  private reportReceivedTrackData(
    tracks: TrackStats[],
    event: string,
    currentUserID: number | undefined,
  ): void {
    for (const { trackSid, bytesReceived } of tracks) {
      const id = this.app.videoSessionManagerGetStreamBySID(trackSid)?.userID;
      // A sid is marked only after these tests let it through. A track whose stream is not known
      // yet, or that has received 0 bytes, gets another chance with the next report.
      if (id === undefined || id === currentUserID || !bytesReceived || this.reportedTrackSids.has(trackSid))
        continue;
      this.reportedTrackSids.add(trackSid);
      this.app.mediaStatsManagerLogCtrlEvent({ event, id });
    }
  }
}
