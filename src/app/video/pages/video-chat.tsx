/*
 * Shows a visit's video call, from fetching the room's session to leaving for another page. The
 * visit ID is resolved from the store, and a change to another visit drops the old call and starts
 * openCall. What is drawn follows from the state: a failure notice, a spinner or the call screen.
 * That screen reports back through callbacks, which renew the token, show errors or lead away from
 * the page. Since requests take time, their results are used only if they still belong to the
 * present visit or call.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, Icon, LoadingSpinner } from '@/app/kit';
import { type ResolveContext, type Values, View } from '@/framework';
import { pageFactory } from '@/navigation';
import { areOfOneFamily } from '@/store';
import { VideoChatTwilio } from '../screen/video-chat-twilio';
import type { SessionInfo } from '../session/video-types';
import { getVideoChatRoute } from './video-chat-route';
import { videoChatStyles } from './video-chat-styles';

interface VideoChatPageState {
  visitID: number | undefined;
  /** The room, with the visit that it belongs to. */
  call: { visitID: number; sessionInfo: SessionInfo } | null;
  /**
   * Set when an attempt brought no session information, and cleared at the start of the next one.
   */
  hasFailed: boolean;
}

pageFactory(
  videoChatStyles,
  'VideoChatPage',
  ({ Parent }) =>
    class VideoChatPage extends Parent<object, VideoChatPageState> {
      static override defaultProps = {
        noNavigatorStateFreezes: true,
        disableSceneScrolling: true,
        disableKeyboardMargin: true,
      };

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({ call: null, hasFailed: false }),
          visitID: context.selectors.getCurrentVisit(context.state)?.id,
        });
      }

      override componentMounted() {
        super.componentMounted();
        this.getStore(({ state, selectors, dispatch, actions }) => {
          if (selectors.getDeviceInstanceID(state)) return;
          // A random whole number below 2 ** 32, written in base 36, which gives at most seven
          // characters: 35 becomes "z" and 36 becomes "10".
          dispatch(actions.updateSessionDeviceInstanceID(Math.floor(Math.random() * 2 ** 32).toString(36)));
        });
        // Another page has closed the visit while this one was being opened.
        if (!this.state.visitID) void this.goHome();
      }

      /** Closes the side bar, which the call screen has pinned. */
      override componentUnmounting() {
        if (this.getApp()?.getState('sideBarSticky')) this.closeSideBar();
        super.componentUnmounting();
      }

      override renderPageHeaderBar() {
        return null;
      }

      // ---------------------------------------------------------------- the room

      /** Removes the last call before the next visit shows. Without a next one it stays, and says where its visit went. */
      onStateUpdated_visitID(visitID: number | undefined) {
        if (!visitID) return;
        this.setState({ call: null });
        void this.openCall();
      }

      /**
       * Fetches the session, records it in the store and only then hands it to the call screen. It
       * also serves the "try again" button, so it reads the visit ID from the state and takes no
       * argument.
       */
      async openCall() {
        const { visitID } = this.state;
        if (!visitID) return;
        this.setState({ hasFailed: false });
        const sessionInfo = await this.waitOn('sessionInfo', () => this.getSessionInfo(visitID));
        // Both waits in this method can outlast the page or the visit. Without this check a late
        // answer for visit 9 would put its room, or a failure notice, on the screen after the
        // store has moved on to visit 10.
        const isWanted = () =>
          this.isMounted() &&
          this.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state)) === visitID;
        if (!isWanted()) return;
        if (!sessionInfo) return this.setState({ hasFailed: true });
        this.popAllToasts();
        // This comes before `call` is set, because setting it mounts the call screen, which is to
        // start with the session already in the store.
        await this.getStore(({ dispatch, actions }) => {
          this.ensureCorrectCurrentUser();
          dispatch(actions.updateSessionVisitVideoVideoSessionID(sessionInfo.sessionID));
          return dispatch(
            actions.updateSessionVisitVideoVideoSessionProvider(sessionInfo.providerType ?? null),
          );
        });
        if (isWanted()) this.setState({ call: { visitID, sessionInfo } });
      }

      /** The room refuses a token that has expired during a long wait. The next try to join has a new one. */
      async renewToken() {
        const { call } = this.state;
        const sessionInfo = call && (await this.getSessionInfo(call.visitID));
        // Compared by identity: if another call has taken its place during the request, the new
        // token belongs to a room that is no longer shown and is dropped. A failed request leaves
        // the present call on the screen, without a failure notice.
        if (sessionInfo && call === this.state.call) this.setState({ call: { ...call, sessionInfo } });
      }

      /**
       * A failed request and an incomplete answer both end in the catch and come back as
       * undefined. openCall turns that into the failure notice, while renewToken ignores it.
       */
      async getSessionInfo(visitID: number): Promise<SessionInfo | undefined> {
        const event = { action: 'getSessionInfo', actionTarget: 'VideoChatPage', targetType: 'component' };
        this.triggerAnalyticsEvent({ ...event, value: String(visitID) });
        try {
          const { session, token, api_key, legacy_video, provider_type } =
            (await this.rarezeAPI('getVisitSessionInfo', { visitID })) ?? {};
          // An answer of null counts as an empty object and fails here too. The legacy flag and
          // the provider type may be missing.
          if (!session || !token || !api_key) throw new Error('The session information is incomplete.');
          return {
            sessionID: session,
            token,
            apiKey: api_key,
            legacyVideo: legacy_video,
            providerType: provider_type,
          };
        } catch (error) {
          // The same event as at the start of the request, but without the visit ID as its value.
          this.triggerAnalyticsEvent(event);
          this.airbrakeError('Error getting session information', error);
          return undefined;
        }
      }

      /** A parent takes part in a child's visit as its patient, and not as a guest. */
      ensureCorrectCurrentUser() {
        this.getStore(({ state, selectors }) => {
          const visit = selectors.getCurrentVisit(state);
          const patient = selectors.getVisitPatient(state, visit);
          const userID = selectors.getCurrentUserID(state);
          // The provider is ruled out before the family test, so a physician who treats their own
          // child stays the physician. If user 1 is the parent of patient 2, the session goes on
          // as user 2.
          if (!patient || userID === patient.id || userID === visit?.preferred_physician_id) return;
          if (areOfOneFamily(patient, selectors.getCurrentUser(state)))
            void this.enterSession({ currentUserID: patient.id, actsForVisit: true });
        });
      }

      // ---------------------------------------------------------------- leaving

      closeSideBar() {
        this.getApp()?.toggleSideBar(false, true);
      }

      /** Answers a function that closes the message, for when the next attempt succeeds. */
      onError(error: unknown) {
        return this.showToastError(error, undefined, true);
      }

      /**
       * Sends the event for an ended visit before going on. A cancelled visit goes straight to
       * goOn and sends none.
       */
      onCompleteVisit() {
        this.triggerAnalyticsEvent({
          action: 'visitEnded',
          actionTarget: 'videoChatPage',
          targetType: 'visit',
          trackEvent: true,
        });
        return this.goOn();
      }

      async goOn() {
        this.closeSideBar();
        // navigateNext leaves whichever page is current. If the user has already moved on when the
        // call's end is reported, going on again would skip a page.
        if (this.getNavigationService()?.getCurrentPage() === 'VideoChatPage')
          await this.navigateNext({ unasked: true });
      }

      onRequeueVisit() {
        this.closeSideBar();
        this.triggerAnalyticsEvent({
          action: 'patientRequeued',
          actionTarget: 'VideoChatPage',
          targetType: 'visit',
          value: 'patient-requeued',
          trackEvent: true,
        });
        // Names its target instead of using goOn, because the route's `next` would take a provider
        // to the visit's summary or the home page, and not to the waiting room.
        void this.navigateTo({ flow: 'providerHome', page: 'WaitingRoomPage', reset: true, unasked: true });
      }

      async onVisitRescheduled() {
        // The application and the text are taken while the page still exists. The message comes
        // last, so that it appears after the move to the home page.
        const app = this.getApp();
        const message = this.langTerm('visit_was_rescheduled');
        // Takes the visit out of the session first, as goHome alone would leave it there and the
        // next start would lead back into it.
        await this.enterSession({ visit: null });
        await this.goHome();
        app?.pushToast({ type: 'info', message, sticky: true });
      }

      /** The visit stays as it is: the next start of the application leads back into it. */
      goHome() {
        // If the store gives no answer, both flags are undefined and the way leads to the
        // provider's home page.
        const [isGuest, isPatient] =
          this.getStore(({ state, selectors }) => [
            selectors.isCurrentUserAnAttendee(state),
            selectors.isCurrentUserAPatient(state),
          ]) ?? [];
        // Guests have neither of the two home pages, so for them leaving means logging out,
        // without being asked.
        if (isGuest) return this.userLogout({ confirmation: false });
        return this.navigateTo({
          flow: isPatient ? 'patientHome' : 'providerHome',
          reset: true,
          unasked: true,
        });
      }

      // ---------------------------------------------------------------- drawing

      renderFailure(): ReactNode {
        return (
          <View style={this.style('notice')} role="alert">
            <Icon icon="fak-fa-exclamation-triangle-solid" style={this.style('warningIcon')} />
            <AdvancedText style={this.style('noticeText')}>{this.langTerm('call_not_opened')}</AdvancedText>
            <Button
              caption={this.langTerm('try_again', '{^term}')}
              actionable
              style={this.style('noticeButton')}
              onPress={this.openCall}
            />
            <Button
              caption={this.langTerm('go_to_home_page')}
              theme="white"
              style={this.style('noticeButton')}
              onPress={this.goHome}
            />
          </View>
        );
      }

      renderVideoSolution(): ReactNode {
        const { call, hasFailed } = this.state;
        // Tested before `call`, which is null after a failed opening as well: in the other order
        // the spinner would turn on and the user would have no button to try again.
        if (hasFailed) return this.renderFailure();
        if (!call)
          return <LoadingSpinner size="large" theme="contrast" containerStyle={this.style('notice')} />;
        // The key gives each visit a call screen of its own. A renewed token keeps the key, so it
        // reaches the mounted screen as a new `sessionInfo` and does not start the screen afresh.
        return (
          <VideoChatTwilio
            key={call.visitID}
            {...call}
            onError={this.onError}
            onTokenExpired={this.renewToken}
            onCompleteVisit={this.onCompleteVisit}
            onCancelVisit={this.goOn}
            onRequeueVisit={this.onRequeueVisit}
            onVisitRescheduled={this.onVisitRescheduled}
          />
        );
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('call')}>
            {this.renderVideoSolution()}
          </ContainerView>,
        );
      }
    },
  (isMobile) => ({ visit: getVideoChatRoute(isMobile) }),
);
