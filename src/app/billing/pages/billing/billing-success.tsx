/*
 * Tells the provider that the patient has been charged, with an icon and a continue button that
 * leads back to the visit's summary. It draws nothing itself: the texts go in as props for the
 * notice page type.
 */
import type { BasePage } from '@/app/chrome';
import { rarezeStyleFactory, type StyleSheet } from '@/framework';
import { pageFactory } from '@/navigation';
import { billingRoutes } from './billing-frame';

const billingSuccessPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({ bigIcon: { color: theme.MAIN_COLOR, mobile: { fontSize: theme.APP_WIDTH * 0.35 } } }),
    baseSheet,
  );

pageFactory(
  billingSuccessPageStyles,
  'BillingSuccessPage',
  ({ Parent }) =>
    class BillingSuccessPage extends Parent {
      /**
       * The texts come after the inherited props, so they replace any that were passed in under
       * the same names.
       */
      override resolveProps(...args: Parameters<BasePage['resolveProps']>): this['props'] {
        return {
          ...super.resolveProps(...args),
          pageTitle: this.langTerm('billing_successful', '{term}!'),
          pageDescription: this.langTerm('your_patient_has_been_charged'),
          pageIcon: 'fal-fa-dollar-sign',
          buttonCaption: this.langTerm('continue'),
        };
      }
    },
  () =>
    billingRoutes({
      pageType: 'notice',
      hasSideMenu: false,
      // Back to the summary from which the visit was charged: a second one would lead back through the billing pages.
      next: { page: 'VisitSummaryPage', direction: 'back' },
      // Going forward, a visit whose payment was skipped doesn't get the message about a charge.
      shouldMount: ({ direction, state, selectors }) =>
        direction === 'back' || !selectors.isCurrentVisitPaymentSkipped(state),
    }),
);
