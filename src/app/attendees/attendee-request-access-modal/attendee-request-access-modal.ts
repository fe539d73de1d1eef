import { CLOSE_RESULT, ConfirmModal, type ModalButtonEntry } from '@/app/kit';
import { componentFactory, type Handler } from '@/framework';
import { attendeeRequestAccessModalStyles } from './attendee-request-access-modal-styles';

interface AttendeeRequestAccessModalProps {
  onAllow?: Handler;
}

/** Asks the visit's provider whether a guest may come in. The opener names the guest in the title. */
export const AttendeeRequestAccessModal = componentFactory(
  'AttendeeRequestAccessModal',
  ({ Parent }) =>
    class AttendeeRequestAccessModal extends Parent<AttendeeRequestAccessModalProps> {
      static override styleSheet = attendeeRequestAccessModalStyles;
      static override defaultProps = { allowScrolling: false };

      override getButtons(): readonly ModalButtonEntry[] {
        return super.getButtons(
          {
            caption: this.langTerm('deny'),
            testID: 'attendeeRequestDeny',
            internalContainerStyle: this.style('denyButton'),
            captionStyle: this.style('denyCaption'),
          },
          {
            caption: this.langTerm('allow'),
            testID: 'attendeeRequestAllow',
            // Highlighted, but not `actionable`: Enter, pressed in a note, must not let a guest in.
            theme: 'default',
            onPress: (press) => this.resolve('onAllow', CLOSE_RESULT.confirmed, press),
          },
        );
      }
    },
  { parent: ConfirmModal },
);
