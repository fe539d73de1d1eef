import type { ReactNode } from 'react';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { isPatientUser, type Visit } from '@/store';
import { SchedulerFragment, type SchedulerFragmentProps } from '../scheduler-fragment/scheduler-fragment';

/** An appointment beside a running visit. It is never that visit itself, and its host decides what shows. */
export const InVisitSchedulerFragment = componentFactory(
  'InVisitSchedulerFragment',
  ({ Parent }) =>
    class InVisitSchedulerFragment extends Parent<
      { hideFooterActions?: boolean },
      { isCurrentUserPatient: boolean }
    > {
      static override defaultProps: SchedulerFragmentProps = {
        cancelCaption: 'cancel_appointment',
        hidePatientSelectField: true,
        hideVisitLocationOverrideField: false,
        hideVisitLocationOverrideModal: true,
      };

      override resolveState(context: ResolveContext<SchedulerFragmentProps>): Values {
        return {
          ...super.resolveState(context),
          ...this.own({
            editing: Boolean(context.props.isEditing),
            isCurrentUserPatient: isPatientUser(context.selectors.getCurrentUser(context.state)),
          }),
        };
      }

      override findVisit({ props }: ResolveContext<SchedulerFragmentProps>): Visit | undefined {
        return props.visit;
      }

      override keepsSidebarOpen(): boolean {
        return true;
      }

      override hidesLocationField(): boolean | undefined {
        return this.state.isCurrentUserPatient || super.hidesLocationField();
      }

      /** The link reads "Cancel Appointment", and does so where there is one. */
      override onCancelEdit(): void {
        if (this.state.visit) this.onCancel();
        else super.onCancelEdit();
      }

      override renderSummaryActions(): ReactNode {
        return this.props.hideFooterActions ? null : super.renderSummaryActions();
      }
    },
  { parent: SchedulerFragment },
);
