/*
 * Builds a confirmation dialog on top of BottomModal for starting a visit early. Resolved state
 * decides whether the patient can be told, the checkbox lets the user change that choice, and
 * confirming passes it on through onConfirm. The dialog starts nothing itself: whoever opens it
 * receives notifyPatient and does the work.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, BottomModal, CheckBoxField, CLOSE_RESULT, type ModalButtonEntry } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { getContactPerson, getEmailAddress, type Visit } from '@/store';
import { VisitPatientCard } from '../../details/visit-patient-card';
import { startVisitModalStyles } from './start-visit-modal-styles';

interface StartVisitModalProps {
  visit: Visit;
}

interface StartVisitModalState {
  /**
   * The checkbox's value. It is handed over with the confirmation and has no effect before that.
   */
  notifyPatient: boolean;
  /** Some are registered without an address and a number: nothing could tell them. */
  isReachable: boolean;
}

/** Asks whether to start a scheduled visit ahead of its time, and whether to tell the patient to join. */
export const StartVisitModal = componentFactory(
  'StartVisitModal',
  ({ Parent }) =>
    class StartVisitModal extends Parent<StartVisitModalProps, StartVisitModalState> {
      static override styleSheet = startVisitModalStyles;
      static override defaultProps = { title: { term: 'start_visit' }, closeButton: true, autoClose: false };

      override resolveState(context: ResolveContext<StartVisitModalProps>): Values {
        const { state, selectors, props } = context;
        // With no recipient, or one whose email is empty, the patient counts as reachable. The
        // opposite needs a filled email from which getEmailAddress yields nothing, together with
        // an empty phone_cell.
        const recipient = getContactPerson(selectors.getVisitPatient(state, props.visit));
        // A record without an address is known in part only, and its patient may well be reachable.
        const isReachable = !recipient?.email || Boolean(getEmailAddress(recipient) || recipient.phone_cell);
        return this.own(super.resolveState(context), {
          ...this.getState({ notifyPatient: isReachable }),
          isReachable,
        });
      }

      override getButtons(): readonly ModalButtonEntry[] {
        const { notifyPatient } = this.state;
        return super.getButtons(
          { caption: this.langTerm('cancel') },
          {
            caption: this.langTerm('confirm'),
            actionable: true,
            // notifyPatient comes after the spread, so the checkbox's value wins over a key of the
            // same name in the press event.
            onPress: (press) =>
              this.resolve('onConfirm', CLOSE_RESULT.confirmed, { ...press, notifyPatient }),
          },
        );
      }

      override renderMessage(): ReactNode {
        const { scheduled_at, created_at } = this.props.visit;
        // A visit without a scheduled time shows its creation time, since moment(null) would print
        // as an invalid date.
        const start = moment(scheduled_at ?? created_at);
        // Both parts are padded to two digits: a start on March 5, 2031 at 3:45 PM gives "Mar 05,
        // 2031" and "03:45 PM".
        const when = { date: start.format('MMM DD, YYYY'), time: start.format('hh:mm A') };
        return (
          <>
            <VisitPatientCard visit={this.props.visit} />
            <AdvancedText style={this.style('contentText')}>
              {`${this.langTerm('are_you_sure_you_want_to_start_this_visit')} `}
              {`${this.langTerm('the_selected_visit_is_scheduled_to_start_on')} `}
              <AdvancedText style={this.style('contentTextSemibold')}>
                {this.langTerm('date_at_time_no_brackets', when)}
              </AdvancedText>
              .
            </AdvancedText>
            <CheckBoxField
              field="notifyPatient"
              captionInteractable
              caption={this.langTerm('notify_patient')}
              value={this.state.notifyPatient}
              disabled={!this.state.isReachable}
              onChange={(value) => this.setState({ notifyPatient: Boolean(value) })}
            />
          </>
        );
      }
    },
  { parent: BottomModal },
);
