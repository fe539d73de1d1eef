/*
 * Asks for a check-in and shows the visit's type, patient, date and time in place of a plain
 * message. resolveState gathers the patient, provider and visit type from the store, and
 * renderMessage builds its lines from them and the visit in the props. Checking in opens the
 * visit, starts the navigation to the location page and then closes as confirmed. Dismissing
 * stores that answer for this visit and closes as denied.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, CLOSE_RESULT, type ModalButtonEntry } from '@/app/kit';
import { componentFactory, type ResolveContext, type StyleInput, type Values } from '@/framework';
import { openVisit, type User, type Visit, type VisitType } from '@/store';
import { UserCardModal, type UserCardModalProps } from '../../user-card-modal/user-card-modal';
import { suppressModal } from '../suppressed-modals';
import { scheduledVisitCheckInModalStyles } from './scheduled-visit-check-in-modal-styles';

export interface ScheduledVisitCheckInModalProps extends UserCardModalProps {
  visit?: Visit;
  /**
   * The four styles let the opener adjust each line of renderMessage separately.
   */
  visitTypeNameStyle?: StyleInput;
  messageIntroStyle?: StyleInput;
  messageTimeStyle?: StyleInput;
  messageEndingStyle?: StyleInput;
}

interface CheckInState {
  patient?: User;
  provider?: User;
  visitType?: VisitType;
}

/** Asks a patient to check in for a visit that the practice has booked. */
export const ScheduledVisitCheckInModal = componentFactory(
  'ScheduledVisitCheckInModal',
  ({ Parent }) =>
    class ScheduledVisitCheckInModal extends Parent<ScheduledVisitCheckInModalProps, CheckInState> {
      static override styleSheet = scheduledVisitCheckInModalStyles;
      static override defaultProps = {
        patientUserCard: true,
        title: { term: 'check_in_for_visit' },
      };

      override resolveState(context: ResolveContext<ScheduledVisitCheckInModalProps>): Values {
        const { state, selectors } = context;
        const { visit } = context.props;
        // The visit itself comes from the props; the selectors look up only what belongs to it.
        return this.own(super.resolveState(context), {
          visit,
          patient: selectors.getVisitPatient(state, visit),
          provider: selectors.getVisitProvider(state, visit),
          visitType: selectors.getVisitType(state, visit?.visit_type_id),
        });
      }

      /**
       * Resolves to false on every path, because the method closes the modal itself, and only
       * after success.
       */
      async onConfirmVisit(): Promise<false> {
        const { visit } = this.props;
        try {
          // Without a visit, or when openVisit gives a falsy result, nothing is navigated and the
          // modal stays open for another try.
          if (!visit || !(await openVisit.call(this, visit))) return false;
          // Started but not awaited, so closing doesn't wait for the page to be reached.
          void this.navigateTo({ flow: 'confirmVisit', page: 'VerifyLocationPage' });
          await this.close({ result: CLOSE_RESULT.confirmed });
        } catch (error) {
          // The error is shown in the modal, which is still open if openVisit was what failed.
          this.showModalError(this.getErrorMessage(error));
        }
        return false;
      }

      async onDismiss() {
        // The stored entry uses this name and not the class name. Changing it would make earlier
        // answers unfindable, and the modal could ask again about a dismissed visit.
        await suppressModal(this.props.visit?.id, 'ConfirmVisitModal');
        await this.close({ result: CLOSE_RESULT.denied });
      }

      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('dismiss'),
            testID: 'scheduledCheckinModalDismissButton',
            type: 'link',
            theme: 'default',
            onPress: this.onDismiss,
          },
          {
            caption: this.langTerm('check_in_no_hyphen'),
            testID: 'scheduledCheckinModalConfirmButton',
            theme: 'default',
            actionable: true,
            onPress: this.onConfirmVisit,
          },
        ];
      }

      override renderMessage(): ReactNode {
        const { props } = this;
        const { patient, visitType } = this.state;
        const start = moment(props.visit?.scheduled_at);
        const patientName = patient?.full_name || this.langTerm('patient', '{^term}');
        // In an English locale this gives, for instance, "March 4th" and "3:30 PM".
        const when = { date: start.format('MMMM Do'), time: start.format('LT') };
        // Minutes. A visit type that isn't found, or has no buffer set, counts as 0, while a
        // buffer of 15 is passed on as 15.
        const bufferWindow = visitType?.timing_impending_buffer_minutes ?? 0;
        // Each line combines the shared contentText style, the style of its own name and the
        // opener's. The name is also the test ID, so the last line is found as "contentText".
        const line = (name: string, style: StyleInput, text: ReactNode) => (
          <AdvancedText style={this.style('contentText', name, style)} testID={name}>
            {text}
          </AdvancedText>
        );
        return (
          <>
            {line('visitTypeName', props.visitTypeNameStyle, visitType?.name)}
            {line(
              'messageIntro',
              props.messageIntroStyle,
              this.langTerm('patient_has_a_visit_on', { patientName }),
            )}
            {line(
              'messageTime',
              props.messageTimeStyle,
              this.langTerm('date_at_time_period_no_brackets', when),
            )}
            {line(
              'contentText',
              props.messageEndingStyle,
              this.langTerm('please_check_in_now', { bufferWindow }),
            )}
          </>
        );
      }
    },
  { parent: UserCardModal },
);
