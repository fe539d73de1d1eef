/*
 * Draws the layers around one participant's picture and keeps the state they need. The store is
 * read by connection identity rather than by user alone. The render method puts the meter, the
 * talking frame and the quality bars after the children it is given; avatar, phone, mute, touch
 * pad and pin are separate methods that it does not call. Quality events take a path of their own,
 * through a hold of three seconds, before a warning reaches the state and the callback. After a
 * return from the background the tile draws nothing once, then everything again.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Icon, IconButton, VisibilityChange } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  TouchableOpacity,
  type Values,
  View,
} from '@/framework';
import { getAttendeeName, type ID, type User, type Visit, type VisitAttendee } from '@/store';
import type { NetworkQualityEvent, VideoStream } from '../../session/video-types';
import { AudioMeter } from '../audio-meter/audio-meter';
import { CallAnalytics } from '../call-analytics';
import { maskPhoneNumber } from '../participant';
import { AudioLevelDisplay } from './audio-level-display';
import { videoViewBaseStyles } from './video-view-base-styles';

export interface VideoViewProps {
  userID: number;
  /** Absent on one's own tile. */
  stream?: VideoStream;
  fullScreen?: boolean;
  showAudioLevel?: boolean;
  showTalking?: boolean;
  showPin?: boolean;
  onPress?: Handler;
  /**
   * Runs with set true when a warning appears and with set false when it goes, also if the tile
   * unmounts while showing one, so the parent isn't left with a stale warning.
   */
  onNetworkWarningChange?: Handler<{ set: boolean }>;
}

interface VideoViewState {
  user: User | undefined;
  currentVisit: Visit | undefined;
  attendee: VisitAttendee | undefined;
  /** The connection that the tile shows. One person may be in the call twice. */
  userIdentity: ID | null;
  /**
   * Judged by connection, not by user: the tile of one's own second connection isn't local. A tile
   * without a stream is.
   */
  isLocalParticipant: boolean;
  userPinned: boolean;
  audioSinkId: string | null;
  /** From 0 to 5. */
  networkQualityLevel: number;
  showNetworkWarning: boolean;
  /** Set for one drawing, to build the picture anew. */
  isDisabled: boolean;
}

/**
 * The highest level that still counts as poor: 0 and 1 warn, 2 does not.
 */
const POOR_QUALITY = 1;
/** A warning that flickers with every report would only frighten. */
const WARNING_HOLD_MS = 3000;

/** What every participant's tile shows around the picture: avatar, badges, pin, voice and connection. */
export const VideoViewBase = componentFactory(
  'VideoViewBase',
  ({ Parent }) =>
    class VideoViewBase extends Parent<VideoViewProps, VideoViewState> {
      static override styleSheet = videoViewBaseStyles;

      /** What the last report of the connection's quality called for. */
      _isConnectionPoor = false;

      override construct() {
        super.construct();
        this.videoEventsSubscribeTo(['session', 'publisher', 'subscriber']);
      }

      override resolveState(context: ResolveContext<VideoViewProps>): Values {
        const { state, selectors, props } = context;
        const currentVisit = selectors.getCurrentVisit(state);
        const ownIdentity = selectors.getCurrentVisitVideoSessionIdentity(state);
        // The stream's identity wins, and without a stream the tile stands for one's own
        // connection. Both the quality level and the pin are looked up by this value.
        const userIdentity = props.stream?.identity ?? ownIdentity;
        const reported = userIdentity ? state.ui.currentVisit.participants[userIdentity] : undefined;
        // The Boolean test in userPinned matters when there is no identity and nobody is pinned:
        // two nulls would compare equal and mark the tile as pinned. A level that was never
        // reported becomes 0, for which no bars are drawn.
        return this.own(super.resolveState(context), {
          ...this.getState({ showNetworkWarning: false, isDisabled: false }),
          user: selectors.getUser(state, props.userID),
          currentVisit,
          attendee: selectors.getVisitAttendeeForUser(state, currentVisit, props.userID),
          userIdentity,
          isLocalParticipant: userIdentity === ownIdentity,
          userPinned:
            Boolean(userIdentity) &&
            userIdentity === selectors.getCurrentVisitVideoSessionPinnedUserIdentity(state),
          audioSinkId: selectors.getCurrentVisitVideoSessionAudioSinkId(state),
          networkQualityLevel: reported?.data?.networkQuality?.level ?? 0,
        });
      }

      override componentMounting() {
        super.componentMounting();
        this.trackLife('mounting');
      }

      override componentUnmounting() {
        this.trackLife('unmounting');
        if (this.state.showNetworkWarning)
          this.callProvidedCallback('onNetworkWarningChange', { set: false });
        super.componentUnmounting();
      }

      trackLife(action: string) {
        this.triggerAnalyticsEvent({
          action,
          actionTarget: this.getComponentName(),
          targetType: 'component',
        });
      }

      /** A phone stops the pictures of an application in the background. */
      override onNativeAppVisibilityChange(visible: boolean) {
        // Only the return to view counts. The empty drawing that follows makes componentDidUpdate
        // run, which clears the flag again.
        if (visible) this.setState({ isDisabled: true });
      }

      /** In a second drawing, since the picture is built anew only after it was gone. */
      override componentDidUpdate() {
        // The test ends the cycle: the update caused by this setState finds the flag false and
        // sets nothing more.
        if (this.state.isDisabled) this.setState({ isDisabled: false });
      }

      getSession() {
        return this.getApp()?.videoSessionManagerGetVideoSessionByVisit(this.state.currentVisit);
      }

      hasAudioTrack(trackSid: string): boolean {
        // The operator "in" throws on undefined, hence the empty object for a tile without a
        // stream, which gives false.
        return trackSid in (this.props.stream?.audioTracks ?? {});
      }

      onVideoSessionNetworkQualityChanged({ networkQualityLevel, identity }: NetworkQualityEvent) {
        if (identity === this.state.userIdentity) this.setNetworkWarning(networkQualityLevel <= POOR_QUALITY);
      }

      /**
       * Only a change of verdict touches the timer, so repeated poor reports don't push the
       * warning back. Poor at 0 s and good at 1 s shows nothing; poor from 0 s on shows the
       * warning at 3 s, and good at 10 s hides it at 13 s.
       */
      setNetworkWarning(isPoor: boolean) {
        if (isPoor === this._isConnectionPoor) return;
        this._isConnectionPoor = isPoor;
        this.clearDelay('networkWarning');
        // The connection has returned to what is already on show before the hold ran out, so
        // clearing the delay was enough.
        if (isPoor === this.state.showNetworkWarning) return;
        const show = () => {
          this.setState({ showNetworkWarning: isPoor });
          this.callProvidedCallback('onNetworkWarningChange', { set: isPoor });
        };
        this.delay(show, WARNING_HOLD_MS, 'networkWarning');
      }

      onPinUser() {
        const { userID } = this.props;
        const { userPinned, userIdentity } = this.state;
        // The event names the state before the press.
        this.getApp()?.mediaStatsManagerLogCtrlEvent({
          event: userPinned ? 'userIsPinned' : 'userIsUnPinned',
          userID,
        });
        // User ID and identity are set or cleared together. Since userPinned is derived from the
        // identity, the user ID alone would not mark this tile as pinned.
        this.getStore(({ dispatch, actions }) => {
          dispatch(actions.updateSessionVisitVideoPinnedUserID(userPinned ? null : userID));
          dispatch(actions.updateSessionVisitVideoPinnedUserIdentity(userPinned ? null : userIdentity));
        });
      }

      renderNoVideoIcon(): ReactNode {
        // The device picks the pair and fullScreen the member: a full screen tile gets 'large' on
        // mobile and 'huge' elsewhere, any other tile 'small' or 'large'.
        const [small, large] = this.isMobileView
          ? (['small', 'large'] as const)
          : (['large', 'huge'] as const);
        return (
          <View style={this.style('avatar')} testID="noVideoAvatar">
            <UserAvatar user={this.state.user} size={this.props.fullScreen ? large : small} hasShadow />
          </View>
        );
      }

      renderPhoneIcon(phoneNumber: string): ReactNode {
        return (
          <View style={this.style('phoneIconContainer')}>
            <Icon icon="fas-fa-phone" style={this.style('phoneIcon')} />
            <AdvancedText style={this.style('phoneNumberText')}>{maskPhoneNumber(phoneNumber)}</AdvancedText>
          </View>
        );
      }

      renderMuteIcon(): ReactNode {
        return (
          <Icon
            icon="fas-fa-microphone-slash"
            testID="muteBadge"
            containerStyle={this.style('muteIconContainer')}
            style={this.style('muteIcon')}
          />
        );
      }

      /** Keyboards and screen readers have the call screen's own touch area. */
      renderTouchPad(): ReactNode {
        const { onPress } = this.props;
        // The press event isn't handed on: onPress runs without arguments.
        return (
          onPress && (
            <TouchableOpacity style={this.style('touchpad')} focusable={false} onPress={() => onPress()} />
          )
        );
      }

      renderPinIcon(): ReactNode {
        const { userPinned, user } = this.state;
        if (!this.props.showPin) return null;
        // With box-none the overlay takes no touches itself, only the button in it does, so the
        // rest of the picture stays pressable.
        return (
          <View style={this.style('previewOverlay')} pointerEvents="box-none" testID="pinOverlay">
            <IconButton
              icon="fas-fa-thumbtack"
              testID="userPinButton"
              tooltip={this.langTerm(userPinned ? 'unpin_participant' : 'pin_participant', {
                name: getAttendeeName(user),
              })}
              radius={20}
              iconContainerStyle={this.style('iconWrapper')}
              iconStyle={this.style('pinIcon', userPinned && 'pinPinnedIcon')}
              onPress={this.onPinUser}
            />
          </View>
        );
      }

      renderAudioLevelMeter(): ReactNode {
        const { audioLevel, talking } = this.state;
        if (!this.props.showAudioLevel) return null;
        return (
          <AudioMeter
            audioLevel={audioLevel}
            meterStyle={this.style('audioMeter', !talking && 'transparent')}
          />
        );
      }

      renderNetworkQuality(): ReactNode {
        const level = this.state.networkQualityLevel;
        if (!level) return null;
        const count = this.styleProp<number>('NETWORK_QUALITY_BAR_COUNT');
        const height = this.styleProp<number>('NETWORK_QUALITY_CONTAINER_HEIGHT');
        // Bars are numbered from 1, so level 1 lights one bar, and their heights rise evenly to
        // the full height. With a count of 5 and a height of 20, say, level 3 gives active bars of
        // 4, 8 and 12 and inactive ones of 16 and 20.
        return (
          <View style={this.style('networkQualityContainer')} pointerEvents="none">
            {Array.from({ length: count }, (_, index) => index + 1).map((bar) => (
              <View
                key={bar}
                style={[
                  this.style(
                    'networkQualityBar',
                    bar <= level ? 'networkQualityActiveBar' : 'networkQualityInactiveBar',
                  ),
                  { height: (height * bar) / count },
                ]}
              />
            ))}
          </View>
        );
      }

      override render(children?: ReactNode): ReactNode {
        const { isDisabled, talking } = this.state;
        // Returning null takes the children out as well, and that is what lets the picture be
        // built anew in the next drawing.
        if (isDisabled) return null;
        return (
          <View className={this.getRootClassName()} style={this.style('audioContainer')}>
            {children}
            {this.renderAudioLevelMeter()}
            {this.props.showTalking && talking && (
              <View style={this.style('talking')} pointerEvents="none" testID="talking" />
            )}
            {this.renderNetworkQuality()}
          </View>
        );
      }
    },
  { mixins: [AudioLevelDisplay, VisibilityChange, CallAnalytics] },
);
