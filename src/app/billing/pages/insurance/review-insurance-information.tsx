/*
 * Registers a phone and tablet style page, kept off the desktop, that shows its parent's insurance
 * form with the review props fixed.
 */
import type { BasePage } from '@/app/chrome';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import { isDesktop } from '@/platform';
import type { InsurancePageProps } from './insurance';
import { reviewInsurancePageStyles } from './insurance-styles';

/**
 * Used for both the visitHistory and the visit routes, so a change here affects both.
 */
const route: RouteDeclaration = {
  parentPage: 'EnrollmentInsurancePage',
  area: 'visitHistory',
  title: { term: 'insurance' },
  // The desktop view has the insurance in the patient's profile.
  shouldMount: () => !isDesktop(),
};

/** The insurance of a visit's patient, read-only. */
pageFactory(
  reviewInsurancePageStyles,
  'ReviewInsuranceInformationPage',
  ({ Parent }) =>
    class ReviewInsuranceInformationPage extends Parent<InsurancePageProps> {
      override resolveProps(...args: Parameters<BasePage['resolveProps']>): this['props'] {
        // These two come after the spread, so they win over whatever the parent resolved.
        return { ...super.resolveProps(...args), review: true, mode: 'insuranceForm' };
      }
    },
  () => ({ visitHistory: route, visit: route }),
);
