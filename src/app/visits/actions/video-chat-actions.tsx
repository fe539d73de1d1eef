import moment from 'moment';
import { type Closer, mixinFactory, type ResolveContext, type Toast, type Values } from '@/framework';
import { type MissingViewerError, openAppStoreForMimeTypeSupport, runPendingUnloadTasks } from '@/platform';
import {
  type ID,
  isVisitImpending,
  nameFirst,
  type StoreState,
  type User,
  type Visit,
  type VisitAttendee,
} from '@/store';
import { withTimeLimit } from '@/utils';
import { CancelVisitModal } from '../canceling/cancel-visit-modal';
import { changeVisitState, isCardError, isOwnCall, type VisitTransition } from './change-visit-state';
import { storeVisitChanges } from './store-visit-changes';

export interface AttendeeRequest {
  attendee?: VisitAttendee;
}

/** How long a summary waits for unsaved notes. An upload can take longer, and isn't part of it. */
const LAST_WORK_LIMIT_MS = 4000;

interface VideoChatActionsState {
  /** The first visit in the signed-in provider's queue. */
  nextVisit?: Visit;
  nextPatient?: User;
}

const needsViewer = (error: unknown): error is MissingViewerError =>
  error instanceof Error && 'needExternalApplication' in error;

/** Moves a visit through its life: starts, ends, cancels and requeues it, admits its guests, opens its summary. */
export const VideoChatActions = mixinFactory(
  'VideoChatActions',
  ({ Parent }) =>
    class VideoChatActions extends Parent<object, VideoChatActionsState> {
      /** Set while the question whether to cancel is on screen. */
      declare _closeCancelVisitNotice?: Closer;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const visits = selectors.getVisitsBySegmentForCurrentUser(state, selectors.getQueue(state));
        const nextVisit = this.getNextVisit({ visits });
        return this.own(super.resolveState(context), {
          nextVisit,
          nextPatient: selectors.getVisitPatient(state, nextVisit),
        });
      }

      getNextVisit({ visits = [] }: { visits?: readonly Visit[] }): Visit | undefined {
        return visits[0];
      }

      // ---------------------------------------------------------------- starting

      /** Starts the visit and enters its call. Reports its own failures. */
      async startVisit(visit: Visit, isPatient = false, navigate = true): Promise<void> {
        if (navigate && !(await this.mayLeave())) return;
        const asked = this.getStore()?.getState().data.session;
        let begun: Visit | undefined;
        try {
          // A parent can have a visit for each child, and their record names only one of them.
          if (!isPatient && (await this._isInOtherCall(visit))) return;
          begun = await this.runTransitionAction('startVisit', visit, isPatient);
          if (begun) return await this._enterCall(begun, asked, navigate);
          // The card page is about whom the person acts for, which may still be another child.
          if (isPatient) await this.enterSession({ currentUserID: visit.patient_id, actsForVisit: true });
          await this.navigateTo({ flow: 'preAuth' });
        } catch (error) {
          const call = begun;
          if (!call || isPatient) return void this.showToastError(error);
          // The visit has begun, and its row has left the list: this notice leads into the call.
          const onPress = () => this.startVisit(call, false, navigate);
          this.tellOfCall(call, { caption: this.langTerm('join_visit'), onPress });
        }
      }

      /** A provider has one call at a time. */
      async _isInOtherCall(visit: Visit): Promise<boolean> {
        const currentID = (await this.rarezeAPI('getUser', {}))?.current_user?.current_visit_id;
        if (!currentID || currentID === visit.id) return false;
        this.showToastError(this.langTerm('error_provider_already_has_active_visit'));
        return true;
      }

      /** Enters the call, unless the person has turned to another patient since `asked`. */
      async _enterCall(
        visit: Visit,
        asked: StoreState['data']['session'] | undefined,
        navigate: boolean,
      ): Promise<void> {
        await storeVisitChanges(this.getStore(), visit, {});
        // Reads the reason that the patient gave last.
        const isInSession = await this.loadVisitIntoSession(visit, { asked, force: true });
        if (!navigate) return;
        if (!isInSession) return void this.tellOfCall(visit);
        // It names the tab from which the call was entered. The call's side bar would go by it.
        await this.getApp()?.removeIntentParams(['areaMode']);
        await this.navigateTo({ flow: 'visit', reset: true });
      }

      /** Tells a viewer who is elsewhere that the other side waits in the call. */
      tellOfCall(visit: Visit, action?: Toast['action']) {
        const patient = this.getStore(({ state, selectors }) => selectors.getVisitPatient(state, visit));
        const message = nameFirst(this.langTerm('visit_under_way'), patient);
        return this.showToast({ type: 'info', message, sticky: true, outlastsPages: !action, action });
      }

      /** Answers the visit as it is stored afterwards; nothing when a patient lacks a card, which the card page explains. */
      async startVisitAction(visit: Visit, isPatient = false): Promise<Visit | undefined> {
        const stored = () =>
          this.getStore(({ state, selectors }) => selectors.getVisit(state, visit)) ?? visit;
        this.triggerAnalyticsEvent({
          action: 'videoChatJoin',
          actionTarget: 'waitingTime',
          targetType: 'visit',
          value: visit.submitted_at ? moment().diff(visit.submitted_at, 'minutes') : 0,
        });
        // The visit has started already when the person comes back into its call.
        const userID = this.getStore(({ state, selectors }) => selectors.getCurrentUserID(state));
        if (isPatient ? !isVisitImpending(visit) : isOwnCall(visit, userID)) return stored();
        try {
          await changeVisitState(this, visit, isPatient ? 'begin_impending' : 'initiate');
        } catch (error) {
          if (isCardError(error)) return undefined;
          throw error;
        }
        return stored();
      }

      // ---------------------------------------------------------------- ending

      async endVisitAction(visit: Visit, cancel = false): Promise<void> {
        await changeVisitState(this, visit, cancel ? 'cancel' : 'end');
      }

      async rescheduleVisitAction(visit: Visit | undefined): Promise<void> {
        if (visit) await changeVisitState(this, visit, 'reschedule');
      }

      async requeueVisitAction(id: Visit['id'], transition: VisitTransition): Promise<void> {
        await changeVisitState(this, { id }, transition);
        void this.resetVisit();
      }

      /** Cancels the visit and returns to the waiting room. Rejects, after a toast, when the service refuses. */
      async endVisitAndGoHome(visit: Visit): Promise<void> {
        await this.runTransitionAction('endVisit', visit, true);
        await this.navigateTo({ flow: 'providerHome', page: 'WaitingRoomPage', reset: true });
      }

      /** Leaves no visit and no patient selected. */
      async resetVisit(): Promise<void> {
        this.getStore(({ state, actions, dispatch }) => {
          const { sidebarTab: _, ...intentParams } = state.ui.intentParams;
          dispatch(actions.updateUIIntentParams(intentParams));
        });
        await this.enterSession({
          visit: null,
          selectedUserID: null,
          currentlySelectedPatientID: null,
          currentlySelectedVisitID: null,
        });
      }

      // ---------------------------------------------------------------- canceling

      /**
       * Asks whether to cancel, answers what was said, and after a yes asks for the reason. With `skipDialog` the
       * reason is stored already, and the visit is canceled at once.
       */
      async cancelVisit(visit: Visit, skipDialog = false): Promise<boolean | undefined> {
        if (this._closeCancelVisitNotice) return false;
        if (!skipDialog) return this.showCancelConfirmDialog(visit);
        await this.endVisitAndGoHome(visit);
        return undefined;
      }

      showCancelConfirmDialog(visit: Visit): Promise<boolean> {
        return new Promise((resolve) => {
          this._closeCancelVisitNotice = this.pushModal(
            <CancelVisitModal
              visit={visit}
              onConfirm={() => {
                resolve(true);
                this.showCancelReasonModal(visit);
              }}
              // Told of every close: No, Escape and the back button too.
              onClose={() => {
                this._closeCancelVisitNotice = undefined;
                resolve(false);
              }}
            />,
          );
        });
      }

      showCancelReasonModal(visit: Visit | undefined): void {
        if (!visit) return;
        this.getApp()?.pushModal('VisitCancelReasonModal', {
          visit,
          beforeSubmit: () => this.endVisitAndGoHome(visit),
          layoutMode: 'sidebar-avoiding',
          autoClose: false,
        });
      }

      // ---------------------------------------------------------------- in the call

      /** A lost log entry must not disturb the call. */
      async logVideoEventAction(
        visitID: ID | null | undefined,
        event: { type: string; data?: object },
      ): Promise<void> {
        if (!visitID) return;
        try {
          await this.rarezeAPI('logVisitEvent', { ...event, visitID });
        } catch (error) {
          console.error('A call event could not be logged: ', error);
        }
      }

      async subscribeToChannelAction(channel: string): Promise<void> {
        await this.getStore()?.multiDispatchUpdate({
          data: { session: { notificationChannels: [{ channel, channelType: 'practice' }] } },
        });
      }

      attendeeRequestAllowAction({ attendee }: AttendeeRequest): Promise<void> {
        return this._answerAttendee(attendee, 'allowed');
      }

      attendeeRequestDenyAction({ attendee }: AttendeeRequest): Promise<void> {
        return this._answerAttendee(attendee, 'removed');
      }

      /** The service admits a guest by the id of the invitation, and removes one by the id of the user. */
      async _answerAttendee(attendee: VisitAttendee | undefined, status: 'allowed' | 'removed') {
        if (!attendee?.visit_id) {
          console.warn('Attendee not found');
          return;
        }
        const { id, visit_id: visitID, user_id, user_agent: attendeeAgent } = attendee;
        await (status === 'allowed'
          ? this.rarezeAPI('allowVisitAttendee', { visitID, attendeeID: id, attendeeAgent })
          : this.rarezeAPI('removeVisitAttendee', { visitID, attendeeID: user_id! }));
        await this.getStore()?.multiDispatchUpdate({ data: { visit_attendees: [{ ...attendee, status }] } });
      }

      // ---------------------------------------------------------------- the summary

      async downloadPDFSummaryAction(visit: Visit, isPatient = false): Promise<void> {
        // The service makes it from the notes that it has, and some were typed a moment ago.
        await withTimeLimit(runPendingUnloadTasks(), LAST_WORK_LIMIT_MS).catch(() => undefined);
        const answer = await this.rarezeAPI('downloadVisitSummaryPDF', { visit, isPatient });
        if (!answer) return;
        await this.openFile(answer.document).catch((error: unknown) => {
          if (!needsViewer(error)) throw error;
          this.gotoAppStoreForFileTypeSupport(error);
        });
      }

      /** Downloads the summary and opens it. Reports its own failures. */
      async downloadVisitSummary(visit: Visit | undefined, isPatient = false): Promise<void> {
        if (visit) await this.runNamedAction('downloadPDFSummary', visit, isPatient).catch(() => {});
      }

      gotoAppStoreForFileTypeSupport({ contentType, fileExtension }: MissingViewerError): void {
        this.showConfirmModal({
          title: this.langTerm('support_needed'),
          message: this.langTerm('external_app_needed_to_open_this_file'),
          onConfirm: () =>
            openAppStoreForMimeTypeSupport(contentType, fileExtension).catch((error: unknown) => {
              const isExplained = error instanceof Error && 'unknownAppForSupport' in error;
              this.showAlertModal({
                title: this.langTerm('error'),
                message: isExplained ? error.message : this.langTerm('unable_to_open_app_store'),
              });
            }),
          onDeny: () => {
            this.showToastError(this.langTerm('there_was_error_while_trying_open_summary'));
          },
        });
      }
    },
);
