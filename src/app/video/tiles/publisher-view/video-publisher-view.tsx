/*
 * Shows the viewer's own picture and passes camera and microphone on to the call. The outer
 * component draws the box and hands the remaining props to the inner one, which builds on
 * VideoViewBase. In a browser the inner one picks devices after mounting and writes them to the
 * store; resolveState reads the device ids from there, and TwilioPublisher appears once at least
 * one is known. On a native platform NativeCameraView takes its place and no devices are chosen.
 * What the publisher reports leaves as events marked with the visit and the user.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleInput,
  type Values,
  View,
} from '@/framework';
import { NativeCameraView } from '@/platform';
import { TwilioPublisher } from '../../browser-media/twilio-publisher';
import { chooseDefaultDevices } from '../../session/media-devices';
import { isMutedByModerator } from '../../session/own-attendee';
import { VideoViewBase, type VideoViewProps } from '../video-view-base/video-view-base';

interface PublisherProps extends VideoViewProps {
  /** Whether the others get picture and sound. Until then the tile is a mirror. */
  published: boolean;
  /**
   * Goes to the browser's publisher only; NativeCameraView is not given it.
   */
  onError?: Handler<[{ message: string }]>;
}

/**
 * Both ids are null until a device is known. One is enough to publish, for instance a microphone
 * without a camera.
 */
interface PublisherState {
  audioDeviceId: string | null;
  videoDeviceId: string | null;
}

const TwilioVideoPublisherView = componentFactory(
  'TwilioVideoPublisherView',
  ({ Parent }) =>
    class TwilioVideoPublisherView extends Parent<PublisherProps, PublisherState> {
      override resolveState(context: ResolveContext<PublisherProps>): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          audioDeviceId: selectors.getCurrentVisitVideoSessionAudioDeviceId(state),
          videoDeviceId: selectors.getCurrentVisitVideoSessionVideoDeviceId(state),
        });
      }

      override componentMounted() {
        super.componentMounted();
        if (this.isMobilePlatform) return;
        // Nobody awaits this promise, so a failure is caught here. The tile then keeps whatever
        // device ids the store already had.
        this.retrieveDevices().catch((error) => console.error('No devices could be chosen: ', error));
      }

      async retrieveDevices() {
        const { audioDeviceId, videoDeviceId, audioSinkId } = this.state;
        // The present ids go in as the starting point, and the front camera is asked for when a
        // browser shows the mobile view.
        const chosen = await chooseDefaultDevices(
          { audioDeviceId, videoDeviceId, audioSinkId },
          { frontCamera: this.isMobileView },
        );
        // The choice takes time, and the tile may have been unmounted by then. In that case the
        // store is left as it is.
        if (this.isMounted())
          await this.getStore()?.multiDispatchUpdate({ data: { session: { visit: { video: chosen } } } });
      }

      onStateUpdated_audioSinkId(speaker: string | null, _previous: unknown, initial: boolean) {
        // Only a real change of speaker is logged: neither the value found at the start nor a
        // reset to null counts.
        if (speaker && !initial) {
          this.getApp()?.mediaStatsManagerLogCtrlEvent({
            event: 'audioOutputChanged',
            userID: this.props.userID,
          });
        }
      }

      handlePublisherEvent(name: string, payload?: object) {
        const visitID = this.state.currentVisit?.id;
        // The ids come after the payload, so a payload can't replace them.
        this.emit(name, { ...payload, visitID, userID: this.props.userID });
      }

      onAudioLevel({ audioLevel, trackSid }: { audioLevel: number; trackSid: string }) {
        // The track's sid stands in as the stream id, because the viewer's own tile has no stream
        // among its props.
        const stream = { streamId: trackSid, visitID: this.state.currentVisit?.id };
        this.handlePublisherEvent('videoPublisherAudioLevel', { audioLevel, trackSid, stream });
      }

      /**
       * Either mute is enough: the viewer's own switch or the moderator's. If the moderator lifts
       * theirs, a viewer who muted themselves stays muted.
       */
      isMuted(): boolean {
        const { attendee, userIdentity } = this.state;
        return Boolean(attendee?.muteAudio) || isMutedByModerator(attendee, userIdentity);
      }

      renderPublisherView(): ReactNode {
        if (this.isMobilePlatform) return <NativeCameraView />;
        const { published, fullScreen, onError } = this.props;
        const { attendee, audioDeviceId, videoDeviceId, audioSinkId } = this.state;
        // Without any device there is nothing to publish. This is the usual state until
        // retrieveDevices has finished for the first time. Further down, a shared screen is shown
        // whole, as is a full-screen picture outside the mobile view; other pictures are cropped
        // to fill the tile.
        if (!audioDeviceId && !videoDeviceId) return null;
        return (
          <TwilioPublisher
            session={this.getSession()}
            published={published}
            forceMute={!published}
            isMuted={this.isMuted()}
            hasVideo={!attendee?.muteVideo}
            showVideo={!attendee?.muteVideo}
            screenShare={Boolean(attendee?.screenShare)}
            screenSharePaused={Boolean(attendee?.screenSharePaused)}
            {...{ audioDeviceId, videoDeviceId, audioSinkId, onError }}
            fitMode={(fullScreen && !this.isMobileView) || attendee?.screenShare ? 'contain' : 'cover'}
            audioLevelUpdated={this.onAudioLevel}
            screenShareStarted={() => this.handlePublisherEvent('videoSessionScreenShareStarted')}
            screenShareStopped={() => this.handlePublisherEvent('videoSessionScreenShareStopped')}
          />
        );
      }

      override render(): ReactNode {
        if (!this.getSession()) return null;
        // A missing attendee counts as nothing switched off. The no-video icon also stays away
        // during screen sharing, as there is a picture even with the camera off.
        const { muteVideo, screenShare } = this.state.attendee ?? {};
        return super.render(
          <>
            {this.renderPublisherView()}
            {muteVideo && !screenShare && this.renderNoVideoIcon()}
            {this.isMuted() && this.renderMuteIcon()}
            {this.renderTouchPad()}
            {this.renderPinIcon()}
          </>,
        );
      }
    },
  { parent: VideoViewBase },
);

/** The viewer's own tile. In a browser it owns camera and microphone for as long as it is mounted. */
export const VideoPublisherView = componentFactory(
  'VideoPublisherView',
  ({ Parent }) =>
    class VideoPublisherView extends Parent<PublisherProps & { style: StyleInput }> {
      override render(): ReactNode {
        // Style and testID stay with the box. Passing them on as well would apply them twice.
        const { style, testID, ...props } = this.props;
        return (
          <View className={this.getRootClassName()} style={this.style(style)} testID={testID}>
            <TwilioVideoPublisherView {...props} />
          </View>
        );
      }
    },
);
