/*
 * Tells the viewer how the call's connection stands and restores it when it fails. The reconnect
 * button joins the room again, while a restart reconnects the session on a mobile platform and
 * elsewhere stops it, saves pending work and reloads. A provider can set off that restart on the
 * patient's side by an event on the visit's private channel, which both screens derive from the
 * same visit. Trouble shows as banners, kept in the shared `issues` list or derived from the
 * attendee's record, and as one notice in the middle, chosen from the connection status in the
 * store.
 */
import type { ReactElement, ReactNode } from 'react';
import { AdvancedText, Button, Icon, Link, LoadingSpinner } from '@/app/kit';
import { PatientReassignedModal, ProviderOnHoldModal } from '@/app/visits';
import { mixinFactory, type ResolveContext, type Values, View } from '@/framework';
import { clearPendingUnloadTasks, isMobileSafari, runPendingUnloadTasks } from '@/platform';
import { ownChannels } from '@/realtime';
import { withTimeLimit } from '@/utils';
import { restart } from '../../session/hardware-state';
import { isMutedByModerator } from '../../session/own-attendee';
import type { TwilioVideoSessionView } from '../../session/session-view';
import { RECONNECTION_ATTEMPT_TIMEOUT, TwilioSession } from '../../session/twilio-session';
import type { SessionErrorEvent, StreamEvent } from '../../session/video-types';
import { NetworkWarning } from '../../tiles/network-warning/network-warning';
import { CallCore, type CallProps, type Issue } from '../call-core';
import { CallParticipants } from './call-participants';

interface ConnectionState {
  pusherChannelName: string | undefined;
  /** The viewer's own connection is poor. */
  showNetworkWarning: boolean;
  /** The provider has just reset the patient's connection. */
  refreshingPatient: boolean;
}

/**
 * Sender and listener must use the same name. Pusher accepts events from clients only if their
 * name begins with `client-` and the channel is a private or presence one.
 */
const RESET_EVENT = 'client-reconnect-patient';
/**
 * For these five seconds the banner stands and a further reset is held back.
 */
const RESET_NOTICE_MS = 5000;
/** The restart waits no longer than this for what is being saved, such as a large file. */
const LAST_WORK_MS = 3000;
/** The video service's error code for an expired token. */
const TOKEN_EXPIRED = 20_104;

/** What the viewer is told about the connection, and the ways to get it back. */
export const CallConnection = mixinFactory(
  'CallConnection',
  ({ Parent }) =>
    class CallConnection extends Parent<object, ConnectionState> {
      /**
       * Ends the listening for the reset event; unset if the channel name wasn't known at
       * mounting.
       */
      declare _stopListening?: () => void;

      /**
       * The visit is looked up by its id, so the channel name doesn't depend on which visit is
       * current. A channel id of `abc` gives `private-visit-abc`; without one the name is
       * undefined and the screen doesn't listen.
       */
      override resolveState(context: ResolveContext<CallProps>): Values {
        const channelID = context.selectors.getVisit(context.state, this.props.visitID)?.obfuscated_id;
        return this.own(super.resolveState(context), {
          ...this.getState({ showNetworkWarning: false, refreshingPatient: false }),
          pusherChannelName: channelID ? `private-visit-${channelID}` : undefined,
        });
      }

      override componentMounted() {
        super.componentMounted();
        const { pusherChannelName, isPatient } = this.state;
        if (pusherChannelName)
          this._stopListening = ownChannels.listen(pusherChannelName, RESET_EVENT, this.onReconnectPatient);
        if (isPatient && isMobileSafari()) this.showRestartNudge();
      }

      /**
       * The retry flag lives in the store and would outlast this screen if it weren't cleared
       * here. Nothing waits for that to finish.
       */
      override componentUnmounting() {
        this._stopListening?.();
        void this.setRetrying(false);
        super.componentUnmounting();
      }

      // ---------------------------------------------------------------- reconnecting

      getSessionView() {
        return this.getReference<TwilioVideoSessionView>('twilioSessionView');
      }

      /**
       * Returns the outcome of the dispatch, so that a caller can wait for the flag before it goes
       * on.
       */
      setRetrying(isRetrying: boolean) {
        return this.getStore(({ dispatch, actions }) =>
          dispatch(actions.setUICurrentVisitWillRetryConnectionUponFailure(isRetrying)),
        );
      }

      /**
       * The flag has to be set before the room is joined, so that a failure of this very attempt
       * finds it. The timer takes it back after the time limit, however the attempt went.
       */
      async onReconnectButtonPress() {
        this.updateMediaStats({ event: 'reconnectButtonPress' });
        if (!this.getSessionView()) return;
        this.delay(() => this.setRetrying(false), RECONNECTION_ATTEMPT_TIMEOUT, 'reconnectionAttempt');
        await this.setRetrying(true);
        // Fetched anew, since the view may have gone during the wait.
        this.getSessionView()?.joinRoom();
      }

      /**
       * The inherited handling runs first for every error; an expired token is then also reported
       * to the page.
       */
      override onVideoSessionError(error: SessionErrorEvent) {
        super.onVideoSessionError(error);
        if (error.code === TOKEN_EXPIRED) this.callProvidedCallback('onTokenExpired');
      }

      /**
       * On a mobile platform the session reconnects in place, and none of the saving and reloading
       * below takes place.
       */
      async onRestart() {
        if (this.isMobilePlatform) return this.getSessionView()?.reconnect();
        // Comes before the wait, so the call doesn't run on for up to three seconds while work is
        // being saved.
        TwilioSession.stopSession();
        // What was typed a moment ago is saved first, and the browser doesn't ask before it reloads,
        // unless a note would be lost.
        const isSaved = await withTimeLimit(runPendingUnloadTasks(), LAST_WORK_MS).catch(() => false);
        // After a failed save the tasks stay registered, but the restart goes ahead all the same.
        if (isSaved) clearPendingUnloadTasks();
        restart();
      }

      /**
       * The drawers close on every press, even on one that comes during the five seconds and sends
       * nothing.
       */
      refreshPatient() {
        const { refreshingPatient, pusherChannelName = '' } = this.state;
        this.resetDrawers();
        if (refreshingPatient) return;
        this.updateMediaStats({ event: 'sendPatientReset' });
        // If the event can't be sent, neither the flag nor the banner is set, so the provider can
        // try again at once.
        if (!ownChannels.trigger(pusherChannelName, RESET_EVENT, {})) {
          this.showToastError(this.langTerm('service_not_reached'));
          return;
        }
        // Serves both as the banner's name and as the key of its text, so the two can't be renamed
        // apart.
        const subType = 'refreshing_patient_message';
        // While this is set, `chooseControls` offers `refreshPatientDisabled` in place of
        // `refreshPatient`. The timer below ends the flag and the banner together.
        this.setState({ refreshingPatient: true });
        this.addIssue({ type: 'warning', subType, message: this.langTerm(subType) });
        this.delay(() => {
          this.setState({ refreshingPatient: false });
          this.removeIssue(subType);
        }, RESET_NOTICE_MS);
      }

      onReconnectPatient() {
        // Every screen with a channel name listens, whatever the viewer's role, so the choice is
        // made here. The second test is needed because a guest may have a patient's account, and
        // must not be restarted along with the patient.
        if (!this.state.isPatient || this.state.isAttendee) return;
        this.updateMediaStats({ event: 'receivePatientReset' });
        void this.onRestart();
      }

      showRestartNudge() {
        const extra = (
          <Link
            caption={this.langTerm('click_here')}
            testID="refreshPage"
            textStyle={this.style('reportLink')}
            onPress={this.restartNudge}
          />
        );
        // `addIssue` replaces a banner of the same name, so a second call doesn't show the nudge
        // twice.
        this.addIssue({
          type: 'warning',
          subType: 'restartNudge',
          message: this.langTerm('cant_see_or_hear'),
          extra,
        });
      }

      restartNudge() {
        this.updateMediaStats({ event: 'safariProblemsNudgeRefresh' });
        return this.onRestart();
      }

      // ---------------------------------------------------------------- banners

      onVideoSubscriberVideoDisableWarning({ stream: { userID } }: StreamEvent) {
        // Comes before the test for the mobile view, so the warning is reported there too, though
        // no banner appears.
        this.reportError({ message: 'videoDisabledWarning', userID });
        if (this.isMobileView) return;
        const name =
          this.getStore(({ state, selectors }) => selectors.getUser(state, userID)?.full_name) ||
          this.langTerm(this.state.isPatient ? 'your_provider' : 'your_patient');
        // One name serves all streams: a warning about another person takes the place of the one
        // shown.
        this.addIssue({
          type: 'warning',
          subType: 'videoDisableWarning',
          message: this.langTerm('degraded_video_quality_warning', { name }),
        });
      }

      onVideoSubscriberVideoDisableWarningLifted({ stream: { userID } }: StreamEvent) {
        this.reportError({ message: 'videoDisabledWarningLifted', userID });
        // Needs no test for the mobile view, since removing a banner that isn't there leaves the
        // rest as they are.
        this.removeIssue('videoDisableWarning');
      }

      /**
       * Worked out at each rendering instead of being stored in `issues`, so the banner goes by
       * itself once the moderator unmutes this connection. Another connection of the same person
       * may stay muted.
       */
      getRealTimeIssues(): Issue[] {
        const { currentUserAttendee, currentUserIdentity } = this.state;
        if (!isMutedByModerator(currentUserAttendee, currentUserIdentity)) return [];
        return [
          {
            type: 'warning',
            subType: 'moderatorMute',
            message: this.langTerm('the_visit_officiator_has_muted_you'),
          },
        ];
      }

      /**
       * Banners are keyed by `subType`, which `addIssue` keeps unique within the stored list. The
       * derived `moderatorMute` must therefore not be added there as well. With `box-none` the
       * container lets presses through to the picture, while links in the banners still work.
       */
      renderReportMessage(): ReactNode {
        return (
          <View style={this.style('reportContainer')} pointerEvents="box-none">
            {[...this.state.issues, ...this.getRealTimeIssues()].map(({ type, subType, message, extra }) => (
              <View
                key={subType}
                role="alert"
                testID="issue-container"
                style={this.style(
                  'reportInternalContainer',
                  type === 'error' ? 'reportInternalContainerError' : 'reportInternalContainerWarning',
                )}
              >
                <AdvancedText
                  style={this.style('reportText', type === 'error' ? 'reportTextError' : 'reportTextWarning')}
                >
                  {message}
                </AdvancedText>
                {extra}
              </View>
            ))}
          </View>
        );
      }

      onNetworkWarningChange({ set }: { set: boolean }) {
        this.setState({ showNetworkWarning: set });
      }

      /**
       * Doesn't consult `showNetworkWarning`; whoever places the icon has to.
       */
      renderNetworkWarning(): ReactNode {
        return (
          <NetworkWarning
            testID="networkWarningPublisherIcon"
            message={this.langTerm('unstable_connection_try_finding_a_location')}
            size={this.styleProp<number>('ICON_SIZE_SMALL')}
            style={this.style('networkWarningContainer')}
            iconContainerStyle={this.style('networkWarningIconContainer')}
          />
        );
      }

      // ---------------------------------------------------------------- the notice in the middle of the picture

      renderDisconnectedStateMessage(): ReactNode {
        return (
          <View style={this.style('connectionStatus')} role="alert">
            <Icon icon="fak-fa-exclamation-triangle-solid" style={this.style('warningIcon')} />
            <AdvancedText style={this.style('connectionStatusText')}>
              {this.langTerm('network_lost')}
            </AdvancedText>
            <Button
              testID="reconnectButton"
              caption={this.langTerm('reconnect')}
              actionable
              style={this.style('reconnectButton')}
              onPress={this.onReconnectButtonPress}
            />
          </View>
        );
      }

      /**
       * The text speaks of a lost network, so it is left out unless the call is connecting again.
       * Presses pass through to what lies beneath.
       */
      renderLoadingSpinner(showText = false): ReactNode {
        return (
          <View style={this.style('connectionStatus')} pointerEvents="none" role="status">
            <LoadingSpinner size="large" theme="contrast" />
            {showText && (
              <AdvancedText style={this.style('connectionStatusText')}>
                {this.langTerm('network_lost_trying_reconnect')}
              </AdvancedText>
            )}
          </View>
        );
      }

      renderRequeuedNotice(): ReactNode {
        const { visit, provider, isAttendee } = this.state;
        const notice = {
          inline: true,
          autoClose: false,
          pointerEvents: 'none',
          attendee: isAttendee,
        } as const;
        // Tells who put the visit back. With provider 2, a `last_requeued_by` of 2 means that the
        // provider did it and shows the hold notice; any other value shows the reassignment.
        return visit?.last_requeued_by === visit?.preferred_physician_id ? (
          <ProviderOnHoldModal {...notice} />
        ) : (
          <PatientReassignedModal {...notice} patient={!isAttendee} provider={provider} buttons={[]} />
        );
      }

      /**
       * The order of the tests decides which single notice wins. A connected patient whose visit
       * was requeued passes them all and gets the requeued notice; the provider of that visit gets
       * none.
       */
      renderStateNotice(): ReactNode {
        const { state } = this;
        const isShown = !state.suspendVideoChat && (state.active || state.requedAndWaitingForProvider);
        // The notice that asks for the permission stands there instead.
        if (state.needPermissions) return null;
        if (!isShown || this.isWaiting('endVisit')) return this.renderLoadingSpinner();
        // Must come before the tests of the status: until a first attempt has been made, a
        // `DISCONNECTED` status is no lost network, and a plain spinner is shown.
        if (!state.currentVisitHasAttemptedInitialConnection) return this.renderLoadingSpinner();
        if (state.currentVisitConnectionStatus === 'DISCONNECTED')
          return this.renderDisconnectedStateMessage();
        if (state.currentVisitConnectionStatus === 'CONNECTING') return this.renderLoadingSpinner(true);
        return state.requedAndWaitingForProvider && !state.isProvider && this.renderRequeuedNotice();
      }

      /**
       * The notice layer follows the session view and so lies over it. It is drawn even when there
       * is no session view, and `box-none` leaves the picture open to presses around the notice.
       */
      generateVideoStateComponents(sessionView: ReactElement | false): ReactNode {
        return (
          <>
            {sessionView}
            <View style={this.style('noticeLayer')} pointerEvents="box-none">
              {this.renderStateNotice()}
            </View>
          </>
        );
      }
    },
  { parent: CallCore, mixins: [CallParticipants] },
);
