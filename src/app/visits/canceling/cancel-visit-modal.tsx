/*
 * Puts the patient's card above the usual confirmation, so the provider sees whose visit is meant.
 * It only asks: the canceling itself isn't done here.
 */
import type { ReactNode } from 'react';
import { ConfirmModal, type ContentArguments } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { Visit } from '@/store';
import { VisitPatientCard } from '../details/visit-patient-card';

/** Asks a provider whether to cancel a visit. */
export const CancelVisitModal = componentFactory(
  'CancelVisitModal',
  ({ Parent }) =>
    class CancelVisitModal extends Parent<{ visit: Visit }> {
      static override defaultProps: object = {
        title: { term: 'provider_cancel_visit_are_you_sure_title' },
        message: { term: 'provider_cancel_visit_are_you_sure_message' },
        layoutMode: 'sidebar-avoiding',
      };

      /**
       * The arguments must be passed on to super, which renders the question and message beneath
       * the card.
       */
      override getContent(args: ContentArguments): ReactNode {
        return (
          <>
            <VisitPatientCard visit={this.props.visit} />
            {super.getContent(args)}
          </>
        );
      }
    },
  { parent: ConfirmModal },
);
