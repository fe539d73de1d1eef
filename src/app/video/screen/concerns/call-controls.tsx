/*
 * Builds the part of the call screen that draws the control bar and its menu and binds every
 * button to a method. resolveState merges local flags with facts from the store. getControlButtons
 * passes that state to chooseControls and turns the names it answers into handlers for the bar.
 * Visibility is a loop: showControls schedules hideControls, which either hides the bar or calls
 * showControls again. Handlers not written here are inherited, such as reassignVisit from
 * HandingOver and onEndVisit from CallEnding.
 */
import type { ReactNode } from 'react';
import { HelpModal } from '@/app/chrome';
import { PopupMenu } from '@/app/kit';
import { type Handler, mixinFactory, type ResolveContext, type Values, View } from '@/framework';
import { isInsightsOverlayEnabled } from '../../insights/insights-flag';
import { CallCore, type CallProps } from '../call-core';
import { chooseControls } from '../call-rules';
import type { ControlName } from '../control-bar/control-buttons';
import { type ControlHandlers, VideoControlButtonBar } from '../control-bar/video-control-button-bar';
import { VideoMenuDrawer } from '../menu-drawer/video-menu-drawer';
import { ReportAProblemModal } from '../report-a-problem-modal/report-a-problem-modal';
import { CallConnection } from './call-connection';
import { HandingOver } from './handing-over';
import { MutedReminder } from './muted-reminder';
import { OwnMedia } from './own-media';
import { PhoneCall } from './phone-call';

/**
 * controlsVisible, popupVisible and enableVideoInsightsOverlay are changed here through setState.
 * The other three are derived from the store in resolveState, so a change to them has to go
 * through the store.
 */
interface ControlsState {
  /**
   * True for one connection in the current visit, and for none.
   */
  isAlone: boolean;
  controlsVisible: boolean;
  /** The desktop's "more" menu is open. */
  popupVisible: boolean;
  /**
   * Needs both a patient as the current user and the practice's preference; for anyone else the
   * preference has no effect.
   */
  hidePatientEndCall: boolean;
  enableVideoInsightsOverlay: boolean;
  videoInsightsPaneActive: boolean;
}

/**
 * Also the interval of the retry: while something keeps the controls on screen, hideControls looks
 * again after this time.
 */
const HIDE_CONTROLS_MS = 2000;

/** The bar of controls with its menu: what its buttons do, and when it gets out of the picture's way. */
export const CallControls = mixinFactory(
  'CallControls',
  ({ Parent }) =>
    class CallControls extends Parent<object, ControlsState> {
      /**
       * A plain field, so changing it renders nothing by itself; hideControls reads it when the
       * delay has run out.
       */
      _isMouseOver = false;

      override resolveState(context: ResolveContext<CallProps>): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          ...this.getState({
            controlsVisible: true,
            popupVisible: false,
            enableVideoInsightsOverlay: false,
          }),
          isAlone: selectors.getCurrentVisitConnections(state).length <= 1,
          hidePatientEndCall:
            selectors.isCurrentUserAPatient(state) &&
            selectors.getPracticePreferenceValue(state, 'feature_flag_hide_patient_end_call_button'),
          videoInsightsPaneActive: state.ui.videoInsightsPaneActive,
        });
      }

      /**
       * The controls are visible from the start; showControls is called for the delay that first
       * hides them. The insights flag is fetched without waiting, so that overlay stays off until
       * the answer is there.
       */
      override componentMounted() {
        super.componentMounted();
        this.showControls();
        void this.initInsights();
      }

      // ---------------------------------------------------------------- showing and hiding

      showControls() {
        this.setState({ controlsVisible: true });
        this.delay(this.hideControls, HIDE_CONTROLS_MS, 'hideControls');
      }

      /** Not from under the mouse or the keyboard. */
      hideControls(): void {
        const focussed = this.getReference<HTMLElement>('controls')?.querySelector<HTMLElement>(':focus');
        // A button that was clicked with the mouse usually has focus without matching
        // :focus-visible, so it doesn't hold the controls; one reached with the Tab key does.
        if (this._isMouseOver || this.state.isReminding || focussed?.matches(':focus-visible')) {
          // Starts another round. Focus that moves away calls nothing here, so without a new delay
          // the controls would stay on screen.
          this.showControls();
          return;
        }
        // No key may press unseen what was clicked. On a phone, the screen reader would lose its place.
        if (!this.isMobileView) focussed?.blur();
        this.setState({ controlsVisible: false });
      }

      onMainVideoMouseOver() {
        // Repeated events while the pointer is already over the picture change nothing. In the
        // mobile view the field is never set here, which makes onMainVideoMouseOut do nothing as
        // well.
        if (this.isMobileView || this._isMouseOver) return;
        this._isMouseOver = true;
        this.showControls();
      }

      onMainVideoMouseOut() {
        if (!this._isMouseOver) return;
        this._isMouseOver = false;
        // Gives the full two seconds from the moment the pointer leaves.
        this.showControls();
      }

      // ---------------------------------------------------------------- the buttons

      getControlButtons(): ControlHandlers {
        // The Record type demands a handler for each ControlName, so a new button can't be
        // forgotten here. Paired names may share one handler: showStats and hideStats both call
        // the same toggle.
        const actions: Record<ControlName, Handler> = {
          showStats: this.enableStatsPane,
          hideStats: this.enableStatsPane,
          enableVideo: this.enableVideoButtonAction,
          disableVideo: this.disableVideoButtonAction,
          blockedVideo: this.blockedVideoButtonAction,
          enableMic: this.enableMicButtonAction,
          disableMic: this.disableMicButtonAction,
          blockedMic: this.blockedMicButtonAction,
          flipCamera: this.flipCameraButtonAction,
          // Wrapped, because shareScreen has to be told which of the three buttons was pressed.
          startScreenShare: () => this.shareScreen('startScreenShare'),
          pauseScreenShare: () => this.shareScreen('pauseScreenShare'),
          resumeScreenShare: () => this.shareScreen('resumeScreenShare'),
          startSip: this.startSIPCall,
          disconnectSip: this.stopSIPCall,
          refreshPatient: this.refreshPatient,
          refreshPatientDisabled: this.refreshPatient,
          requeuePatient: this.reassignVisit,
          endCall: this.endVisitButtonAction,
          moreButton: this.moreButtonAction,
        };
        // isMobileView isn't part of the state, so it is added for the choice.
        const names = chooseControls({ ...this.state, isMobileView: this.isMobileView });
        // Only the chosen names become props of the bar: ['enableMic', 'endCall'] gives an object
        // with those two handlers and nothing for the rest.
        return Object.fromEntries(names.map((name) => [name, actions[name]]));
      }

      override enableMicButtonAction() {
        super.enableMicButtonAction();
        this.stopMutedReminder();
      }

      override disableMicButtonAction() {
        super.disableMicButtonAction();
        this.armMutedReminder();
      }

      endVisitButtonAction() {
        // With isUserAction true, onEndVisit asks a provider or patient to confirm first, while an
        // attendee leaves without a question.
        this.onEndVisit({ isUserAction: true, cancel: false });
      }

      async initInsights() {
        this.setState({ enableVideoInsightsOverlay: await isInsightsOverlayEnabled() });
      }

      /**
       * Switches the pane on or off, whatever the name says. The new value goes to the store and
       * comes back through resolveState, which then lets the other button be chosen.
       */
      enableStatsPane() {
        const isActive = !this.state.videoInsightsPaneActive;
        this.getStore(({ dispatch, actions }) => dispatch(actions.updateUIVideoInsightsPaneActive(isActive)));
      }

      // ---------------------------------------------------------------- the menu

      moreButtonAction() {
        if (this.isMobileView) this.showVideoMenuDrawer();
        else this.setState({ popupVisible: !this.state.popupVisible });
      }

      closePopup() {
        // Sets false instead of toggling, so a close reported twice, by onClose and by an outside
        // click, can't open the menu again.
        this.setState({ popupVisible: false });
      }

      reportAProblem() {
        this.pushModal(<ReportAProblemModal layoutMode="sidebar-avoiding" />);
      }

      contactSupport() {
        // This method also serves the menu drawer, so the drawers are reset before the modal is
        // pushed.
        this.resetDrawers();
        this.pushModal(<HelpModal layoutMode="sidebar-avoiding" />);
      }

      settingButtonAction() {
        this.resetDrawers();
        this.pushModal('VideoSettingsModal', { layoutMode: 'sidebar-avoiding' });
      }

      /**
       * The drawer is opened according to isMobileView, but its settings button depends on
       * isMobilePlatform; the two are separate values.
       */
      override renderVideoMenuDrawer(): ReactNode {
        return (
          <VideoMenuDrawer
            showSettingsButton={!this.isMobilePlatform}
            isProvider={this.state.isProvider}
            onCloseVideoMenuDrawer={this.resetDrawers}
            onOpenVideoSettings={this.settingButtonAction}
            onReportAProblem={this.reportAProblem}
            onContactSupport={this.contactSupport}
            onReassignVisit={this.reassignVisit}
            onRefreshPatient={this.refreshPatient}
            onStartSIPCall={this.startSIPCall}
          />
        );
      }

      /**
       * A click inside leaves the menu open; only one reported as outside closes it here.
       */
      renderPopup(): ReactNode {
        const look = { iconStyle: this.style('popupMenuIcon'), captionStyle: this.style('popupMenuCaption') };
        const items = [
          {
            ...look,
            caption: this.langTerm('report_problem_modal_title'),
            testID: 'reportAProblem',
            icon: 'fal-fa-comment-alt-exclamation',
            onPress: this.reportAProblem,
          },
          {
            ...look,
            caption: this.langTerm('contact_support'),
            testID: 'contactSupport',
            icon: 'fal-fa-user-headset',
            onPress: this.contactSupport,
          },
        ];
        return (
          <View style={this.style('popupMenuContainer')} testID="videoMorePopup">
            <PopupMenu
              renderInline
              items={items}
              onClose={this.closePopup}
              onClick={(_event, isOutside) => isOutside && this.closePopup()}
            />
          </View>
        );
      }

      /**
       * The 'controls' reference is where hideControls looks for focus. The menu is drawn inside
       * the same View, so focus in the menu keeps the controls visible too.
       */
      renderControlBar(): ReactNode {
        return (
          <View ref={this.captureReference('controls')} onFocus={this.showControls}>
            <VideoControlButtonBar
              {...this.getControlButtons()}
              muteButtonRef={this.captureReference('muteButton')}
            />
            {this.state.popupVisible && this.renderPopup()}
          </View>
        );
      }
    },
  { parent: CallCore, mixins: [OwnMedia, MutedReminder, CallConnection, PhoneCall, HandingOver] },
);
