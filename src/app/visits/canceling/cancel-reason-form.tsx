import type { ReactNode } from 'react';
import { Form, GroupRadioButtonField } from '@/app/kit';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import { type HealthDocument, isVisitCanceled, type Visit } from '@/store';
import { listCancelReasons } from './cancel-reasons';

/** Asks why a visit is canceled, and stores the answer in the visit's health document. */
export const CancelReasonForm = mixinFactory(
  'CancelReasonForm',
  ({ Parent }) =>
    class CancelReasonForm extends Parent<{ visit?: Visit }, { isPatient: boolean }> {
      override resolveState(context: ResolveContext): Values {
        const isPatient = context.selectors.isCurrentUserAPatient(context.state);
        return this.own(super.resolveState(context), { isPatient });
      }

      getCancelReasons() {
        return this.memoize(listCancelReasons, this.state.isPatient);
      }

      /** Rejects, after showing what is missing, unless a reason was chosen or typed. */
      async readCancelReason(): Promise<string> {
        const data = await this.getFormData();
        const caption = String(data['cancelReason']);
        // The text field of "Other" is named after its caption.
        const typed = data[caption.toLowerCase()];
        return typeof typed === 'string' ? typed : caption;
      }

      /** Needs nothing that is on screen: the cancellation may have left the page already. */
      async updateCancelReasonAction(reason: string): Promise<HealthDocument> {
        const { visit } = this.props;
        const { record, userID, isCanceled } =
          this.getStore(({ state, selectors }) => ({
            userID: selectors.getCurrentUserID(state),
            isCanceled: isVisitCanceled(selectors.getVisit(state, visit)),
            record: selectors.getVisitHealthRecord(state, visit) ?? {
              vaultID: visit?.vault_id,
              documentID: visit?.health_doc_id,
            },
          })) ?? {};
        const initiator_role = this.state.isPatient ? 'patient' : 'provider';
        const cancel_details = { reason, initiator_id: userID, initiator_role };
        const document = (await this.updateHealthDocument(record, { cancel_details }).catch((cause) => {
          // "Please try again" would read as if the visit were still there.
          throw isCanceled ? new Error(this.langTerm('cancel_reason_not_saved'), { cause }) : cause;
        })) as HealthDocument | undefined;
        if (!document?.cancel_details) throw new Error(this.langTerm('cancel_reason_not_saved'));
        return document;
      }

      renderCancelReasonForm(): ReactNode {
        return (
          <Form ref={this.setFormReference} style={this.style('form')} testID="cancelReasonForm">
            <GroupRadioButtonField
              field="cancelReason"
              theme="medium"
              options={this.getCancelReasons()}
              valueField="caption"
              validate={`required(message:${this.langTerm('please_select_a_reason')})`}
            />
          </Form>
        );
      }
    },
);
