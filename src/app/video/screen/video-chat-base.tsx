/*
 * Lays out the call screen over CallCore and the concerns mixed in with it, which supply most of
 * the state and handlers used here. State is resolved from the store together with three local
 * layout values, and render then picks between the video area and the summary. Inside the video
 * area the pictures come first, followed by the name, controls, chat preview and waiting bar that
 * lie over them. The navigation bar reports its opening and closing back, and that decides whether
 * tiles can be pinned and whether the chat preview shows.
 */
import type { ReactNode } from 'react';
import { ChartDrawer } from '@/app/chart';
import { ChatPanel, TextChatPreview } from '@/app/chat';
import { AdvancedText, Button } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import {
  componentFactory,
  getMediaAsset,
  Image,
  type ResolveContext,
  TouchableOpacity,
  type Values,
  View,
} from '@/framework';
import { isAndroid } from '@/platform';
import { isVisitActive, isVisitPending, isVisitSubmitted } from '@/store';
import { VideoPermissionsModal } from '../media-modals/video-permissions-modal';
import { canPin } from '../tiles/participant';
import { VideoPublisherView } from '../tiles/publisher-view/video-publisher-view';
import { VideoSubscriberView } from '../tiles/subscriber-view/video-subscriber-view';
import { CallCore, type CallProps } from './call-core';
import { AttendeeAdmission } from './concerns/attendee-admission';
import { CallControls } from './concerns/call-controls';
import { CallLifecycle } from './concerns/call-lifecycle';
import { VisitStates } from './concerns/visit-states';
import { VideoNavigationBar } from './navigation-bar/video-navigation-bar';
import { VisitSummaryModal } from './visit-summary-modal/visit-summary-modal';

interface LayoutState {
  sideBarIsOpen: boolean;
  /**
   * Withholds the cancel button in the waiting bar from patients only; a provider or a guest keeps
   * it whatever the preference says.
   */
  forbidPatientCancellations: boolean;
  /** The tab that the navigation bar is asked to open. */
  activeNavButton: number | null;
  /**
   * Follows what the navigation bar reports, whereas activeNavButton is what this screen asks of
   * it, so the two can differ for a moment.
   */
  isNavigationOpen: boolean;
  showChatPreview: boolean;
}

/** The call screen. Its subclass gives it the room as its children; the concerns beside this file give it its behaviour. */
export const VideoChatBase = componentFactory(
  'VideoChatBase',
  ({ Parent }) =>
    class VideoChatBase extends Parent<object, LayoutState> {
      override resolveState(context: ResolveContext<CallProps>): Values {
        const { state, selectors } = context;
        // The side bar and the cancellation preference are read from the store at each resolve, so
        // they must not be set locally. The other three belong to this screen, and the values
        // given to getState are their starting ones.
        return this.own(super.resolveState(context), {
          ...this.getState({ activeNavButton: null, isNavigationOpen: false, showChatPreview: true }),
          sideBarIsOpen: state.ui.sideBarIsOpen,
          forbidPatientCancellations: Boolean(
            selectors.getVisitTypePreference(state, 'forbid_patient_cancelations', false),
          ),
        });
      }

      /**
       * Both the subscriber tiles and the own tile ask this, so the pin appears and vanishes on
       * them together with the controls. An open navigation tab takes it away even while the
       * controls are visible.
       */
      isPinnable(): boolean {
        const { controlsVisible, isNavigationOpen } = this.state;
        return controlsVisible && !isNavigationOpen && canPin(this.getStreams());
      }

      /** A patient whose provider is joining has nothing to wait for or to cancel, unless that provider has gone again. */
      hasWaitingBar(): boolean {
        // The controls, the chat overlay and renderCallLayers all ask this, so the raised styles
        // and the bar itself stay in step. For a patient who is no guest and whose provider is not
        // missing, the bar shows only while the visit is submitted; a provider, a guest or a
        // patient whose provider is missing sees it as long as the visit is pending.
        const { visit, isPatient, isAttendee, isProviderMissing } = this.state;
        return isPatient && !isAttendee && !isProviderMissing
          ? isVisitSubmitted(visit)
          : isVisitPending(visit);
      }

      // ---------------------------------------------------------------- the pictures

      /** One person fills the screen. The others' tiles stay, hidden, since in a browser they play the sound. */
      renderSubscribers(): ReactNode {
        // Other people's pictures wait for an active visit, while the own picture already shows
        // during a pending one.
        if (!this.state.videoSessionReady || !isVisitActive(this.state.visit)) return null;
        // Tiles are matched with the displayed stream by object identity, so getDisplayedStream
        // has to return one of the very objects in getSubscriberStreams. With no match every tile
        // gets the hide style, and none has the mainTile test ID or a pin.
        const displayed = this.getDisplayedStream();
        return this.getSubscriberStreams().map((stream) => (
          <VideoSubscriberView
            key={`subscriber-view-${stream.streamId}`}
            testID={stream === displayed ? 'mainTile' : undefined}
            stream={stream}
            userID={stream.userID}
            style={this.style(stream === displayed ? 'subscriber' : 'hide')}
            fullScreen
            muteIcon={false}
            showPin={stream === displayed && this.isPinnable()}
            onPress={this.showControls}
          />
        ));
      }

      renderPublisher(): ReactNode {
        const {
          visit,
          currentUser,
          activeOrPending,
          videoSessionReady,
          hasPermissions,
          isAlone,
          sideBarIsOpen,
        } = this.state;
        // Without permissions there is no camera picture to show; renderCallLayers puts the
        // permissions modal up when needPermissions is set.
        if (!currentUser || !activeOrPending || !videoSessionReady || !hasPermissions) return null;
        const { pinnedUserIdentity, currentUserIdentity } = this.state;
        // The check that a pinned identity exists matters: with nobody pinned and the own identity
        // not yet known, two undefined values would otherwise count as equal and maximize the
        // tile.
        const isPinned =
          canPin(this.getStreams()) &&
          Boolean(pinnedUserIdentity) &&
          pinnedUserIdentity === currentUserIdentity;
        // The own picture fills the screen when pinned, before the visit is active, or when nobody
        // else is there. In an active visit with a second person and no pin all three are false,
        // so it shrinks to the small tile.
        const isMaximized = isPinned || !isVisitActive(visit) || isAlone;
        // Before the visit is active the tile is drawn with published false, so the user sees a
        // full-size preview of themselves first. On Android it also takes the publisherHidden
        // style while the side bar is open.
        return (
          <VideoPublisherView
            testID="ownTile"
            userID={currentUser.id}
            style={this.style(
              isMaximized ? 'publisherMaximized' : 'publisherMinimized',
              sideBarIsOpen && isAndroid() && 'publisherHidden',
            )}
            fullScreen={isMaximized}
            published={isVisitActive(visit)}
            showPin={this.isPinnable()}
            onPress={this.showControls}
            onError={this.onVideoPublisherError}
            onNetworkWarningChange={this.onNetworkWarningChange}
          />
        );
      }

      // ---------------------------------------------------------------- what lies over them

      renderPendingControls(): ReactNode {
        // Tells the user whom they are waiting for and offers to cancel. A patient is shown the
        // provider, a provider the patient, and a guest the provider while the visit is submitted
        // and the patient afterwards.
        const { visit, isPatient, isAttendee, patient, provider, forbidPatientCancellations } = this.state;
        // Until the visit begins, a guest waits for the provider, too: the patient is there.
        const lacksProvider = isAttendee ? isVisitSubmitted(visit) : isPatient;
        // An empty name falls back to the general term just as a missing one does, so the sentence
        // never has a gap in it.
        const full_name = lacksProvider
          ? provider?.full_name_with_prefix || this.langTerm('your_provider', '{^term}')
          : patient?.full_name || this.langTerm('patient');
        // Either request blocks the button, so a second press cannot start another cancellation
        // while the first is under way.
        const isBusy = this.isWaiting('requeueVisit', 'endVisit');
        return (
          <View style={this.style('waitingBar')} testID="pending-controls">
            <UserAvatar user={lacksProvider ? provider : patient} size="small" />
            <AdvancedText style={this.style('waitingText')} role="status">
              {this.langTerm('waiting_for_provider_to_join_call', { full_name })}
            </AdvancedText>
            {!(isPatient && forbidPatientCancellations) && (
              <Button
                eventID="chatCancel"
                testID="cancelRequeueVisit"
                caption={this.langTerm('cancel')}
                disabled={isBusy}
                waiting={isBusy}
                internalContainerStyle={this.style('cancelButton')}
                captionStyle={this.style('cancelCaption')}
                onPress={() => this.onEndVisit({ isUserAction: true, cancel: true })}
              />
            )}
          </View>
        );
      }

      /** Names the patient: a provider may see two children of a family one after the other. */
      _renderPatientName(): ReactNode {
        const { patient, isAttendee } = this.state;
        const name = patient?.full_name;
        // A guest does not get the name, and without a name the whole strip is left out instead of
        // showing an unfinished sentence.
        if (!name || isAttendee) return null;
        return (
          <View style={this.style('visitOf')} pointerEvents="none">
            <AdvancedText style={this.style('visitOfText')} testID="visitOf" numberOfLines={1}>
              {this.langTerm('visit_of_name', { name })}
            </AdvancedText>
          </View>
        );
      }

      renderRarezeLogo(): ReactNode {
        // The logo takes no pointer events, so a press on it reaches the picture beneath, whose
        // onPress brings up the controls.
        return (
          <View style={this.style('logoContainer')} pointerEvents="none">
            <Image
              testID="rareze-logo"
              source={getMediaAsset('rareze-video-logo')}
              style={this.style('logo')}
            />
          </View>
        );
      }

      /** The controls stay in the page while they are invisible, so that a screen reader can always reach them. */
      renderControls(): ReactNode {
        const { controlsVisible } = this.state;
        // With box-none, presses between the buttons fall through to the tiles. Once the controls
        // are hidden the container takes none at all, or an unseen button could be pressed by
        // accident.
        return (
          <View
            testID="controls-container"
            style={this.style(
              'controlsContainer',
              this.hasWaitingBar() && 'controlsContainerPending',
              !controlsVisible && 'controlsHidden',
            )}
            pointerEvents={controlsVisible ? 'box-none' : 'none'}
          >
            {this.renderControlBar()}
          </View>
        );
      }

      renderChatOverlay(): ReactNode {
        // Presses beside the messages pass through to the picture; one on a message goes to
        // onChatMessagePress. The pending style makes allowance for the waiting bar.
        return (
          <View
            role="log"
            pointerEvents="box-none"
            style={this.style('chatOverlayContainer', this.hasWaitingBar() && 'chatOverlayContainerPending')}
          >
            <TextChatPreview onMessagePress={this.onChatMessagePress} />
          </View>
        );
      }

      /**
       * The order counts: later siblings are drawn over earlier ones unless a style says
       * otherwise, so the pictures have to stay first and the controls after them.
       */
      renderCallLayers(): ReactNode {
        const { active, needPermissions, showNetworkWarning } = this.state;
        return (
          <>
            {this.renderSubscribers()}
            {this.renderPublisher()}
            {this.renderReportMessage()}
            {active && this.renderRarezeLogo()}
            {this._renderPatientName()}
            {this.renderPhoneCall()}
            {this.renderControls()}
            {this.isMobileView && this.state.showChatPreview && this.renderChatOverlay()}
            {this.hasWaitingBar() && this.renderPendingControls()}
            {needPermissions && (
              <View style={this.style('inlineOverlayContainer')} pointerEvents="box-none">
                <VideoPermissionsModal
                  inline
                  modalStyle={this.style('permissionsModal')}
                  onClose={this.askForAccessAgain}
                />
              </View>
            )}
            {showNetworkWarning && this.renderNetworkWarning()}
          </>
        );
      }

      renderVideo(children: ReactNode): ReactNode {
        // The touch area comes before the children and the layers so that it lies beneath them and
        // does not catch their presses. It also reacts to focus, which lets someone with a
        // keyboard bring up the controls. Suspending the chat removes the layers but keeps the
        // children.
        return (
          <View
            testID="video-container"
            style={this.style('videoComponent')}
            onPointerMove={this.onMainVideoMouseOver}
            onMouseLeave={this.onMainVideoMouseOut}
          >
            <TouchableOpacity
              role="button"
              aria-label={this.langTerm('show_call_controls')}
              style={this.style('touchArea')}
              onPress={this.showControls}
              onFocus={this.showControls}
            />
            {children}
            {!this.state.suspendVideoChat && this.renderCallLayers()}
          </View>
        );
      }

      onVideoNavigationBarTabSelected() {
        // A tab opened while another is still closing would otherwise see the pending delay bring
        // the chat preview back over it.
        this.clearDelay('chatPreview');
        this.setState({ isNavigationOpen: true, showChatPreview: false });
      }

      onVideoNavigationBarTabClosed() {
        // Resetting the asked-for tab to null makes the next press on a chat message a change from
        // null to 0 again; if it stayed at 0, setting it once more would change nothing.
        this.setState({ isNavigationOpen: false, activeNavButton: null });
        const closing = this.styleProp<number>('DEFAULT_ANIMATION_DURATION');
        // The preview returns only after the closing animation. The key must be the one that
        // onVideoNavigationBarTabSelected clears.
        this.delay(() => this.setState({ showChatPreview: true }), closing, 'chatPreview');
      }

      /** Opens the chat, which is the first tab wherever there is one. */
      onChatMessagePress() {
        // Only the request is set here; isNavigationOpen follows when the bar calls
        // onViewSelected.
        this.setState({ activeNavButton: 0 });
      }

      renderNavigationBar(): ReactNode {
        // An unread count that is zero or missing gives no bubble.
        const { activeNavButton, visit } = this.state;
        return (
          <VideoNavigationBar
            activeButton={activeNavButton}
            showNotificationBubble={Boolean(visit?.chat_unread_message_count)}
            renderChat={(handlers) => <ChatPanel {...handlers} />}
            renderChart={() => <ChartDrawer />}
            onViewSelected={this.onVideoNavigationBarTabSelected}
            onViewClosed={this.onVideoNavigationBarTabClosed}
          />
        );
      }

      override render(children?: ReactNode): ReactNode {
        // Without a visit only the drawers are drawn. With one, the summary takes the place of the
        // video, while in the mobile view the navigation bar stays beside either.
        const { visit, renderSummary } = this.state;
        return (
          <View
            className={this.getRootClassName()}
            style={this.style('baseContainer', renderSummary && 'summaryGround')}
          >
            {visit && !renderSummary && this.renderVideo(children)}
            {visit && this.isMobileView && this.renderNavigationBar()}
            {visit && renderSummary && (
              <VisitSummaryModal
                layoutMode="content-area"
                onComplete={this.checkNextPatient}
                onReturn={this.completeTheVisit}
                // Nothing lies behind the summary, so Escape must not close it.
                onClose={() => false}
              />
            )}
            {this.renderDrawers()}
          </View>
        );
      }
    },
  { parent: CallCore, mixins: [CallLifecycle, CallControls, AttendeeAdmission, VisitStates] },
);
