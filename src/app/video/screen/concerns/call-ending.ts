import { CLOSE_RESULT } from '@/app/kit';
import { type Closer, mixinFactory } from '@/framework';
import { clearPendingUnloadTasks } from '@/platform';
import { type DrawerResult, isAttendeeUser, isVisitCanceled, isVisitOver, type VisitAttendee } from '@/store';
import { withTimeLimit } from '@/utils';
import { CallCore } from '../call-core';
import { VisitPoll } from './visit-poll';

interface Ending {
  /** False: the service has reported the end. */
  isUserAction: boolean;
  cancel: boolean;
  /** The page stays, and shows the provider's summary. */
  showSummary?: boolean;
}

/** A guest leaves even when the service can't be told. */
const LEAVE_LIMIT_MS = 4000;

/** Ends or cancels the call, after asking where a person decides it, and tells the page exactly once. */
export const CallEnding = mixinFactory(
  'CallEnding',
  ({ Parent }) =>
    class CallEnding extends Parent {
      _hasEnded = false;
      /** The viewer's own cancellation is under way: its echo from the service must not end the call before the reason is stored. */
      _cancelling = false;
      declare _closeEndCallNotice?: Closer;

      hasVisitEnded(): boolean {
        return this._hasEnded;
      }

      onEndVisit(ending: Ending) {
        const { visit, isAttendee } = this.state;
        if (!ending.isUserAction && ending.cancel && this._cancelling) return;
        if (isAttendee || !ending.isUserAction) return this.finish(ending);
        if (!visit || this._closeEndCallNotice || this.isWaiting('endVisit')) return;
        this._cancelling = ending.cancel;
        if (ending.cancel && this.isMobileView) this.showCancelVisitDrawer(visit);
        else this.confirmEnding(ending);
      }

      confirmEnding(ending: Ending) {
        const { isProvider } = this.state;
        const question =
          `${isProvider ? 'provider' : 'patient'}_are_you_sure_${ending.cancel ? 'cancel' : 'end'}_visit` as const;
        this._closeEndCallNotice = this.showConfirmModal({
          title: this.langTerm(`${question}_title`),
          message: this.langTerm(`${question}_message`),
          layoutMode: 'sidebar-avoiding',
          confirmButtonTestID: 'confirm-end-visit',
          onConfirm: () => {
            this._closeEndCallNotice = undefined;
            this.popAllToasts();
            if (isProvider) {
              this.triggerAnalyticsEvent({
                action: 'providerEndedVisit',
                actionTarget: 'videoChatPage',
                targetType: 'visit',
                trackEvent: true,
              });
            }
            if (ending.cancel) return this.showCancelReasonModal();
            this.updateMediaStats({ event: 'endVisit' });
            this.finish(ending);
          },
          onClose: ({ result }) => {
            // Called once more when the modal has faded away.
            if (result === CLOSE_RESULT.confirmed) return;
            this._closeEndCallNotice = undefined;
            this.stopCancelling();
          },
        });
      }

      override showCancelReasonModal() {
        const { visit } = this.state;
        if (!visit) return;
        this.pushModal('VisitCancelReasonModal', {
          visit,
          layoutMode: 'sidebar-avoiding',
          autoClose: false,
          beforeSubmit: () => this.endCall({ isUserAction: true, cancel: true }),
          onClose: this.stopCancelling,
        });
      }

      override onCancelVisitDrawerResult({ action }: DrawerResult) {
        // The failure has been shown, and the call goes on.
        if (action === 'submit') this.endCall({ isUserAction: true, cancel: true }).catch(() => undefined);
      }

      onStateUpdated_drawerType(type: string | null, previous: string | null | undefined) {
        if (previous === 'cancelVisit' && type !== previous && !this.state.drawerResult)
          this.stopCancelling();
      }

      /** The other side may have canceled while the viewer was thinking it over. */
      stopCancelling() {
        if (!this._cancelling) return;
        this._cancelling = false;
        if (this.isMounted() && isVisitCanceled(this.state.visit))
          this.finish({ isUserAction: false, cancel: true });
      }

      onStateUpdated_currentUserAttendee(attendee: VisitAttendee | undefined) {
        if (attendee?.status === 'removed' && this.isMounted())
          this.finish({ isUserAction: false, cancel: false });
      }

      /** Ends the call in the way of the viewer's role. A failure is shown, and the call goes on. */
      finish(ending: Ending): void {
        const showSummary = this.state.isProvider && !this.isMobileView;
        this.endCall({ ...ending, showSummary }).catch(() => undefined);
      }

      /** Rejects, after showing why, when the service refuses the end. */
      async endCall(ending: Ending): Promise<void> {
        const { visit, isAttendee } = this.state;
        if (!visit || this._hasEnded) return;
        this.track('endCall', ending.cancel);
        this._closeEndCallNotice?.();
        if (isAttendee) return this.leaveAsAttendee(ending);
        if (isVisitOver(visit)) {
          // Takes away the message that an earlier try had failed: the visit has ended all the same.
          void this.attempt('endVisit', () => undefined, [visit, ending.cancel]);
        } else {
          this._cancelling = ending.cancel;
          await this.runNamedAction('endVisit', visit, ending.cancel).catch((error) => {
            this.stopCancelling();
            throw error;
          });
        }
        if (this.leaveRoom()) void this.reportEnding(ending);
      }

      /** The visit goes on without a guest. They are signed out last: the way to their farewell page depends on who they are. */
      async leaveAsAttendee(ending: Ending) {
        const { currentUser, currentUserAttendee } = this.state;
        if (!currentUser || !this.leaveRoom()) return;
        const app = this.getApp();
        if (currentUserAttendee?.status !== 'removed') {
          const removal = this.rarezeAPI('removeVisitAttendee', {
            visitID: this.props.visitID,
            attendeeID: currentUser.id,
          });
          await withTimeLimit(removal, LEAVE_LIMIT_MS).catch(() => {
            // Otherwise the sign-out would wait for this request again, and report unsaved changes.
            if (isAttendeeUser(currentUser)) clearPendingUnloadTasks();
          });
        }
        await this.reportEnding(ending);
        if (isAttendeeUser(currentUser)) await app?.logout({ navigate: false });
      }

      /** Answers false when the call had ended already, as when both sides end it at the same moment. */
      leaveRoom(): boolean {
        if (this._hasEnded) return false;
        this._hasEnded = true;
        this._cancelling = false;
        this.stopVisitTimer();
        this.setState({ suspendVideoChat: true });
        return true;
      }

      async reportEnding({ isUserAction, cancel, showSummary }: Ending) {
        if (showSummary) this.setState({ renderSummary: true });
        else await this.callProvidedCallback(cancel ? 'onCancelVisit' : 'onCompleteVisit', [isUserAction]);
      }
    },
  { parent: CallCore, mixins: [VisitPoll] },
);
