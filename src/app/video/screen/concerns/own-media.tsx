import { type Closer, mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { VisitAttendee } from '@/store';
import { get } from '@/utils';
import { MediaAccessModal } from '../../media-modals/media-access-modal';
import { loadVisitHardwareState, saveVisitHardwareState } from '../../session/hardware-state';
import {
  destroyStream,
  getMediaErrorTerm,
  getMediaStream,
  hasAccessToMedia,
} from '../../session/media-devices';
import { endDeviceNotice, isMutedByModerator } from '../../session/own-attendee';
import type { StreamEvent } from '../../session/video-types';
import { CallCore, type CallProps } from '../call-core';
import { loadAttendees } from '../load-attendees';
import { CallParticipants } from './call-participants';

interface OwnMediaState {
  /** The viewer's choice of camera and microphone is in their record, so the room may be joined. */
  shouldRenderVideo: boolean;
}

const RELOAD_ATTENDEES_MS = 3000;
/** The notice waits this long: where the permission was given before, the browser answers at once. */
const ACCESS_NOTICE_MS = 2000;

/** The viewer's own camera and microphone: the permission, the choice, and keeping that choice for the visit. */
export const OwnMedia = mixinFactory(
  'OwnMedia',
  ({ Parent }) =>
    class OwnMedia extends Parent<object, OwnMediaState> {
      _isAskingForAccess = false;
      declare _closeAccessError?: Closer;
      /** The identities under which a provider has been in the room. */
      readonly _moderators = new Set<string>();

      override resolveState(context: ResolveContext<CallProps>): Values {
        return this.own(super.resolveState(context), this.getState({ shouldRenderVideo: false }));
      }

      override componentMounted() {
        super.componentMounted();
        void this.start();
        // A phone's browser can't ask while the page is hidden.
        if (!this.isMobileBrowser) void this.primeMediaAccess();
      }

      /** The person may be coming back from the device's settings. */
      override onAppVisibilityChange(visible: boolean, state: string) {
        super.onAppVisibilityChange(visible, state);
        if (visible) void this.primeMediaAccess();
      }

      // ---------------------------------------------------------------- the choice

      async start(hasFailed = false): Promise<void> {
        const loading = loadAttendees(this, this.props.visitID);
        const { videoEnabled, audioEnabled } = await loadVisitHardwareState(
          this.props.visitID,
          this.getCurrentUserID(),
        );
        // A guest's record comes with the attendees. Without it a camera that was switched off could not stay off.
        const hasRecord = Boolean(this.getOwnAttendee()) || (await loading);
        if (!this.isMounted()) return;
        if (!hasRecord) {
          this.delay(() => this.start(true), RELOAD_ATTENDEES_MS);
          this.showToastError(this.langTerm('service_not_reached'));
          return;
        }
        if (hasFailed) this.popAllToasts();
        await this.updateOwnAttendee({
          muteVideo: !videoEnabled,
          muteAudio: !audioEnabled,
          screenShare: false,
          screenSharePaused: false,
        });
        this.setState({ shouldRenderVideo: true });
      }

      getCurrentUserID() {
        return this.getStore(({ state, selectors }) => selectors.getCurrentUserID(state)) ?? undefined;
      }

      /** As stored this moment; the state hears of a change a little later. */
      getOwnAttendee(): VisitAttendee | undefined {
        return this.getStore(({ state, selectors }) =>
          selectors.getVisitAttendeeForCurrentUser(state, this.props.visitID),
        );
      }

      updateOwnAttendee(changes: Partial<VisitAttendee>): Promise<void> {
        return this.updateAttendeeProperties([this.getCurrentUserID()], (attendee) => ({
          ...attendee,
          ...changes,
        }));
      }

      enableVideoButtonAction() {
        this.chooseMedia({ muteVideo: false });
      }

      disableVideoButtonAction() {
        this.chooseMedia({ muteVideo: true });
      }

      enableMicButtonAction() {
        this.chooseMedia({ muteAudio: false });
      }

      disableMicButtonAction() {
        this.chooseMedia({ muteAudio: true });
      }

      chooseMedia(choice: Pick<VisitAttendee, 'muteVideo' | 'muteAudio'>) {
        endDeviceNotice();
        void this.updateOwnAttendee(choice);
        this.persistVisitHardwareStates();
      }

      persistVisitHardwareStates() {
        const attendee = this.getOwnAttendee();
        if (!attendee) return;
        saveVisitHardwareState({
          visitId: this.props.visitID,
          userId: attendee.user_id,
          videoEnabled: !attendee.muteVideo,
          audioEnabled: !attendee.muteAudio,
        });
      }

      override onVideoSessionStreamCreated(event: StreamEvent) {
        super.onVideoSessionStreamCreated(event);
        const { userID, identity, sip } = event.stream;
        if (userID !== this.state.provider?.id || sip || this._moderators.has(identity)) return;
        this._moderators.add(identity);
        this.releaseModeratorMutes();
      }

      /**
       * Turns each mute by a provider into the person's own mute when a provider joins. After a reload, or
       * after a colleague has taken over, no provider knows of it any more, so it could never be lifted.
       */
      releaseModeratorMutes() {
        const { visitAttendees, currentUserIdentity } = this.state;
        if (isMutedByModerator(this.getOwnAttendee(), currentUserIdentity)) this.disableMicButtonAction();
        const muted = visitAttendees.filter(({ moderatorMuteAudio }) => moderatorMuteAudio);
        void this.updateAttendeeProperties(
          muted.flatMap(({ user_id }) => user_id ?? []),
          (attendee) => ({ ...attendee, moderatorMuteAudio: false, moderatorMuteAudioIdentities: [] }),
        );
      }

      flipCameraButtonAction() {
        const isBack = this.getOwnAttendee()?.videoSourceDirection === 'back';
        void this.updateOwnAttendee({ videoSourceDirection: isBack ? 'front' : 'back' });
      }

      shareScreen(event: 'startScreenShare' | 'pauseScreenShare' | 'resumeScreenShare') {
        this.updateMediaStats({ event });
        void this.updateOwnAttendee({ screenShare: true, screenSharePaused: event === 'pauseScreenShare' });
      }

      // ---------------------------------------------------------------- the permission

      async primeMediaAccess() {
        if (this.state.hasPermissions || this._isAskingForAccess) return;
        this._isAskingForAccess = true;
        // A browser asks in a corner of its window: until that is answered, the page says what it waits for.
        this.delay(() => this.setState({ needPermissions: true }), ACCESS_NOTICE_MS, 'accessNotice');
        const isGranted = await this.askForAccess();
        this.clearDelay('accessNotice');
        this._isAskingForAccess = false;
        if (!this.isMounted()) return;
        this.setState({ hasPermissions: isGranted, needPermissions: !isGranted });
        this.track('hasAudioVideoPermissions', isGranted ? 'success' : 'denied');
        if (!isGranted) return;
        this._closeAccessError?.();
        this.updateMediaStats({ event: 'requestPermissionsSuccess' });
        this.announcePermissions();
      }

      /** Without a camera a person can still be heard: it shows as switched off, and why is told when it fails to open. */
      async askForAccess(): Promise<boolean> {
        try {
          const { audio } = await hasAccessToMedia();
          if (this.isMobilePlatform || audio) return audio;
          this.setState({ needPermissions: true });
          this.updateMediaStats({ event: 'requestPermissions' });
          destroyStream(await getMediaStream({ audio: true }));
          return true;
        } catch (error) {
          this.handleGetMediaStreamError(error);
          return false;
        }
      }

      handleGetMediaStreamError(error: unknown) {
        this.updateMediaStats({ event: 'requestPermissionsError', error: get(error, 'name') });
        if (this.isMounted())
          this._closeAccessError = this.showToast({
            type: 'error',
            avoidSidebar: false,
            message: this.langTerm(getMediaErrorTerm(error)),
          });
      }

      /** The phone joins the room on this event. */
      announcePermissions() {
        if (!this.state.hasPermissions) return;
        this.emit('videoPublisherHasPermissions', {
          currentVisitID: this.props.visitID,
          currentUserID: this.getCurrentUserID(),
        });
      }

      /** After the person has read how to allow it. */
      askForAccessAgain() {
        if (this.isMounted()) void this.primeMediaAccess();
      }

      blockedVideoButtonAction() {
        this.showMediaAccessModal('video');
      }

      blockedMicButtonAction() {
        this.showMediaAccessModal('mic');
      }

      showMediaAccessModal(media: 'video' | 'mic') {
        this.pushModal(
          <MediaAccessModal
            media={media}
            closeButton
            layoutMode="sidebar-avoiding"
            onClose={this.askForAccessAgain}
          />,
        );
      }
    },
  { parent: CallCore, mixins: [CallParticipants] },
);
