/*
 * Connects the app with the web UI that shows the review: on mount the page submits, cancels or
 * hands over, depending on the flow it was opened in. `submit` compares the visit with what was
 * reviewed, lets `decideSubmission` choose the steps and has `submitVisitAction` run them in
 * order. `onCancel` asks first when a request or an appointment would be lost. Both paths end in
 * navigation or in a `problem`, which `render` shows in place of the spinner.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { InsuranceActions } from '@/app/billing';
import { BasePage } from '@/app/chrome';
import { AdvancedText, Button, ContainerView, LoadingSpinner, NavigationButtons } from '@/app/kit';
import { CheckInSuccessModal, cancelVisit, changeVisitState, VisitCancelReasonModal } from '@/app/visits';
import type { ResolveContext, Values } from '@/framework';
import type { TermKey } from '@/language';
import { pageFactory } from '@/navigation';
import {
  findOutsideAppointmentID,
  isVisitPendingSubmission,
  isVisitUnsubmitted,
  type PriceFlow,
  type Store,
  type User,
  type Visit,
} from '@/store';
import { sleep } from '@/utils';
import { changeWishedTime } from '../../request/change-visit';
import { getEstimatedDuration } from '../../request/create-visit';
import { handOverToReview, startOverQuestion, summarizeReview } from '../../request/review';
import { HOME, VISIT_LIST } from '../../request/routes';
import { decideSubmission, type SubmissionStep } from '../../request/submission';
import { centeredPageStyles } from '../request-page-styles';
import { visitConfirmationRoutes } from './routes';

interface VisitConfirmationState {
  visit: Visit | undefined;
  provider: User | undefined;
  /** The time that the patient has reviewed. */
  scheduledAt: string | number | null | undefined;
  /**
   * Terms set by the visit type or else by the practice. When there are none, `submitVisitAction`
   * uses a general text.
   */
  visitConfirmationVerbiage: string | undefined;
  priceFlow: PriceFlow;
  /** What could not be done. */
  problem: TermKey | null;
}

const SUCCESS_TIME = 1500;

/** The web UI shows the review. This page hands over to it, and submits or cancels when it returns. */
pageFactory(
  centeredPageStyles,
  'VisitConfirmationPage',
  ({ Parent }) =>
    class VisitConfirmationPage extends Parent<object, VisitConfirmationState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const visit = selectors.getCurrentVisit(state);
        // The time comes from the intent parameters, then from the session, then from the visit,
        // so a newly chosen time wins over the one already stored in the visit. An empty string
        // counts as absent because of `||`.
        return this.own(super.resolveState(context), {
          ...this.getState({ problem: null }),
          visit,
          provider: selectors.getCurrentVisitProvider(state),
          scheduledAt:
            (state.ui.intentParams['scheduledAt'] as string | undefined) ||
            state.data.session.visit.scheduledAt ||
            visit?.scheduled_at,
          visitConfirmationVerbiage:
            selectors.getCurrentVisitTypeCustomVerbiage(state, 'visit_confirmation') ??
            selectors.getCurrentPracticeCustomVerbiage(state, 'visit_confirmation'),
          priceFlow: selectors.getVisitPriceFlow(state, visit),
        });
      }

      override componentMounted() {
        super.componentMounted();
        // A link could submit a visit without its patient's consent: only their press in the review counts.
        const isOwnPress = this.getApp()?.takeWebUIReturn();
        // The cancel flow needs no such press, since `onCancel` asks before it cancels. A submit
        // flow without the press shows the review again.
        if (this.isCurrentFlow('nuvCancelVisit')) this.onCancel();
        else if (this.isCurrentFlow('nuvSubmitVisit') && isOwnPress) void this.submit();
        else this.switchToNUV();
      }

      onStateUpdated_priceFlow(priceFlow: PriceFlow) {
        const visit = this.getState('visit');
        if (priceFlow !== 'pending' || !visit) return;
        // The failure is shown, and the visit keeps the price that it had.
        this.runNamedAction(
          'getVisitPrice',
          visit,
          visit.visit_type_id,
          visit.patient_id,
          visit.preferred_physician_id,
        ).catch(() => undefined);
      }

      switchToNUV(): void {
        // Without a visit, or when `handOverToReview` gives a falsy result, the list of visits
        // opens, so that the patient is not left at the spinner.
        const hasReview = this.getState('visit') && handOverToReview(this, this.props.routeInfo?.flow);
        if (!hasReview) void this.navigateTo(VISIT_LIST);
      }

      // ---------------------------------------------------------------- submitting

      async submit(): Promise<void> {
        const store = this.getStore();
        const { visit, scheduledAt } = this.getState();
        if (!store || !visit) return this.setState({ problem: 'visit_not_submitted' });
        const { reviewed } = store.getState().data.session.visit;
        // With no stored summary there is nothing to compare, and the visit counts as reviewed.
        // Otherwise the visit and time must still give the same summary, or the patient would
        // submit something other than what they saw.
        const isAsReviewed = !reviewed || reviewed === summarizeReview(visit, scheduledAt);
        const submission = decideSubmission(visit, scheduledAt, isAsReviewed);
        // The strings end the submission here; past the switch `submission` is the list of steps.
        // An unscheduled visit one hour ahead yields the step `schedule`, while the same visit one
        // hour ago is `late` and leads to the choice of another time.
        switch (submission) {
          case 'sent':
            return void this.navigateNext();
          case 'impossible':
            return this.setState({ problem: 'visit_not_submitted' });
          case 'changed':
            return this.setState({ problem: 'visit_changed_in_review' });
          case 'late': {
            const message = this.langTerm('error_visit_schedule_already_taken');
            return void this.navigateTo({ flow: 'nuvEditVisitDateTime', toast: { type: 'error', message } });
          }
        }
        this.triggerAnalyticsEvent({
          action: 'complete',
          actionTarget: 'form',
          targetType: 'visit',
          trackEvent: true,
        });
        try {
          // Runs `submitVisitAction`. After a failure the page stays with the problem, and its
          // button leads back to the review.
          await this.runTransitionAction('submitVisit', store, visit, submission);
        } catch {
          return this.setState({ problem: 'visit_not_submitted' });
        }
        // Judged by the visit as read at the start of `submit`, not by one read anew after the
        // steps. Its ID is selected in the session before the move to the `visit` flow.
        if (isVisitUnsubmitted(visit)) {
          await this.enterSession({ currentlySelectedVisitID: visit.id });
          await this.navigateTo({ flow: 'visit', reset: true });
          return;
        }
        const close = this.pushModal(
          <CheckInSuccessModal needsPatientConfirmation={visit.needs_patient_confirmation === true} />,
        );
        // The page closes the modal itself after this wait, and takes the visit out of the session
        // before it goes home.
        await sleep(SUCCESS_TIME);
        close?.();
        await this.enterSession({ visit: null });
        await this.navigateTo(HOME);
      }

      /** Each step stores its own change, so that another try after a failure does only the steps that are left. */
      async submitVisitAction(store: Store, visit: Visit, steps: readonly SubmissionStep[]): Promise<void> {
        const { scheduledAt, visitConfirmationVerbiage, provider } = this.getState();
        const terms = visitConfirmationVerbiage ?? this.langTerm('visit_confirmation_terms');
        // The agreement is recorded before the first step, so a failure here means that no step
        // has run. Another try records it again.
        await this.rarezeAPI('createVisitTermsAgreement', { visitID: visit.id, terms });
        // `moment` reads undefined as now and null as an invalid date, so `move` and
        // `changeWishedTime`, the steps that use `time`, need a set `scheduledAt`.
        const time = moment(scheduledAt).format();
        // The steps run one after another, and a rejection stops the rest. A step without a branch
        // of its own is itself the transition: `schedule` goes to `changeVisitState` as it is.
        for (const step of steps) {
          if (step === 'move') await this.updateVisitScheduledDateAction(store, visit, time);
          else if (step === 'confirm') await this.confirmScheduleVisitAction(store, visit);
          else if (step === 'changeWishedTime') await changeWishedTime(this, store, visit, provider, time);
          else await changeVisitState(this, visit, step);
        }
      }

      async updateVisitScheduledDateAction(store: Store, { id }: Visit, time: string): Promise<void> {
        const provider = this.getState('provider');
        await this.rarezeAPI('updateVisitScheduledDate', {
          visitID: id,
          time,
          estimatedDuration: getEstimatedDuration(store, provider),
          athenaAppointmentID: findOutsideAppointmentID(provider, time),
        });
        // Stored only once the server call has succeeded, so the next `submit` starts from the new
        // time.
        await store.dispatch(store.actions.updateVisits({ id, scheduled_at: time }));
      }

      async confirmScheduleVisitAction(store: Store, { id }: Visit): Promise<void> {
        await this.rarezeAPI('confirmScheduleVisit', { visitID: id });
        // With the flag cleared, `onCancel` no longer treats the visit as one that waits for the
        // patient's confirmation.
        await store.dispatch(store.actions.updateVisits({ id, needs_patient_confirmation: false }));
      }

      // ---------------------------------------------------------------- canceling

      onCancel(): void {
        const visit = this.getState('visit');
        // A request not yet submitted is canceled after one question. A visit that awaits the
        // patient's confirmation also asks for a reason, as an appointment time is lost. In any
        // other case nothing is canceled.
        const isRequest = isVisitPendingSubmission(visit);
        if (!visit || !(isRequest || visit.needs_patient_confirmation)) {
          // Only the change is dropped: the booked visit stays.
          void this.enterSession({ visit: null });
          void this.navigateTo(HOME);
          return;
        }
        let isConfirmed = false;
        this.showConfirmModal({
          ...startOverQuestion(),
          ...(!isRequest && {
            message: this.langTerm('youll_lose_your_appointment_time'),
            defaultAction: undefined,
          }),
          // The flag has to be set before `onClose` runs, or a confirmed question would also
          // return to the review.
          onConfirm: () => {
            isConfirmed = true;
            if (isRequest) void this._cancelRequest(visit);
            else this.showCancelReasonModal(visit);
          },
          // The page behind the question is empty.
          onClose: () => isConfirmed || this._returnToReview(),
        });
      }

      /** A sign-out closes the question, too, and must not end in the web UI. */
      _returnToReview(): void {
        // `runningLogout` is read when the delayed call runs, so a sign-out that begins as the
        // question closes still counts.
        this.delay(() => this.getApp()?.runningLogout ?? this.switchToNUV());
      }

      async _cancelRequest(visit: Visit): Promise<void> {
        try {
          await this.runNamedAction('cancelVisit', visit);
        } catch {
          this.setState({ problem: 'visit_not_canceled' });
          return;
        }
        await this.navigateTo(HOME);
      }

      showCancelReasonModal(visit: Visit): void {
        // Set only after the cancellation has succeeded. If it rejects, or the patient closes the
        // modal first, `onClose` finds false and returns to the review.
        let isCanceled = false;
        this.getApp()?.pushModal(
          <VisitCancelReasonModal
            visit={visit}
            autoClose={false}
            beforeSubmit={async () => {
              await this.runNamedAction('cancelVisit', visit);
              isCanceled = true;
            }}
            onClose={() => void (isCanceled ? this.navigateTo(HOME) : this._returnToReview())}
          />,
        );
      }

      cancelVisitAction(visit: Visit): Promise<void> {
        return cancelVisit(this, visit);
      }

      // ---------------------------------------------------------------- drawing

      _renderProblem(problem: TermKey): ReactNode {
        // The caption tells where `switchToNUV` is to lead: to the review with a visit, to the
        // visit list without one.
        return (
          <>
            <AdvancedText role="alert" style={this.style('headLine')}>
              {this.langTerm(problem)}
            </AdvancedText>
            <NavigationButtons vertical style={{ alignSelf: 'stretch' }}>
              <Button
                caption={
                  this.state.visit
                    ? this.langTerm('review_details', '{^^term}')
                    : this.langTerm('upcoming_visits')
                }
                testID="backToReview"
                onPress={this.switchToNUV}
              />
            </NavigationButtons>
          </>
        );
      }

      override render(): ReactNode {
        const { problem } = this.state;
        // This page has no header and no back button.
        return BasePage.prototype.render.call(
          this,
          <ContainerView layoutContext="main" style={this.style('pageStyle', 'middle')}>
            {problem ? this._renderProblem(problem) : <LoadingSpinner size="large" />}
          </ContainerView>,
        );
      }
    },
  () => visitConfirmationRoutes,
  { mixins: [InsuranceActions] },
);
