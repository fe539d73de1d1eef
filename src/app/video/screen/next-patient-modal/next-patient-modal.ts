/*
 * Turns the card of a user into the step between two visits, with one button back to the waiting
 * room and one into the next visit. The user comes in as a prop, and whether there is one decides
 * the wording. A press ends in `resolve`, which is told the name of the handler that fits the
 * button.
 */
import { CLOSE_RESULT, type ModalButtonEntry } from '@/app/kit';
import { UserCardModal } from '@/app/visits';
import { componentFactory, type Handler } from '@/framework';

interface NextPatientModalProps {
  onReturn?: Handler;
  onStart?: Handler;
}

/** Names the patient who waits next, and lets the provider go straight on to them. */
export const NextPatientModal = componentFactory(
  'NextPatientModal',
  ({ Parent }) =>
    class NextPatientModal extends Parent<NextPatientModalProps> {
      static override defaultProps = { autoClose: false };

      /**
       * The parent resolves first, since the choice rests on the resolved `user`. The terms come
       * after the spread and so replace a title that was passed in; with a user, the parent's
       * message stays.
       */
      override resolveProps(...args: Parameters<UserCardModal['resolveProps']>): this['props'] {
        const props = super.resolveProps(...args);
        return props.user
          ? { ...props, title: this.langTerm('provider_next_patient_waiting') }
          : {
              ...props,
              title: this.langTerm('provider_no_patients'),
              message: this.langTerm('provider_will_end_session'),
            };
      }

      /** Never the patient of the visit that has just ended. */
      override getUser() {
        return this.props.user;
      }

      /**
       * Both buttons resolve as confirmed, so the result alone doesn't tell them apart; the
       * handler's name does.
       */
      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('return_to_waiting_room'),
            testID: 'returnToWaitingRoom',
            onPress: (press) => this.resolve('onReturn', CLOSE_RESULT.confirmed, press),
          },
          {
            caption: this.langTerm('start_next_visit'),
            testID: 'startNextVisit',
            actionable: true,
            onPress: (press) => this.resolve('onStart', CLOSE_RESULT.confirmed, press),
          },
        ];
      }
    },
  { parent: UserCardModal },
);
