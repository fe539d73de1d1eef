/*
 * Lets a provider pick one of the reasons set for the visit type and stores it with the visit.
 * Saving runs from the form through a transition action, which checks with the service that the
 * visit is still unpaid, writes the reason there and then in the store. The owner learns of the
 * end through `onSaveReason` or `onCancel` and has to close the form itself.
 */
import type { ReactNode } from 'react';
import { Button, ContainerView, Form, NavigationButtons, SelectBoxField } from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StoreContext,
  type Values,
} from '@/framework';
import { isVisitPaid, type Visit } from '@/store';

interface SkipChargingProps {
  onSaveReason?: Handler;
  onCancel?: Handler;
}

interface SkipChargingState {
  visit: Visit | undefined;
  reasonsForNoCharge: readonly string[];
}

type Reader = Pick<StoreContext, 'state' | 'selectors'>;

/**
 * One shared array, so that the fallback is the same object on each read and doesn't look like a
 * change when compared by reference.
 */
const NO_REASONS: readonly string[] = [];

const getReasonsForNoCharge = ({ state, selectors }: Reader): readonly string[] =>
  selectors.getVisitTypePreference(state, 'billing_reasons_for_no_charge', NO_REASONS);

/** Whether the practice offers reasons for not charging, and the current visit has none yet. */
export const canGiveReasonForNoCharge = (reader: Reader): boolean =>
  getReasonsForNoCharge(reader).length > 0 &&
  !reader.selectors.getCurrentVisit(reader.state)?.reason_for_no_charge;

/** Where a provider says why the current visit is not charged. */
export const BillingSkipChargingFragment = componentFactory(
  'BillingSkipChargingFragment',
  ({ Parent }) =>
    class BillingSkipChargingFragment extends Parent<SkipChargingProps, SkipChargingState> {
      override resolveState(context: ResolveContext<SkipChargingProps>): Values {
        return this.own(super.resolveState(context), {
          visit: context.selectors.getCurrentVisit(context.state),
          reasonsForNoCharge: getReasonsForNoCharge(context),
        });
      }

      /**
       * Needs a current visit, as the action is given `visit!` unchecked. The owner is called
       * after the awaited save, so a rejection there keeps it from closing the form.
       */
      async updateReasonForNoCharge(): Promise<void> {
        await this.save(({ reasonForNoCharge }: { reasonForNoCharge: string }) =>
          this.runTransitionAction('updateReasonForNoCharge', this.state.visit!, reasonForNoCharge),
        );
        await this.callProvidedCallback('onSaveReason', []);
      }

      async updateReasonForNoChargeAction({ id }: Visit, reason: string): Promise<void> {
        const store = this.getStore();
        // Asks the service because the visit in the store may be out of date: a colleague can have
        // charged it since.
        const visit = (await this.rarezeAPI('getVisit', { visitID: id }))?.visit;
        if (isVisitPaid(visit)) {
          // Stores the paid visit before throwing, so the screen shows the payment along with the
          // error, and no reason is written for a visit that was charged.
          await store?.multiDispatchUpdate({ data: { visits: [visit] } });
          throw new Error(this.langTerm('visit_is_charged'));
        }
        await this.rarezeAPI('updateReasonForNoCharge', { visitID: id, reason });
        // Follows the service's answer: if that request fails, the store keeps no reason that was
        // never saved. This update also makes `canGiveReasonForNoCharge` false for the visit.
        await store?.multiDispatchUpdate({ data: { visits: [{ id, reason_for_no_charge: reason }] } });
      }

      cancel(): unknown {
        return this.callProvidedCallback('onCancel', []);
      }

      /**
       * The choice is required and can't be cleared, so an empty reason isn't sent. Cancel is
       * disabled while an action is awaited, so the form can't be left halfway through a save.
       */
      override render(): ReactNode {
        return (
          <ContainerView
            style={{ alignSelf: 'stretch', paddingTop: this.styleProp('DEFAULT_PADDING', 0) / 2 }}
          >
            <Form guarded fullWidth ref={this.setFormReference}>
              <SelectBoxField
                field="reasonForNoCharge"
                caption={this.langTerm('reason_for_not_charging')}
                testID="skipChargeReason"
                options={this.state.reasonsForNoCharge}
                validate="required"
                canClear={false}
              />
            </Form>
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('save')}
                eventID="updateReasonForNoCharge"
                testID="save"
                onPress={this.updateReasonForNoCharge}
                actionable
              />
              <Button
                type="link"
                caption={this.langTerm('cancel')}
                eventID="cancelReasonForNoCharge"
                testID="cancel"
                disabled={this.isWaiting()}
                onPress={this.cancel}
              />
            </NavigationButtons>
          </ContainerView>
        );
      }
    },
);
