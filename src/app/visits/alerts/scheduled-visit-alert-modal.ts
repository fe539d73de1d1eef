/*
 * Plays a sound and asks a Yes/No question about one visit, which it keeps following in the store
 * while open. resolveState turns the stored visit into isImpending, and a change of that from true
 * to false closes the modal as denied. Yes runs through onStartVisit to
 * changePracticeAndJoinVisit, which sets _isJoining first so that the joining isn't taken for a
 * visit called off. No stores the answer with suppressModal and then closes.
 */
import moment from 'moment';
import { CLOSE_RESULT, type ModalButtonEntry } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { isVisitImpending, type Practice, type Visit } from '@/store';
import { needsLocationConfirmation, VisitActions } from '../actions/visit-actions';
import { UserCardModal, type UserCardModalProps } from '../user-card-modal/user-card-modal';
import { suppressModal } from './suppressed-modals';

export interface ScheduledVisitAlertModalProps extends UserCardModalProps {
  visit?: Visit;
  practice?: Practice;
  /**
   * Only picks the wording. It defaults to true, so the opener must pass false for a visit in
   * another practice.
   */
  isCurrentPractice?: boolean;
}

interface ScheduledVisitAlertModalState {
  isImpending: boolean;
}

/** Asks a patient whether to join the scheduled visit that starts soon. */
export const ScheduledVisitAlertModal = componentFactory(
  'ScheduledVisitAlertModal',
  ({ Parent }) =>
    class ScheduledVisitAlertModal extends Parent<
      ScheduledVisitAlertModalProps,
      ScheduledVisitAlertModalState
    > {
      static override defaultProps = { patientUserCard: true, isCurrentPractice: true };

      /**
       * A plain field and not state: it takes effect at once, before the next state update is
       * handled.
       */
      _isJoining = false;

      override resolveState(context: ResolveContext<ScheduledVisitAlertModalProps>): Values {
        const { state, selectors, props } = context;
        // Looks the visit up by its ID, because the visit in the props is a snapshot that wouldn't
        // show a later change.
        return this.own(super.resolveState(context), {
          isImpending: isVisitImpending(selectors.getVisit(state, props.visit?.id)),
        });
      }

      /** Closes when the visit was joined on another device, or called off. */
      onStateUpdated_isImpending(isImpending: boolean, before: boolean | undefined) {
        // Only a change from true to false counts. On the first run before is undefined, so a
        // modal opened for a visit that isn't impending stays open.
        if (before && !isImpending && !this._isJoining) void this.close({ result: CLOSE_RESULT.denied });
      }

      override resolveProps(...args: Parameters<UserCardModal['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        const term = props.isCurrentPractice
          ? 'you_have_a_scheduled_visit'
          : 'you_have_a_scheduled_visit_different_practice';
        // The || also catches an empty name, for which the general word for a practice is used.
        const question = this.langTerm(term, {
          practiceName: props.practice?.name || this.langTerm('practice'),
        });
        return {
          ...props,
          title: this.langTerm('start_visit', '{^^term}'),
          message: [this._getWhoAndWhen(props.visit), question].filter(Boolean).join('\n'),
        };
      }

      /** A parent may have two children with a visit at the same time. Staff can begin one days before its time. */
      _getWhoAndWhen(visit: Visit | undefined): string | undefined {
        const patient = this.getStore(({ state, selectors }) => selectors.getVisitPatient(state, visit));
        const start = visit?.scheduled_at ? moment(visit.scheduled_at) : undefined;
        // In an English locale, a visit at half past three today gives "3:30 PM", and one on
        // another day "Mar 4, 3:30 PM".
        const time = start?.format(start.isSame(moment(), 'day') ? 'LT' : 'MMM D, LT');
        // Without a name only the time is left, and without both the result is an empty string,
        // which resolveProps filters out so that the message has no blank first line.
        return [patient?.full_name, time].filter(Boolean).join(', ');
      }

      override componentMounted() {
        super.componentMounted();
        this.getApp()?.playSound('audio/visit-start-notification-sound.mp3');
      }

      async onStartVisit(): Promise<boolean> {
        const { visit } = this.props;
        // A visit whose location must be confirmed isn't joined by this press; specifyLocation
        // takes over.
        if (visit && needsLocationConfirmation(visit)) return !this.specifyLocation(visit);
        if (visit) await this.changePracticeAndJoinVisit(visit);
        return true;
      }

      /** Stays open until the call is there: the joining would end with this modal. */
      override async changePracticeAndJoinVisit(visit: Visit): Promise<void> {
        this._isJoining = true;
        await super.changePracticeAndJoinVisit(visit);
        await this.close({ result: CLOSE_RESULT.confirmed });
      }

      async onDismiss() {
        // Stored before closing, so that a check made once the modal is gone finds the answer. The
        // name is part of the stored entry and differs from the class name: isModalSuppressed must
        // be asked with exactly this string.
        await suppressModal(this.props.visit?.id, 'ScheduledAlertVisitModal');
        await this.close({ result: CLOSE_RESULT.denied });
      }

      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('no', '{^term}'),
            testID: 'patientStartVisitModalDismissButton',
            onPress: this.onDismiss,
          },
          {
            caption: this.langTerm('yes', '{^term}'),
            testID: 'patientStartVisitModalConfirmButton',
            actionable: true,
            onPress: this.onStartVisit,
          },
        ];
      }
    },
  { parent: UserCardModal, mixins: [VisitActions] },
);
