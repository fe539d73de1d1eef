/*
 * Asks whether to switch to the practice of a new visit. Yes changes the practice, starts the
 * navigation to its waiting room and closes as confirmed, in that order. No stores the answer for
 * this visit and closes as denied.
 */
import { CLOSE_RESULT, type ModalButtonEntry } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { Practice, Visit } from '@/store';
import { UserCardModal, type UserCardModalProps } from '../user-card-modal/user-card-modal';
import { suppressModal } from './suppressed-modals';

export interface SubmittedVisitAlertModalProps extends UserCardModalProps {
  visit?: Visit;
  practice?: Practice;
}

/** Asks a provider whether to go to the practice in which a new patient waits. */
export const SubmittedVisitAlertModal = componentFactory(
  'SubmittedVisitAlertModal',
  ({ Parent }) =>
    class SubmittedVisitAlertModal extends Parent<SubmittedVisitAlertModalProps> {
      static override defaultProps = { patientUserCard: true };

      override resolveProps(...args: Parameters<UserCardModal['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        // A missing or empty name falls back to the general word for a practice.
        const practiceName = props.practice?.name || this.langTerm('practice');
        return {
          ...props,
          title: this.langTerm('start_visit', '{^^term}'),
          message: this.langTerm('you_have_a_new_visit_in_practice_name', { practiceName }),
        };
      }

      async onStartVisit() {
        // Any result but 'done' ends here with the modal still open, and so does a missing app,
        // which gives undefined. Navigating first could show the waiting room of the practice
        // being left.
        if ((await this.getApp()?.changePractice(this.props.practice)) !== 'done') return;
        void this.navigateTo({
          flow: 'providerHome',
          page: 'WaitingRoomPage',
          urlParams: { areaMode: 'waiting-room' },
        });
        await this.close({ result: CLOSE_RESULT.confirmed });
      }

      async onDismiss() {
        // Written before closing, under a name that differs from the class name; isModalSuppressed
        // needs this exact string. Without a visit nothing is stored, but the modal still closes.
        await suppressModal(this.props.visit?.id, 'SubmittedAlertVisitModal');
        await this.close({ result: CLOSE_RESULT.denied });
      }

      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('no', '{^term}'),
            testID: 'submittedVisitModalNO',
            onPress: this.onDismiss,
          },
          {
            caption: this.langTerm('yes', '{^term}'),
            testID: 'submittedVisitModalYES',
            actionable: true,
            onPress: this.onStartVisit,
          },
        ];
      }
    },
  { parent: UserCardModal },
);
