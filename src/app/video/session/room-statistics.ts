import { mixinFactory } from '@/framework';
import {
  NATIVE_AUDIO_LEVEL,
  NativeVideoView,
  type RoomConnection,
  type StatsReport,
  type TrackStats,
} from '@/platform';
import { CallStatistics } from './call-statistics';
import type { SessionView, SessionViewProps, SessionViewState } from './session-view-types';

const BROWSER_INTERVAL_MS = 5000;
/** The phone has its audio levels from the statistics, and talking is noticed only with several levels a second. */
const PHONE_INTERVAL_MS = 200;
const PHONE_REPORTS_A_RECORD = 5;
const NEXT_REPORT = 'nextStatsReport';

/** Reads the room's statistics for as long as it is connected. */
export const RoomStatistics = mixinFactory(
  'RoomStatistics',
  ({ Parent }) =>
    class RoomStatistics extends Parent<SessionViewProps, SessionViewState, SessionView> {
      declare _measuredRoom?: NativeVideoView | RoomConnection;
      declare _statistics?: CallStatistics;
      _reportCount = 0;

      startStatistics(room: NativeVideoView | RoomConnection): void {
        this._measuredRoom = room;
        void this.getStats();
      }

      stopStatistics(): void {
        this._measuredRoom = undefined;
        this.clearDelay(NEXT_REPORT);
      }

      async getStats(): Promise<void> {
        const room = this._measuredRoom;
        if (!room || room instanceof NativeVideoView) return room?.getStats();
        const report = await room.getStats().catch(() => []);
        if (room !== this._measuredRoom) return;
        this.delay(this.getStats, BROWSER_INTERVAL_MS, NEXT_REPORT);
        this.processStats(report);
      }

      /** The native view's answer. */
      onStatsReceived(report: StatsReport[]): void {
        if (!this._measuredRoom) return;
        this.delay(this.getStats, PHONE_INTERVAL_MS, NEXT_REPORT);
        if (this._reportCount % PHONE_REPORTS_A_RECORD === 0) this.processStats(report);
        this._reportCount += 1;
        for (const { localAudioTrackStats, remoteAudioTrackStats } of report) {
          for (const track of localAudioTrackStats.slice(-1))
            this.tellAudioLevel('videoPublisherAudioLevel', track);
          for (const track of remoteAudioTrackStats) this.tellAudioLevel('videoSubscriberAudioLevel', track);
        }
      }

      processStats(report: StatsReport[]): void {
        const app = this.getApp();
        this._statistics ??= app && new CallStatistics(app);
        this._statistics?.processStats(report, this.getState('currentUserID'));
      }

      tellAudioLevel(
        eventName: `video${'Publisher' | 'Subscriber'}AudioLevel`,
        { trackSid, audioLevel }: TrackStats,
      ) {
        this.host.handleSessionEvent(eventName, {
          trackSid,
          audioLevel: (audioLevel ?? 0) / NATIVE_AUDIO_LEVEL,
          userID: this.getApp()?.videoSessionManagerGetUserByTrackID(
            this.getState('currentVisitID'),
            trackSid,
          ),
        });
      }
    },
);
