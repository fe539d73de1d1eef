/*
 * Shows one connection to the call: its picture, or an icon in its place, with badges for mute,
 * pin and a poor network. The outer component draws the box; the inner one builds on VideoViewBase
 * and decides what to show. It combines two sources, the stream's live tracks and the attendee
 * record in state, and which of them counts depends on whether the tile shows this very device.
 * Since tracks change in place, a stream event has to force the redraw.
 */
import type { ReactNode } from 'react';
import { componentFactory, type StyleInput, View } from '@/framework';
import { NativeCameraView } from '@/platform';
import { TwilioSubscriber } from '../../browser-media/twilio-subscriber';
import { isMutedByModerator } from '../../session/own-attendee';
import type { StreamEvent, VideoStream } from '../../session/video-types';
import { NetworkWarning } from '../network-warning/network-warning';
import { getDialledNumber, hasLiveTrack, isSharingScreen } from '../participant';
import { VideoViewBase, type VideoViewProps } from '../video-view-base/video-view-base';
import { twilioVideoSubscriberViewStyles } from './twilio-video-subscriber-view-styles';

interface SubscriberProps extends VideoViewProps {
  stream: VideoStream;
  /** False leaves the mute badge out. */
  muteIcon?: boolean;
  /**
   * Has no effect while a screen is shared, as mirrored text could not be read.
   */
  mirrorVideo?: boolean;
  /** A small, silent preview beside the participant's real tile. */
  pip?: boolean;
}

const TwilioVideoSubscriberView = componentFactory(
  'TwilioVideoSubscriberView',
  ({ Parent }) =>
    class TwilioVideoSubscriberView extends Parent<SubscriberProps> {
      static override styleSheet = twilioVideoSubscriberViewStyles;

      /** A stream's tracks change in place. */
      onVideoSessionStreamPropertyChanged({ stream }: StreamEvent) {
        // Compares ids, so that a change in one stream redraws only the tiles showing it.
        if (stream.streamId === this.props.stream.streamId) this.forceUpdate();
      }

      /** The phone shows its own camera directly: before the visit begins, its stream has no video track. */
      _showsOwnCamera(): boolean {
        return this.state.isLocalParticipant && this.isMobilePlatform;
      }

      /**
       * Needs a live video track and no switched-off camera. With muteVideo set, a stream with a
       * live camera track counts as having no video, but one that shares a screen still does, and
       * so does the viewer's other device. On a phone showing its own camera, the record alone
       * decides.
       */
      hasVideo(): boolean {
        const { stream } = this.props;
        const { attendee, isLocalParticipant } = this.state;
        if (this._showsOwnCamera()) return !attendee?.muteVideo;
        // The viewer's attendee record is about this device, and not about their second one.
        const isOwnOtherDevice =
          !isLocalParticipant &&
          stream.userID === this.getStore(({ state, selectors }) => selectors.getCurrentUserID(state));
        const isSwitchedOff = attendee?.muteVideo && !isOwnOtherDevice && !isSharingScreen(stream);
        // A live track alone is not enough, since the attendee record may already say that the
        // camera is off.
        return hasLiveTrack(stream.videoTracks) && !isSwitchedOff;
      }

      isMuted(): boolean {
        const { attendee, userIdentity, isLocalParticipant } = this.state;
        // For this device the viewer's own switch counts. For the others it is whether any audio
        // track is enabled, so a participant without an audio track shows as muted.
        const isSilent = isLocalParticipant
          ? attendee?.muteAudio
          : !hasLiveTrack(this.props.stream.audioTracks);
        return Boolean(isSilent) || isMutedByModerator(attendee, userIdentity);
      }

      renderSubscriberComponent(): ReactNode {
        if (this._showsOwnCamera()) return <NativeCameraView />;
        const { stream, pip, mirrorVideo } = this.props;
        // Cut to fit, a shared screen can't be read, and a phone that is held sideways shows a strip of a face.
        const isUpright = this.isMobileView && !this.styleProp<boolean>('LANDSCAPE');
        // A preview is cropped even when the phone lies sideways, while a larger tile is cropped
        // only in an upright mobile view. A shared screen is shown whole in both cases.
        const isCropped = (pip || isUpright) && !isSharingScreen(stream);
        return (
          <TwilioSubscriber
            stream={stream}
            pip={pip}
            mirror={mirrorVideo && !isSharingScreen(stream)}
            fitMode={isCropped ? 'cover' : 'contain'}
            audioSinkId={this.state.audioSinkId}
          />
        );
      }

      /**
       * The text names the participant by first name, or leaves the name empty while the user
       * isn't known.
       */
      renderNetworkWarning(): ReactNode {
        return (
          <NetworkWarning
            testID="networkWarningSubscriberIcon"
            message={this.langTerm('username_connection_is_unstable', {
              userName: this.state.user?.first_name ?? '',
            })}
            size={this.styleProp<number>('ICON_SIZE_XSMALL')}
            style={this.style(
              'networkWarningContainer',
              this.props.fullScreen && 'networkWarningContainerFullScreen',
            )}
          />
        );
      }

      override render(): ReactNode {
        // Hooks and state stay alive without a session; the tile just draws nothing until there is
        // one.
        if (!this.getSession()) return null;
        const { stream, muteIcon } = this.props;
        const phoneNumber = getDialledNumber(stream);
        // Compared with undefined and not tested for truth, so an identity with an empty number
        // still counts as a telephone. A caller gets the phone icon in place of the no-video icon,
        // and no pin.
        const isTelephone = phoneNumber !== undefined;
        return super.render(
          <>
            {this.renderSubscriberComponent()}
            {isTelephone ? this.renderPhoneIcon(phoneNumber) : !this.hasVideo() && this.renderNoVideoIcon()}
            {muteIcon !== false && this.isMuted() && this.renderMuteIcon()}
            {this.renderTouchPad()}
            {!isTelephone && this.renderPinIcon()}
            {this.state.showNetworkWarning && this.renderNetworkWarning()}
          </>,
        );
      }
    },
  { parent: VideoViewBase },
);

/** The tile of one connection to the call, in the box that its style gives it. */
export const VideoSubscriberView = componentFactory(
  'VideoSubscriberView',
  ({ Parent }) =>
    class VideoSubscriberView extends Parent<SubscriberProps & { style: StyleInput }> {
      override render(): ReactNode {
        // The box takes style and testID, and the inner tile gets the rest.
        const { style, testID, ...props } = this.props;
        return (
          <View className={this.getRootClassName()} style={this.style(style)} testID={testID}>
            <TwilioVideoSubscriberView {...props} />
          </View>
        );
      }
    },
);
