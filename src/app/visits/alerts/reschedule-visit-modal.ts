/*
 * Offers two answers, a new time or more waiting, and hands each to the opener's handler through
 * resolve. The modal itself neither reschedules nor changes the visit.
 */
import { CLOSE_RESULT, type ModalButtonEntry } from '@/app/kit';
import { componentFactory } from '@/framework';
import { UserCardModal, type UserCardModalProps } from '../user-card-modal/user-card-modal';

/**
 * Both answers pass CLOSE_RESULT.confirmed, so the opener can tell them apart only by which of
 * these two handlers is named.
 */
export interface RescheduleVisitModalProps extends UserCardModalProps {
  onReschedule?(): unknown;
  onWait?(): unknown;
}

/** Offers another time to a patient whose provider is late. */
export const RescheduleVisitModal = componentFactory(
  'RescheduleVisitModal',
  ({ Parent }) =>
    class RescheduleVisitModal extends Parent<RescheduleVisitModalProps> {
      static override defaultProps = {
        title: { term: 'reschedule_visit_modal_title' },
        message: { term: 'reschedule_visit_modal_message' },
      };

      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('reschedule'),
            testID: 'providerRescheduleVisit',
            eventID: 'reschedule',
            // The string must stay equal to the prop's name in RescheduleVisitModalProps, as must
            // 'onWait' below.
            onPress: (press) => this.resolve('onReschedule', CLOSE_RESULT.confirmed, press),
          },
          {
            caption: this.langTerm('i_will_wait'),
            testID: 'providerIWillWait',
            eventID: 'chatJoin',
            actionable: true,
            onPress: (press) => this.resolve('onWait', CLOSE_RESULT.confirmed, press),
          },
        ];
      }
    },
  { parent: UserCardModal },
);
