import moment from 'moment';
import type { ReactNode } from 'react';
import { AdvancedText, BottomModal, CheckBoxField, type ModalButtonEntry } from '@/app/kit';
import { type Closer, componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import type { Practice, Visit } from '@/store';
import { JOIN_PAGE_PATH } from '../join-link';
import { startVisitModalStyles } from './start-visit-modal-styles';

interface StartVisitModalProps {
  visit: Visit;
  /** The attempt to start the visit is over, however it went. */
  onVisitTransitionComplete?: Handler<{ visit: Visit }>;
}

/** By a visit's id: what takes the toast of its failed start away. The next attempt has a modal of its own. */
const failures = new Map<number, Closer | undefined>();

/** Starts a scheduled visit ahead of its time, and may tell the patient to join. */
export const StartVisitModal = componentFactory(
  'StartVisitModal',
  ({ Parent }) =>
    class StartVisitModal extends Parent<
      StartVisitModalProps,
      { practice?: Practice; notifyPatient: boolean }
    > {
      static override styleSheet = startVisitModalStyles;
      static override defaultProps = { title: { term: 'start_visit' }, closeButton: true, autoClose: false };

      override resolveState(context: ResolveContext<StartVisitModalProps>): Values {
        const { state, selectors, props } = context;
        return {
          ...super.resolveState(context),
          ...this.getState({ notifyPatient: true }),
          practice: selectors.getPractice(state, props.visit.practice_id),
        };
      }

      async onConfirm(): Promise<void> {
        const { visit } = this.props;
        const { notifyPatient } = this.state;
        this.callProvidedCallback('onConfirm', { notifyPatient });
        try {
          await this.rarezeAPI('startVisit', { visitID: visit.id });
        } catch {
          failures.set(visit.id, this.showToastError(this.langTerm('start_visit_error')));
          return;
        } finally {
          this.callProvidedCallback('onVisitTransitionComplete', { visit });
        }
        failures.get(visit.id)?.();
        if (notifyPatient) await this._notifyPatient();
        else this.showToastSuccess(this.langTerm('successfully_started_the_visit'));
      }

      async _notifyPatient(): Promise<void> {
        const { id: visitID, patient_id } = this.props.visit;
        const clientURL = this.buildHostURL({
          path: JOIN_PAGE_PATH,
          practiceHandle: this.state.practice?.handle,
        });
        try {
          await this.rarezeAPI('notifyAttendee', { visitID, attendeeID: patient_id!, clientURL });
          this.showToastSuccess(this.langTerm('start_visit_success'));
        } catch {
          this.showToastError(this.langTerm('start_visit_notification_error'));
        }
      }

      override getButtons(): readonly ModalButtonEntry[] {
        return super.getButtons(
          { caption: this.langTerm('cancel') },
          { caption: this.langTerm('confirm'), actionable: true, onPress: this.onConfirm },
        );
      }

      override renderMessage(): ReactNode {
        const { scheduled_at, created_at } = this.props.visit;
        const start = moment(scheduled_at ?? created_at);
        const when = { date: start.format('MMM DD, YYYY'), time: start.format('hh:mm A') };
        return (
          <>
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
              onChange={(value) => this.setState({ notifyPatient: Boolean(value) })}
            />
          </>
        );
      }
    },
  { parent: BottomModal },
);
