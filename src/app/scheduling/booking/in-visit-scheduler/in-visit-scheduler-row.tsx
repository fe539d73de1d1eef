/*
 * Shows one appointment as a pressable row with an icon and its details. The provider and the
 * visit type are looked up in the store from the visit prop, and a press hands that visit to
 * whoever listens.
 */
import type { ReactNode } from 'react';
import { GenericRow, Icon, type RowPress } from '@/app/kit';
import { VisitDetailsColumn } from '@/app/visits';
import { componentFactory, type Handler, type ResolveContext, type Values, View } from '@/framework';
import type { User, Visit, VisitType } from '@/store';
import { inVisitSchedulerDetailsColumnStyles, inVisitSchedulerRowStyles } from './in-visit-scheduler-styles';

/**
 * Behaves as the shared details column does and differs only in its style sheet, so the look can
 * change here without touching other lists.
 */
const InVisitSchedulerDetailsColumn = componentFactory(
  'InVisitSchedulerDetailsColumn',
  ({ Parent }) =>
    class InVisitSchedulerDetailsColumn extends Parent {
      static override styleSheet = inVisitSchedulerDetailsColumnStyles;
    },
  { parent: VisitDetailsColumn },
);

interface InVisitSchedulerRowProps {
  visit: Visit;
  onSelect?: Handler<{ visit: Visit }>;
}

/** One of the patient's coming appointments. */
export const InVisitSchedulerRow = componentFactory(
  'InVisitSchedulerRow',
  ({ Parent }) =>
    class InVisitSchedulerRow extends Parent<
      InVisitSchedulerRowProps,
      { provider?: User; visitType?: VisitType }
    > {
      static override styleSheet = inVisitSchedulerRowStyles;

      override resolveState(context: ResolveContext<InVisitSchedulerRowProps>): Values {
        const { state, selectors, props } = context;
        // Both can be undefined while the store doesn't hold them, and they are passed on to the
        // details column as they are.
        return this.own(super.resolveState(context), {
          provider: selectors.getVisitProvider(state, props.visit),
          visitType: selectors.getVisitType(state, props.visit.visit_type_id),
        });
      }

      override onPress(press: RowPress): unknown {
        // The generic row handles the press first; only then is the visit reported. What the
        // callback returns is handed back to the caller.
        super.onPress(press);
        return this.callProvidedCallback('onSelect', { visit: this.props.visit });
      }

      override render(): ReactNode {
        const { provider, visitType } = this.state;
        return super.render(
          <View style={this.style('line')}>
            <Icon icon="fal-fa-clipboard-list" style={this.style('icon')} />
            <InVisitSchedulerDetailsColumn visit={this.props.visit} {...{ provider, visitType }} />
          </View>,
        );
      }
    },
  { parent: GenericRow },
);
