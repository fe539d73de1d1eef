import type { ReactNode } from 'react';
import { AdvancedText } from '@/app/kit';
import { componentFactory, type ResolveContext, type StyleInput, type Values } from '@/framework';
import type { Selectors, StoreState } from '@/store';
import { PrescriptionActions } from './prescription-actions';
import { hasFailedOrder } from './prescription-record';

/** What keeps the session's orders from being done: some aren't sent, one failed, or they aren't or can't be read. */
export function getOrdersLeft(
  state: StoreState,
  selectors: Selectors,
): 'unsent' | 'error' | 'unread' | undefined {
  if (selectors.getSavedPrescription(state).length > 0) return 'unsent';
  const { listState } = selectors.getPrescription(state);
  if (hasFailedOrder(selectors.getSubmittedPrescription(state)) || listState === 'outdated') return 'error';
  return listState === 'unread' ? 'unread' : undefined;
}

interface OrdersLeftState {
  ordersLeft: ReturnType<typeof getOrdersLeft>;
}

/** Says what is left to do for the visit's orders. Of those from before a reload only the service knows. */
export const OrdersLeft = componentFactory(
  'OrdersLeft',
  ({ Parent }) =>
    class OrdersLeft extends Parent<{ style?: StyleInput }, OrdersLeftState> {
      override resolveState(context: ResolveContext): Values {
        return {
          ...super.resolveState(context),
          ...this.own({
            ordersLeft: getOrdersLeft(context.state, context.selectors),
          }),
        };
      }

      override componentMounting(): void {
        super.componentMounting();
        if (this.state.listState !== 'sending') void this.getPrescriptionsByVisitID();
      }

      override render(): ReactNode {
        const { ordersLeft, listState } = this.state;
        if (!ordersLeft || ordersLeft === 'unread' || listState === 'sending') return null;
        return (
          <AdvancedText style={this.style(this.props.style)}>
            {this.langTerm(ordersLeft === 'unsent' ? 'ready_for_submission' : 'error')}
          </AdvancedText>
        );
      }
    },
  { mixins: [PrescriptionActions] },
);
