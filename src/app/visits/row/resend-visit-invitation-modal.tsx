/*
 * Shows the visit's patient above an attendee form that is filled in beforehand, inside a bottom
 * modal without a title bar or buttons of its own. The form drives the flow: it calls back on
 * cancel and on a created invitation, and asks this modal for the wording of a failure. Both
 * callbacks close the modal before they tell the caller.
 */
import type { ReactNode } from 'react';
import { AddAttendeeForm, type Invitation } from '@/app/attendees';
import { BottomModal, type ModalButtonEntry } from '@/app/kit';
import { componentFactory, type Handler, rarezeStyleFactory } from '@/framework';
import type { Visit } from '@/store';
import { VisitPatientCard } from '../details/visit-patient-card';

interface ResendVisitInvitationModalProps {
  visit: Visit;
  onCancel?: Handler;
  onInvitationSent?: Handler<{ attendee: Invitation }>;
}

const resendVisitInvitationModalStyles = rarezeStyleFactory((theme) => ({
  contentContainer: { paddingHorizontal: 0, paddingBottom: 0 },
  contentScrollContainer: { alignItems: 'stretch' },
  patient: {
    paddingHorizontal: theme.DEFAULT_PADDING,
    paddingBottom: theme.DEFAULT_PADDING / 2,
    desktop: { paddingTop: theme.DEFAULT_PADDING * 0.75 },
  },
  form: { desktop: { paddingHorizontal: theme.DEFAULT_PADDING } },
}));

/** Sends the visit's patient a new invitation, to the number or the address on file. */
export const ResendVisitInvitationModal = componentFactory(
  'ResendVisitInvitationModal',
  ({ Parent }) =>
    class ResendVisitInvitationModal extends Parent<ResendVisitInvitationModalProps> {
      static override styleSheet = resendVisitInvitationModalStyles;
      /**
       * With `autoClose` off, closing is left to the two handlers below, which wait for it before
       * they go on.
       */
      static override defaultProps = { autoClose: false, title: { term: 'resend_invitation' } };

      async onCancelButtonClick() {
        // `close` can answer false, and then the caller is not told of a cancel.
        if ((await this.close()) !== false) this.callProvidedCallback('onCancel');
      }

      /**
       * Closing is awaited first, so the toast and the caller's handler follow it. Its answer is
       * not looked at here, unlike on cancel: the invitation exists by now, and the caller must
       * hear of it in any case.
       */
      async onInvitationSent({ attendee }: { attendee: Invitation }) {
        await this.close();
        this.showToastSuccess(
          this.langTerm('an_invitation_has_been_sent_to', { patientName: attendee.target }),
        );
        this.callProvidedCallback('onInvitationSent', { attendee });
      }

      /**
       * Gives the form its text for a failure; the target of the invitation fills the place of the
       * patient's name.
       */
      describeFailure({ target }: Invitation): string {
        return this.langTerm('your_invitation_could_not_be_sent', { patientName: target });
      }

      override renderTitleBar(): ReactNode {
        return null;
      }

      /**
       * Empty because cancelling and sending are handled through the form, so a second row of
       * buttons would repeat them.
       */
      override getButtons(): readonly ModalButtonEntry[] {
        return [];
      }

      override getContent(): ReactNode {
        const { visit } = this.props;
        return (
          <>
            <VisitPatientCard visit={visit} style={this.style('patient')} />
            <AddAttendeeForm
              visitID={visit.id}
              prefill
              containerStyles={this.style('form')}
              onCancel={this.onCancelButtonClick}
              onCreated={this.onInvitationSent}
              describeFailure={this.describeFailure}
            />
          </>
        );
      }
    },
  { parent: BottomModal },
);
