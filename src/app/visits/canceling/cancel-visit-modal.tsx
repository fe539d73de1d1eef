import type { ReactNode } from 'react';
import { ConfirmModal, type ContentArguments } from '@/app/kit';
import { UserCard } from '@/app/people';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { User, Visit } from '@/store';

interface CancelVisitModalProps {
  visit: Visit;
}

/** Asks a provider whether to cancel a visit, under its patient's card: a wrong patient must be noticed here. */
export const CancelVisitModal = componentFactory(
  'CancelVisitModal',
  ({ Parent }) =>
    class CancelVisitModal extends Parent<CancelVisitModalProps, { patient?: User }> {
      static override defaultProps: object = {
        title: { term: 'provider_cancel_visit_are_you_sure_title' },
        message: { term: 'provider_cancel_visit_are_you_sure_message' },
        layoutMode: 'sidebar-avoiding',
      };

      override resolveState(context: ResolveContext<CancelVisitModalProps>): Values {
        const { state, selectors, props } = context;
        return { ...super.resolveState(context), patient: selectors.getVisitPatient(state, props.visit) };
      }

      override getContent(args: ContentArguments): ReactNode {
        return (
          <>
            <UserCard user={this.state.patient} size="small" />
            {super.getContent(args)}
          </>
        );
      }
    },
  { parent: ConfirmModal },
);
