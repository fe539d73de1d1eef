/*
 * Registers a panel without state or settings of its own, which puts the fragment about a visit's
 * attendees into the common panel base.
 */
import type { ReactNode } from 'react';
import { PanelBase } from '@/app/kit';
import { VisitAttendeesFragment } from '@/app/visits';
import { componentFactory } from '@/framework';

/** Everybody who was admitted to the current visit. */
export const VisitAttendeesHistoryPanel = componentFactory(
  'VisitAttendeesHistoryPanel',
  ({ Parent }) =>
    class VisitAttendeesHistoryPanel extends Parent {
      override render(): ReactNode {
        return super.render(<VisitAttendeesFragment />);
      }
    },
  { parent: PanelBase },
);
