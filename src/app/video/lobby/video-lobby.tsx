/*
 * Shows the person their own camera picture while the core opens camera and microphone, then lets
 * them switch either one and join. The buttons toggle the core, whose listeners write the outcome
 * into the component's state, and rendering follows from that: placeholders while pending,
 * controls once granted, advice when denied. Visit, people and link parameters come from the store
 * through resolveState. Mounting starts the hardware; unmounting or the end of the visit releases
 * it.
 */
import type { ReactNode } from 'react';
import { Button, Logo } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import { componentFactory, type ResolveContext, ScrollView, Text, type Values, View } from '@/framework';
import { links } from '@/platform';
import {
  getGuarantorID,
  type ID,
  type IntentParams,
  isProviderUser,
  isVisitOver,
  type User,
  type Visit,
  type VisitType,
} from '@/store';
import { TwilioHelper } from '../browser-media/twilio-helper';
import { type ControlHandlers, VideoControlButtonBar } from '../screen/control-bar/video-control-button-bar';
import { saveVisitHardwareState } from '../session/hardware-state';
import { endDeviceNotice, reportDeviceError } from '../session/own-attendee';
import { PresenceChannel } from '../session/presence-channel';
import { getVideoLibrary } from '../session/twilio-session';
import { HardwareAdvice } from './hardware-advice';
import { getLinkedVisitID } from './pretest';
import { Skeleton } from './skeleton';
import { VideoCoreWeb } from './video-core';
import { videoLobbyStyles } from './video-lobby-styles';

interface VideoLobbyProps {
  /** For an invited guest: once the microphone works, the provider is asked to let them in. */
  requiresPermission?: boolean;
}

interface VideoLobbyState {
  visit: Visit | undefined;
  /**
   * Falls back to the link's visit_id while no visit is current, so it can be set although visit
   * is undefined.
   */
  visitId: ID | undefined;
  visitType: VisitType | undefined;
  /** As whom the person will be in the call: a parent takes part as their child. */
  participant: User | undefined;
  /** The patient for a provider, the provider for everybody else. */
  otherParty: User | undefined;
  /**
   * Stored by the lobby check on arrival if the service gave one. Without it no outcome is
   * reported.
   */
  previsitArrivalId: ID | null;
  /**
   * The parameters of the link, from which requestPermission takes its three values.
   */
  permissionParams: IntentParams;
  practiceSupportNumber: string;
  videoEnabled: boolean;
  audioEnabled: boolean;
  /**
   * Follows the microphone: a camera failure alone leaves it as it is, so "granted" can go
   * together with videoEnabled being false.
   */
  hardwarePermissionState: 'pending' | 'granted' | 'denied';
  hardwareError?: unknown;
}

/** In a phone's browser, before the call: the person sees themselves, sets camera and microphone, and joins. */
export const VideoLobby = componentFactory(
  'VideoLobby',
  ({ Parent }) =>
    class VideoLobby extends Parent<VideoLobbyProps, VideoLobbyState> {
      static override styleSheet = videoLobbyStyles;

      /**
       * One core for the life of the component. Its listeners are the way back into the state, so
       * nothing here needs to wait for a result from it.
       */
      readonly _core: VideoCoreWeb = new VideoCoreWeb(() => getVideoLibrary(this), {
        onStateChange: (...change) => this.onVideoCoreStateChange(...change),
        // The camera going off arrives as no track and becomes an empty list. The picture is
        // mirrored, as people expect of their own image.
        onLocalVideoTrack: (track) =>
          this.attachTracks(track ? [track] : [], { fit: 'cover', mirror: true, identity: 'self' }),
        onLocalVideoEnabledChange: (videoEnabled) => this.chooseHardware({ videoEnabled }),
        onLocalAudioEnabledChange: (audioEnabled) => this.chooseHardware({ audioEnabled }),
        // When the camera fails, the core first switches video off, which runs chooseHardware and
        // its endDeviceNotice, and then calls this. In the reverse order that call would come
        // after the new report.
        onCameraError: (error) => reportDeviceError(this, 'video', error),
      });

      override resolveState(context: ResolveContext<VideoLobbyProps>): Values {
        const { state, selectors } = context;
        const visit = selectors.getCurrentVisit(state);
        const currentUser = selectors.getCurrentUser(state);
        const patient = selectors.getUser(state, visit?.patient_id);
        const permissionParams = selectors.getIntentParams(state);
        // Both flags start as true to match the core's own starting flags. The core flips its own
        // copy, so a different start here would leave the buttons showing the opposite of what
        // they do.
        return this.own(super.resolveState(context), {
          ...this.getState({ videoEnabled: true, audioEnabled: true, hardwarePermissionState: 'pending' }),
          visit,
          visitId: visit?.id ?? getLinkedVisitID(permissionParams, 'visit_id'),
          visitType: selectors.getVisitType(state, visit?.visit_type_id),
          participant: patient && getGuarantorID(patient) === currentUser?.id ? patient : currentUser,
          otherParty: selectors.getUser(
            state,
            isProviderUser(currentUser) ? visit?.patient_id : visit?.preferred_physician_id,
          ),
          previsitArrivalId: selectors.getCurrentVisitVideoSessionLobbyArrivalId(state),
          permissionParams,
          practiceSupportNumber: selectors.getPracticePreferenceValue(state, 'support_phone_number'),
        });
      }

      override componentMounted() {
        super.componentMounted();
        // Saves the starting choice too, for a person who joins without touching a button.
        this.persistVisitHardwareStates();
        this.reportAppState();
        // Not awaited: success and failure both come back through onVideoCoreStateChange.
        void this._core.acquireHardware();
      }

      override componentUnmounting() {
        super.componentUnmounting();
        // Also covers leaving while the devices are still opening: the core is then no longer
        // "acquiring" and won't report "ready" afterwards.
        this._core.destroy();
      }

      /** Releases camera and microphone, and leaves the lobby, once the visit is over. */
      onStateUpdated_visit(visit: Visit | undefined): void {
        if (!isVisitOver(visit)) return;
        // The devices go off before the navigation starts. The second destroy on unmounting finds
        // the core idle already, so it reports no further change.
        this._core.destroy();
        void this.navigateTo({ flow: 'attendee', page: 'AttendeeThanksPage', reset: true, unasked: true });
      }

      presenceChannelGetChannelName(): string {
        return `presence-visit-${this.getState('channelID')}`;
      }

      /**
       * The presence channel is held just while the app is visible; the change is logged in both
       * directions.
       */
      override onAppVisibilityChange(visible: boolean, state: string) {
        this.getApp()?.mediaStatsManagerLogCtrlEvent({ event: 'visibilityChanged', state });
        if (visible) this.presenceChannelSubscribe();
        else this.presenceChannelUnsubscribe();
      }

      /**
       * Logs each change of the core, but acts on two of them. "acquiring" and "idle" leave the
       * state alone, so releasing the devices doesn't bring up the advice.
       */
      onVideoCoreStateChange(state: string, priorState: string, error?: unknown): void {
        const event = {
          event: 'videoCoreStateChange',
          state,
          priorState,
          error: error && { error: String(error) },
        };
        // The error goes into the log as text, for example "NotAllowedError: Permission denied".
        this.getApp()?.mediaStatsManagerLogCtrlEvent(event);
        if (state === 'ready') {
          this.setState({ hardwarePermissionState: 'granted' });
          // Asked at this point and not on mounting, so the provider isn't called on for a guest
          // whose microphone fails.
          if (this.props.requiresPermission) this.requestPermission();
        } else if (state === 'failed') {
          endDeviceNotice();
          // Can also follow "granted", if the microphone fails later on. The core has released the
          // camera as well by then.
          this.setState({ hardwarePermissionState: 'denied', hardwareError: error });
          this.sendArrivalOutcome(false);
        }
      }

      /**
       * Runs for a press on a button and for a camera that failed. The choice names just the
       * device that changed, and the other flag stays.
       */
      chooseHardware(choice: { videoEnabled?: boolean; audioEnabled?: boolean }): void {
        endDeviceNotice();
        this.setState(choice);
        this.persistVisitHardwareStates();
      }

      persistVisitHardwareStates(): void {
        const { visitId, participant, videoEnabled, audioEnabled } = this.state;
        // Stored under the participant and not the signed-in user: a parent's choice is kept under
        // the child as whom they take part.
        saveVisitHardwareState({ visitId, userId: participant?.id, videoEnabled, audioEnabled });
      }

      // Neither of the next two requests may keep a person from their visit; each reports its own failure.

      requestPermission(): void {
        // A missing parameter is sent as an empty string; String() alone would turn it into the
        // word "undefined".
        const { visit_id, membership_id, token } = this.state.permissionParams;
        this.rarezeAPI('requestPermissionAttendee', {
          visit_id: String(visit_id ?? ''),
          membership_id: String(membership_id ?? ''),
          token: String(token ?? ''),
        }).catch(() => undefined);
      }

      /**
       * Failure is reported when the microphone fails, success not before the person joins.
       * Working hardware alone reports nothing.
       */
      sendArrivalOutcome(isSuccessful: boolean): void {
        const { visitId, previsitArrivalId } = this.state;
        // The report needs both IDs, as it refers to one arrival at one visit.
        if (!visitId || !previsitArrivalId) return;
        this.rarezeAPI('lobbyPretestOutcome', { visitId, previsitArrivalId, isSuccessful }).catch(
          () => undefined,
        );
      }

      joinVisit() {
        // Not awaited, so a slow answer doesn't hold up joining.
        this.sendArrivalOutcome(true);
        // Within the "visit" flow the person goes straight to the call; from elsewhere they go to
        // the attendees' waiting page, with a reset.
        return this.navigateTo(
          this.getNavigationService()?.getCurrentFlow() === 'visit'
            ? { flow: 'visit', page: 'VideoChatPage' }
            : { flow: 'attendee', page: 'AttendeeWaitingPage', reset: true },
        );
      }

      callSupport() {
        return links.callNumber(this.state.practiceSupportNumber);
      }

      /**
       * The name of a handler says what a press will do. With the camera on and the microphone off
       * the result has the keys disableVideo and enableMic. Both names for a device call the same
       * toggle.
       */
      getButtonControls(): ControlHandlers {
        const { videoEnabled, audioEnabled } = this.state;
        return {
          [videoEnabled ? 'disableVideo' : 'enableVideo']: () => this._core.toggleVideo(),
          [audioEnabled ? 'disableMic' : 'enableMic']: () => this._core.toggleAudio(),
        };
      }

      renderHeading(): ReactNode {
        const { visit, visitType, otherParty } = this.state;
        const name = otherParty?.full_name;
        const kind = visitType?.name ?? this.langTerm('general_visit');
        // With a visit and a known name, the title is the kind of visit and "with", then the name
        // on a new line. Without a name the "with" is dropped; without a visit the kind is too.
        return (
          <>
            <Logo theme="color" containerStyle={this.style('logo')} imageStyle={this.style('logoImage')} />
            <Text role="heading" style={this.style('title')}>
              {visit && (name ? `${kind} ${this.langTerm('with')}\n` : kind)}
              <Text style={this.style('name')}>{name}</Text>
            </Text>
          </>
        );
      }

      renderVideoPreview(): ReactNode {
        const { participant, videoEnabled } = this.state;
        // The media container stays mounted while the camera is off, and the avatar is laid over
        // it. Rendering one or the other would remove the element that tracks are shown in.
        return (
          <View style={this.style('preview')}>
            <View ref={this.captureReference('mediaContainer')} style={this.style('picture')} />
            {!videoEnabled && (
              <View testID="lobbyAvatar" style={this.style('avatarCover')}>
                <UserAvatar user={participant} size="large" hasShadow />
              </View>
            )}
            <Text numberOfLines={1} style={this.style('nameTag')}>
              {participant?.full_name}
            </Text>
          </View>
        );
      }

      /**
       * Rendered once access is granted, so nobody can join or toggle a device while the core is
       * still opening them.
       */
      renderActions(): ReactNode {
        return (
          <>
            <VideoControlButtonBar testID="lobbyControlButtonBar" {...this.getButtonControls()} />
            <Button
              testID="lobbyJoinVisit"
              eventID="lobbyJoinVisit"
              caption={this.langTerm('join_visit_now')}
              style={this.style('join')}
              onPress={this.joinVisit}
            />
            <Button
              type="link"
              testID="lobbyContactSupport"
              eventID="lobbyContactSupport"
              caption={this.langTerm('contact_support')}
              rightIcon="fal-fa-user-headset"
              rightIconStyle={this.style('supportIcon')}
              onPress={this.callSupport}
            />
          </>
        );
      }

      /** The shapes stand where the controls will, so nothing moves when those come. */
      renderSkeletonLoaderView(): ReactNode {
        return (
          <>
            <View style={this.style('circles')}>
              <Skeleton variant="circular" width={50} height={50} />
              <Skeleton variant="circular" width={50} height={50} />
            </View>
            <Skeleton width="100%" height={60} />
            <Skeleton width="70%" height={30} />
          </>
        );
      }

      /**
       * Serves both "pending" and "granted". The preview keeps its place in the tree across that
       * change, so a picture that arrives before the microphone is ready survives it.
       */
      renderHardwareSuccessView(): ReactNode {
        const isGranted = this.state.hardwarePermissionState === 'granted';
        return (
          <ScrollView contentContainerStyle={this.style('success')}>
            <View style={this.style('heading')}>
              {isGranted ? this.renderHeading() : <Skeleton width={110} height={30} />}
            </View>
            {this.renderVideoPreview()}
            <View style={this.style('actions')}>
              {isGranted ? this.renderActions() : this.renderSkeletonLoaderView()}
            </View>
          </ScrollView>
        );
      }

      override render(): ReactNode {
        const { hardwarePermissionState, hardwareError } = this.state;
        // The advice replaces the whole lobby, preview and join button included; its support
        // button makes the same call as the lobby's.
        return (
          <View testID="videoLobby" style={this.style('container')}>
            {hardwarePermissionState === 'denied' ? (
              <HardwareAdvice error={hardwareError} onContactSupport={this.callSupport} />
            ) : (
              this.renderHardwareSuccessView()
            )}
          </View>
        );
      }
    },
  { mixins: [PresenceChannel, TwilioHelper] },
);
