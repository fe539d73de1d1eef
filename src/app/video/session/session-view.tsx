import type { ReactNode } from 'react';
import { VisibilityChange } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import {
  type AudioCodec,
  type ConnectOptions,
  isHandheld,
  NativeVideoView,
  onPageHide,
  RoomConnection,
  type RoomError,
  type RoomRecord,
  type VideoCodec,
} from '@/platform';
import { type ConnectionStatus, isVisitActive, unifyTwilioEvent } from '@/store';
import { isInsightsOverlayEnabled } from '../insights/insights-flag';
import { VideoInsightsOverlay } from '../insights/video-insights-overlay';
import { isMutedByModerator, reportDeviceError } from './own-attendee';
import { RoomEvents } from './room-events';
import { RoomStatistics } from './room-statistics';
import type { SessionViewProps, SessionViewState } from './session-view-types';
import { readIdentity } from './signals';
import { CONNECTION_STATUS, getVideoLibrary, REJOIN_ROOM_TIMEOUT, TwilioSession } from './twilio-session';
import { type VideoEventName, VideoEvents } from './video-events';
import type { VideoSession } from './video-types';

const RECONNECT_DELAY_MS = 1000;
const NEXT_JOIN = 'joinRoom';

/**
 * Holds the visit's room: joins and leaves it, and keeps the connection status in the store. On the phone the room is
 * the native view, which also gets the person's choice of camera and microphone from here; in a browser the own tile
 * publishes them.
 */
export const TwilioVideoSessionView = componentFactory(
  'TwilioVideoSessionView',
  ({ Parent }) =>
    class TwilioVideoSessionView extends Parent<SessionViewProps, SessionViewState> {
      /** The room that is being joined, or has been. */
      declare _room?: NativeVideoView | RoomConnection;
      /** The visit that `sessionInfo` came for. The current one changes before the next one's information is here. */
      declare _visitID?: number;
      declare _stopFollowingPage?: () => void;
      _cameraDirection = 'front';
      _isInBackground = false;

      override construct() {
        super.construct();
        this.videoEventsSubscribeTo('publisher');
      }

      override resolveState(context: ResolveContext<SessionViewProps>): Values {
        const { state, selectors, props } = context;
        const currentVisit = selectors.getCurrentVisit(state);
        return this.own(super.resolveState(context), {
          ...this.getState({ hasAttemptedInitialConnection: false, renderInsightsOverlay: false }),
          currentVisit,
          currentVisitID: currentVisit?.id,
          currentUserID: selectors.getCurrentUser(state)?.id,
          currentUserAttendee: selectors.getVisitAttendeeForCurrentUser(state, currentVisit),
          isVisitActive: isVisitActive(currentVisit),
          currentVisitWillRetryConnectionUponFailure:
            selectors.getCurrentVisitWillRetryConnectionUponFailure(state),
          videoCodec: selectors.getPracticePreferenceValue(state, 'video_codec'),
          audioCodec: selectors.getPracticePreferenceValue(state, 'audio_codec'),
          sessionID: props.sessionInfo.sessionID,
        });
      }

      override componentMounted() {
        super.componentMounted();
        if (this.isMobilePlatform) {
          // A guest may be let in while another application covers this one.
          this.reportAppState();
          // The phone joins once it may use camera and microphone. A library that can't be loaded fails that join.
          getVideoLibrary(this).catch(() => undefined);
          return;
        }
        this._stopFollowingPage = onPageHide(this.disconnect);
        this.joinRoom();
        void isInsightsOverlayEnabled().then((renderInsightsOverlay) =>
          this.setState({ renderInsightsOverlay }),
        );
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._stopFollowingPage?.();
        this.setStatePassive({ hasAttemptedInitialConnection: false });
        this.disconnect();
      }

      /** The call screen sends this event more than once, so a room that is joined already stays. */
      onVideoPublisherHasPermissions() {
        if (this.isMobilePlatform && !this._room) this.reconnect();
      }

      onStateUpdated_sessionID(_sessionID: string, before: string | undefined) {
        this._visitID = this.getState('currentVisitID');
        if (!before) return;
        this.setStatePassive({ hasAttemptedInitialConnection: false });
        this.reconnect();
      }

      /** Leaves the room as soon as another visit is current: the last patient must not hear the next one. */
      onStateUpdated_currentVisitID(visitID: number | undefined) {
        this._visitID ??= visitID;
        if (!visitID || visitID === this._visitID) return;
        this.setStatePassive({ hasAttemptedInitialConnection: false });
        this.disconnect();
      }

      onStateUpdated_currentUserAttendee() {
        this.enableAudioVideoForNative();
      }

      onStateUpdated_isVisitActive() {
        this.enableAudioVideoForNative();
      }

      // ---------------------------------------------------------------- joining and leaving

      joinRoom(): void {
        this.leaveRoom();
        if ((this.getState('currentVisitID') ?? this._visitID) !== this._visitID) return;
        this.setCurrentVisitConnectionStatus(CONNECTION_STATUS.CONNECTING);
        try {
          if (this.isMobilePlatform) this.joinOnPhone();
          else this.joinInBrowser();
        } catch (error) {
          console.error(error);
          this.airbrakeError('Twilio error joining the room', error);
          this.logRoomEvent('nativeFailedToConnect');
          this.disconnect();
        }
      }

      joinOnPhone(): void {
        const view = this.getReference<NativeVideoView>('twilioVideo');
        if (!view) throw new Error('There is no native video view.');
        const { sessionID, token } = this.props.sessionInfo;
        const options = {
          roomName: sessionID,
          enableNetworkQualityReporting: true,
          dominantSpeakerEnabled: true,
        };
        this.holdRoom(view, options);
        view.connect({ accessToken: token, ...options });
        this.handleSessionEvent('videoSessionConnected', {});
      }

      joinInBrowser(): void {
        const { sessionID, token } = this.props.sessionInfo;
        const { audioCodec, videoCodec } = this.state;
        const isSimulcast = videoCodec === 'default' || videoCodec === 'VP8_simulcast';
        const options: ConnectOptions = {
          name: sessionID,
          dominantSpeaker: true,
          networkQuality: { local: 1, remote: 1 },
          preferredAudioCodecs: [audioCodec as AudioCodec],
          preferredVideoCodecs: [
            isSimulcast ? { codec: 'VP8', simulcast: true } : (videoCodec as VideoCodec),
          ],
          bandwidthProfile: {
            video: { mode: 'grid', trackSwitchOffMode: 'detected', clientTrackSwitchOffControl: 'manual' },
          },
          notifyWarnings: ['recording-media-lost'],
        };
        const connection = new RoomConnection(this.getSessionEventHandlers());
        this.holdRoom(connection, options);
        void connection.connect(getVideoLibrary(this), token, options);
      }

      holdRoom(room: NativeVideoView | RoomConnection, options: object): void {
        this._room = room;
        TwilioSession.replaceSession(room);
        this.logRoomEvent('attemptingRoomConnection', options);
      }

      reconnect(): void {
        this.disconnect();
        this.delay(this.joinRoom, RECONNECT_DELAY_MS, NEXT_JOIN);
      }

      disconnect(): void {
        this.setCurrentVisitConnectionStatus(CONNECTION_STATUS.DISCONNECTED);
        this.leaveRoom();
      }

      /** Also takes back a join that is still to come. */
      leaveRoom(): void {
        this.clearDelay(NEXT_JOIN);
        try {
          this._room?.disconnect();
        } catch (error) {
          console.error('ERROR: room disconnect', error);
          this.airbrakeError('ERROR: room disconnect', error);
          this.triggerAnalyticsEvent({
            action: 'disconnectTwilioRoom',
            targetType: 'component',
            actionTarget: 'TwilioVideoSessionView',
            extraData: [undefined, undefined, this.getState('currentUserID'), this._visitID],
          });
        }
        this.forgetRoom();
      }

      forgetRoom(): void {
        if (!this._room) return;
        if (TwilioSession.session === this._room) TwilioSession.session = undefined;
        this._room = undefined;
        this._identity = undefined;
        this.stopStatistics();
        this.forgetParticipants();
        this.handleSessionEvent('videoSessionDisconnected', {});
      }

      /** The store learns of the first attempt only with its outcome: until then the screen shows a plain spinner. */
      setCurrentVisitConnectionStatus(status: ConnectionStatus): void {
        const hasAttempted = this.getState('hasAttemptedInitialConnection', false);
        this.getStore(({ multiDispatch, actions }) =>
          multiDispatch([
            actions.setUICurrentVisitConnectionStatus(status),
            actions.setUICurrentVisitHasAttemptedInitialConnection(hasAttempted),
          ]),
        );
        if (status === CONNECTION_STATUS.CONNECTING)
          this.setStatePassive({ hasAttemptedInitialConnection: true });
      }

      // ---------------------------------------------------------------- what the room answers

      onRoomDidConnect(record: RoomRecord): void {
        const room = this._room;
        if (!room) return;
        const { identity, signalingRegion } = record.localParticipant;
        this._identity = identity;
        this.getStore(({ dispatch, actions }) =>
          dispatch(actions.updateSessionVisitVideoCurrentUserIdentity(identity)),
        );
        this.setCurrentVisitConnectionStatus(CONNECTION_STATUS.CONNECTED);
        this.logRoomEvent('roomDidConnect', { mediaRegion: record.mediaRegion, signalingRegion });
        const session: Partial<VideoSession> = {
          ...record,
          _ref: room,
          connection: room instanceof RoomConnection ? room : undefined,
          sendLocalMessage: ({ message }) =>
            this.handleSessionEvent('videoSessionSignal', { message, sender: readIdentity(identity) }),
        };
        this.handleSessionEvent('videoSessionConnected', session);
        for (const participant of record.participants) this.addParticipantConnection(participant);
        this.enableAudioVideoForNative();
        this.startStatistics(room);
        if (this.getState('renderInsightsOverlay')) this.forceUpdate();
      }

      /** The room is held, so sound and picture go on by themselves when the network is back. */
      onRoomInterrupted(isInterrupted: boolean): void {
        this.setCurrentVisitConnectionStatus(CONNECTION_STATUS[isInterrupted ? 'CONNECTING' : 'CONNECTED']);
      }

      onRoomDidDisconnect(): void {
        this.setCurrentVisitConnectionStatus(CONNECTION_STATUS.DISCONNECTED);
        this.forgetRoom();
      }

      onRoomDidFailToConnect(failure: RoomError): void {
        this.logRoomEvent('roomDidFailToConnect', { error: String(failure), errorCode: failure.code });
        this.handleSessionEvent('videoSessionError', { message: failure.message, code: failure.code });
        this.forgetRoom();
        if (this.getState('currentVisitWillRetryConnectionUponFailure'))
          this.delay(this.joinRoom, REJOIN_ROOM_TIMEOUT, NEXT_JOIN);
        else this.setCurrentVisitConnectionStatus(CONNECTION_STATUS.DISCONNECTED);
      }

      handleSessionEvent(eventName: VideoEventName, payload: object): void {
        const stamp = { visitID: this._visitID, sessionID: this.getState('sessionID') };
        this.emit(eventName, unifyTwilioEvent(eventName, { ...payload }, stamp));
      }

      // ---------------------------------------------------------------- the phone's camera and microphone

      /** Stops the camera of a phone while another application covers the call. At a desk, a hidden tab goes on sending. */
      override onNativeAppVisibilityChange(visible: boolean) {
        this._isInBackground = !visible && isHandheld();
        this.enableAudioVideoForNative();
      }

      /** Brings the native view in line with the person's choice. Who has no say, having no record, sends nothing. */
      enableAudioVideoForNative(): void {
        const view = this._room;
        if (!(view instanceof NativeVideoView) || !this._identity) return;
        const { currentUserAttendee: attendee, isVisitActive: maySend } = this.state;
        const video = Boolean(attendee && !attendee.muteVideo && !this._isInBackground);
        const audio = Boolean(
          attendee && !attendee.muteAudio && !isMutedByModerator(attendee, this._identity),
        );
        const direction = attendee?.videoSourceDirection ?? 'front';
        if (direction !== this._cameraDirection) view.flipCamera();
        this._cameraDirection = direction;
        if (video && maySend) view.publishLocalVideo();
        else view.unpublishLocalVideo();
        view.setLocalVideoEnabled(video);
        if (audio && maySend) view.publishLocalAudio();
        else view.unpublishLocalAudio();
        view.setLocalAudioEnabled(audio);
      }

      override render(children?: ReactNode): ReactNode {
        if (this.isMobilePlatform) {
          return (
            <NativeVideoView
              ref={this.captureReference('twilioVideo')}
              loadLibrary={() => getVideoLibrary(this)}
              handlers={this.memoize(this.getSessionEventHandlers)}
              onStatsReceived={this.onStatsReceived}
              onDeviceError={(kind, error) => reportDeviceError(this, kind, error)}
            />
          );
        }
        const room = this._room instanceof RoomConnection ? this._room : undefined;
        return (
          <>
            {children}
            {this.getState('renderInsightsOverlay') && <VideoInsightsOverlay room={room} />}
          </>
        );
      }
    },
  { mixins: [VideoEvents, VisibilityChange, RoomEvents, RoomStatistics] },
);
export type TwilioVideoSessionView = InstanceType<typeof TwilioVideoSessionView>;
