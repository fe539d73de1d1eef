import type { ReactNode } from 'react';
import { PanelBase } from '@/app/kit';
import { VisitInfoFragment } from '@/app/visits';
import { componentFactory } from '@/framework';

/** What the patient said about the current visit, and how it went. */
export const VisitDetailsPanel = componentFactory(
  'VisitDetailsPanel',
  ({ Parent }) =>
    class VisitDetailsPanel extends Parent {
      static override defaultProps: object = { title: { term: 'visit_details' } };

      override render(): ReactNode {
        return super.render(<VisitInfoFragment />);
      }
    },
  { parent: PanelBase },
);
