/*
 * Fills the base panel with the scheduler by handing it to the parent's render, which keeps the
 * panel's own frame around it; the location override is offered as a field, not as a modal.
 */
import type { ReactNode } from 'react';
import { PanelBase } from '@/app/kit';
import { componentFactory } from '@/framework';
import { SchedulerFragment } from '../booking/scheduler-fragment/scheduler-fragment';

/** The side bar's tab with the current visit's appointment. */
export const ScheduleVisitSidebarPanel = componentFactory(
  'ScheduleVisitSidebarPanel',
  ({ Parent }) =>
    class ScheduleVisitSidebarPanel extends Parent {
      override render(): ReactNode {
        return super.render(
          <SchedulerFragment hideVisitLocationOverrideField={false} hideVisitLocationOverrideModal />,
        );
      }
    },
  { parent: PanelBase },
);
