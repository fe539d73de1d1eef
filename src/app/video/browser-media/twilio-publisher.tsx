/*
 * Two long-lived captures, one for the microphone and one for the camera, and at most one screen
 * track make up the state here. Changes of properties, page visibility and camera direction, and
 * the start or end of a screen share, lead to startAudioAndVideo, which works out from scratch
 * what each capture should do. The captures answer through callbacks: a new microphone track
 * restarts the level polling, and a new camera track redraws the picture and, after a flip, stores
 * that camera's id. While _screen is set, it takes the camera's place. Starting a share waits
 * several times, so it checks after the waits whether the share still holds.
 */
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import {
  browserDevices,
  Capture,
  facesUser,
  type LocalMediaTrack,
  type PictureOptions,
  SCREEN_TRACK_NAME,
} from '@/platform';
import { get } from '@/utils';
import { chooseDefaultDevices } from '../session/media-devices';
import { reportDeviceError, updateOwnAttendee } from '../session/own-attendee';
import { getVideoLibrary, pollAudioLevel } from '../session/twilio-session';
import type { VideoSession } from '../session/video-types';
import { mediaContainerStyles, TwilioHelper } from './twilio-helper';

export interface TwilioPublisherProps {
  session: VideoSession | undefined;
  /** Whether the tracks are sent. While false, the person only sees themselves. */
  published?: boolean;
  isMuted?: boolean;
  /**
   * Keeps the microphone's track out of the room but leaves it enabled, whereas isMuted does both:
   * it disables the track and withholds it.
   */
  forceMute?: boolean;
  hasVideo?: boolean;
  showVideo?: boolean;
  screenShare?: boolean | null;
  screenSharePaused?: boolean | null;
  videoDeviceId?: string | null;
  audioDeviceId?: string | null;
  audioSinkId?: string | null;
  fitMode?: PictureOptions['fit'];
  audioLevelUpdated?: Handler<[{ audioLevel: number; trackSid: string }]>;
  screenShareStarted?: Handler;
  screenShareStopped?: Handler;
  onError?: Handler<[{ message: string }]>;
}

interface TwilioPublisherState {
  videoSourceDirection: string;
}

/**
 * With exact, the browser fails rather than pick another device. 'abc' gives { deviceId: { exact:
 * 'abc' } }, while null, undefined or an empty id gives {}, which leaves the choice to the
 * browser.
 */
const exactly = (deviceId: string | null | undefined) => (deviceId ? { deviceId: { exact: deviceId } } : {});

/** In a browser: captures microphone, camera and screen, shows the picture, and publishes them into the room. */
export const TwilioPublisher = componentFactory(
  'TwilioPublisher',
  ({ Parent }) =>
    class TwilioPublisher extends Parent<TwilioPublisherProps, TwilioPublisherState> {
      static override styleSheet = mediaContainerStyles;

      readonly _microphone: Capture = new Capture('audio', () => getVideoLibrary(this), {
        onTrack: (track) => this.pollOwnLevel(track),
        onError: (error) => this.onDeviceError('audio', error),
      });
      readonly _camera: Capture = new Capture('video', () => getVideoLibrary(this), {
        onTrack: (track) => this.onCameraChanged(track),
        onError: (error) => this.onDeviceError('video', error),
      });
      /**
       * Set from the moment a screen is captured until stopScreenShare. Code that waits, and the
       * track's own listener, compare against it to learn whether their share is still the current
       * one.
       */
      declare _screen?: LocalMediaTrack;
      /** The direction that "Flip Camera" asked for, until the store has the id of that camera. */
      declare _facingMode?: 'user' | 'environment';
      /**
       * Stays undefined until the first change of visibility, which counts as visible.
       */
      declare _isPageHidden?: boolean;
      declare _stopPolling?: () => void;
      declare _stopFollowingDevices?: () => void;

      override resolveState(context: ResolveContext<TwilioPublisherProps>): Values {
        const { state, selectors } = context;
        const attendee = selectors.getVisitAttendeeForCurrentUser(state, selectors.getCurrentVisit(state));
        return this.own(super.resolveState(context), {
          videoSourceDirection: attendee?.videoSourceDirection ?? 'front',
        });
      }

      override componentMounted() {
        super.componentMounted();
        this._stopFollowingDevices = browserDevices.onChange(this.onDeviceChange);
        // A screen share ends with its connection: a browser starts a new one only when a button is pressed.
        if (this.props.screenShare) this.resetScreenShare();
        this.startAudioAndVideo();
      }

      /**
       * The captures are switched off directly, because startAudioAndVideo would take their state
       * from the properties, which may still ask for an open camera.
       */
      override componentUnmounting() {
        super.componentUnmounting();
        this._stopFollowingDevices?.();
        this.stopScreenShare();
        for (const device of [this._microphone, this._camera]) void device.set({ on: false });
      }

      override onPropsUpdated(
        props: Readonly<TwilioPublisherProps>,
        previous?: Readonly<TwilioPublisherProps>,
      ) {
        if (!previous) return;
        // A changed id ends a pending flip, whether it is the flipped camera's own id coming back
        // from the store or another camera that was picked. Otherwise the direction would go on
        // overriding the id in startAudioAndVideo.
        if (props.videoDeviceId !== previous.videoDeviceId) this._facingMode = undefined;
        // A share does not move along to another session. Only the step of screenShare from off to
        // on starts a capture, so other changes during a share don't ask the person for a screen
        // again.
        if (!props.screenShare || !props.published || props.session !== previous.session)
          this.stopScreenShare();
        else if (!previous.screenShare) void this.startScreenShare();
        this._screen?.enable(!props.screenSharePaused);
        this.startAudioAndVideo();
      }

      /**
       * Hiding the page turns the camera off and showing it turns it on again; the microphone's
       * settings don't depend on it.
       */
      override onMobileBrowserVisibilityChange(visible: boolean) {
        this._isPageHidden = !visible;
        this.startAudioAndVideo();
        super.onMobileBrowserVisibilityChange(visible);
      }

      // ---------------------------------------------------------------- microphone and camera

      /** Brings both devices in line with the properties. */
      startAudioAndVideo(): void {
        // Late callbacks and store updates can arrive after unmounting, and must not open the
        // devices again.
        if (!this.isMounted()) return;
        const { session, published, isMuted, forceMute, hasVideo, showVideo, audioDeviceId, videoDeviceId } =
          this.props;
        // Without a published call or a connection this is undefined: the devices still open for
        // the person's own picture, but get no room to publish to.
        const room = published ? session?.connection : undefined;
        void this._microphone.set({
          // Also without a microphone: the person is told why they aren't heard. One that was open stays so, silent:
          // opening it again would cut off the first word.
          on: !isMuted || this._microphone.track !== undefined,
          enabled: !isMuted,
          constraints: exactly(audioDeviceId),
          publishTo: isMuted || forceMute ? undefined : room,
        });
        // The camera rests during a screen share and on a hidden page. A requested direction goes
        // before the stored id: after a flip to the back, facingMode 'environment' applies even
        // though videoDeviceId still names the front camera.
        void this._camera.set({
          on: Boolean(hasVideo && showVideo && !this._screen && !this._isPageHidden),
          constraints: this._facingMode ? { facingMode: this._facingMode } : exactly(videoDeviceId),
          publishTo: room,
        });
        // The picture may have to change without a new camera track, as when a screen share begins
        // or fitMode changes.
        this.attach();
      }

      /**
       * The screen goes before the camera. Fit and mirroring are passed for the camera alone, so a
       * shared screen is not mirrored; without a track the list is empty.
       */
      attach(): void {
        const track = this._screen ?? this._camera.track;
        const look = track && !this._screen && { fit: this.props.fitMode, mirror: facesUser(track) };
        this.attachTracks(track ? [track] : [], { identity: 'self', ...look });
      }

      /**
       * The poll of the former track is stopped first, so that two never report side by side.
       * Without a track, _stopPolling ends up undefined.
       */
      pollOwnLevel(track: LocalMediaTrack | undefined): void {
        this._stopPolling?.();
        this._stopPolling =
          track &&
          pollAudioLevel(this, track, (audioLevel) => {
            // The id is looked up at each reading, since a track can be polled before the room
            // knows it; readings without an id are dropped.
            const trackSid = this.props.session?.connection?.trackSidOf(track);
            if (trackSid) this.callProvidedCallback('audioLevelUpdated', [{ audioLevel, trackSid }]);
          });
      }

      /**
       * 'back' becomes 'environment', and any other direction becomes 'user'.
       */
      onStateUpdated_videoSourceDirection(direction: string) {
        if (!this.isMounted()) return;
        this._facingMode = direction === 'back' ? 'environment' : 'user';
        this.logEvent('restartLocalVideoTrack', {
          reason: 'videoSourceDirectionChanged',
          facingMode: direction,
        });
        this.startAudioAndVideo();
      }

      onCameraChanged(track: LocalMediaTrack | undefined): void {
        // Comes before the check for a track, so that a camera that went off also leaves the
        // picture.
        this.attach();
        if (!track) return;
        const camera = track.mediaStreamTrack.label;
        this.getApp()?.mediaStatsManagerLogInfoEvent({ camera });
        const { deviceId } = track.mediaStreamTrack.getSettings();
        // Only the outcome of a flip is written to the store, since only then did the browser
        // choose the camera by direction instead of by id.
        if (!this._facingMode || !deviceId) return;
        this.logEvent('restartLocalVideoTrackSuccess', { camera, deviceId });
        this.getStore(({ dispatch, actions }) =>
          dispatch(actions.setSessionVisitVideoVideoDeviceId(deviceId)),
        );
      }

      /**
       * A failed flip gives up the direction, so the next startAudioAndVideo returns to
       * videoDeviceId. Microphone errors leave a pending flip alone.
       */
      onDeviceError(kind: 'audio' | 'video', error: unknown): void {
        if (kind === 'video' && this._facingMode) {
          this._facingMode = undefined;
          this.logEvent('restartLocalTrackFailed', {
            error: get(error, 'name'),
            message: get(error, 'message'),
          });
        }
        this.callProvidedCallback('onError', [{ message: reportDeviceError(this, kind, error) }]);
      }

      /** The first device of its kind stands in for one that was unplugged. */
      async onDeviceChange(): Promise<void> {
        const { audioDeviceId, videoDeviceId, audioSinkId } = await chooseDefaultDevices(this.props);
        this.getStore(({ multiDispatch, actions }) =>
          multiDispatch([
            actions.setSessionVisitVideoAudioDeviceId(audioDeviceId),
            actions.setSessionVisitVideoVideoDeviceId(videoDeviceId),
            actions.setSessionVisitVideoAudioSinkId(audioSinkId),
          ]),
        );
        this.logEvent('deviceChanged');
      }

      // ---------------------------------------------------------------- the screen

      async startScreenShare(): Promise<void> {
        // Kept from before the waits, to be compared with the session that is current once a
        // screen is chosen.
        const { session } = this.props;
        try {
          const { LocalVideoTrack } = await getVideoLibrary(this);
          const screen = new LocalVideoTrack(await browserDevices.captureScreen(), {
            name: SCREEN_TRACK_NAME,
          });
          // The person may take long to choose, and the call may be over by then.
          const { screenShare, published } = this.props;
          const isWanted = this.isMounted() && screenShare && published && session === this.props.session;
          // An unwanted capture is stopped at once. If another share is already running, it is not
          // reported as stopped, because that would switch off the running one.
          if (!isWanted || this._screen) {
            screen.stop();
            if (!this._screen) this.resetScreenShare();
            return;
          }
          // Set before publishing, so that stopScreenShare can find and end the track while
          // publish is still under way.
          this._screen = screen;
          screen.on('stopped', () => this._screen === screen && this.endScreenShare());
          await session?.connection?.publish(screen);
          // The share was ended or replaced during publishing; whoever did that has already
          // reported it, so no start is announced.
          if (this._screen !== screen) return;
          this.startAudioAndVideo();
          this.callProvidedCallback('screenShareStarted');
        } catch (error) {
          // A failure after the capture has to remove the track and bring the camera back. Before
          // that, only the reported state needs resetting.
          if (this._screen) this.endScreenShare();
          else this.resetScreenShare();
          // The person has closed the browser's list of screens without choosing one.
          if (get(error, 'name') === 'NotAllowedError') return;
          const message = 'ERROR creating screenshare track';
          console.error(message, error);
          this.airbrakeError(message, error);
          this.callProvidedCallback('onError', [{ message }]);
        }
      }

      /** Stops the screen share, and sends the camera again. */
      endScreenShare(): void {
        // The order matters: startAudioAndVideo keeps the camera off for as long as _screen is
        // set.
        this.stopScreenShare();
        this.startAudioAndVideo();
      }

      stopScreenShare(): void {
        const screen = this._screen;
        if (!screen) return;
        // Cleared before screen.stop(), so that the listener for 'stopped' no longer recognises
        // the track and doesn't end the share a second time.
        this._screen = undefined;
        this.props.session?.connection?.unpublish(screen);
        screen.stop();
        this.logEvent('stopScreenShare');
        this.resetScreenShare();
      }

      /**
       * Also used where no track was held, as after a cancelled choice, so that the attendee is
       * not left marked as sharing.
       */
      resetScreenShare(): void {
        this.callProvidedCallback('screenShareStopped');
        updateOwnAttendee(this, { screenShare: false, screenSharePaused: false });
      }

      logEvent(event: string, details?: object): void {
        this.getApp()?.mediaStatsManagerLogCtrlEvent({ event, ...details });
      }
    },
  { mixins: [TwilioHelper] },
);
