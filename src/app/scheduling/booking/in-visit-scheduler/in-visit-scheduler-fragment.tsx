/*
 * Adapts the general scheduling form for use beside a visit. The appointment and the editing mode
 * come from the host's props instead of from the form itself, and the signed-in user's role
 * decides whether the location field can show.
 */
import type { ReactNode } from 'react';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { isPatientUser, type Visit } from '@/store';
import { SchedulerFragment, type SchedulerFragmentProps } from '../scheduler-fragment/scheduler-fragment';

/** Another appointment of the patient, shown beside a running visit. Its host decides whether the form shows. */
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
        // The editing flag is set after the parent's state, so the host's isEditing prop has the
        // last word each time the state is resolved.
        return this.own(super.resolveState(context), {
          editing: Boolean(context.props.isEditing),
          isCurrentUserPatient: isPatientUser(context.selectors.getCurrentUser(context.state)),
        });
      }

      override findVisit({ props }: ResolveContext<SchedulerFragmentProps>): Visit | undefined {
        // Undefined when the host gives no appointment, which is how a new booking begins.
        return props.visit;
      }

      override keepsSidebarOpen(): boolean {
        return true;
      }

      override hidesLocationField(): boolean | undefined {
        // A patient doesn't get the field in any case; for others the parent's rule holds.
        return this.state.isCurrentUserPatient || super.hidesLocationField();
      }

      /** The link reads "Cancel Appointment". Where there is one it cancels it; otherwise it leaves the form. */
      override onCancelEdit(): void {
        if (this.state.visit) this.onCancel();
        else super.onCancelEdit();
      }

      override renderSummaryActions(): ReactNode {
        // The panel sets hideFooterActions for patients, who then see the summary without its
        // actions.
        return this.props.hideFooterActions ? null : super.renderSummaryActions();
      }
    },
  { parent: SchedulerFragment },
);
