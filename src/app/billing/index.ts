// Insurance, payment cards and charging a visit.

export { CardExpiryDateField } from './cards/card-fields/card-expiry-date-field';
export { CardNumberField } from './cards/card-fields/card-number-field';
export { CardSecurityCodeField } from './cards/card-fields/card-security-code-field';
export { CreditCardPanel } from './cards/credit-card-panel/credit-card-panel';
export { CVCLocationModal } from './cards/cvc-location-modal/cvc-location-modal';
export { BillingPanel } from './charging/billing-panel/billing-panel';
export { CalculatorFragment } from './charging/calculator-fragment/calculator-fragment';
export { InsuranceActions } from './insurance/insurance-actions';
export {
  getNoInsuranceCheckboxFieldDefinition,
  type InsuranceFieldContext,
} from './insurance/insurance-form/insurance-fields';
export { InsuranceForm } from './insurance/insurance-form/insurance-form';
export { InsurancePanel } from './insurance/insurance-panel/insurance-panel';
export { InsuranceIssueModal } from './insurance/modals/insurance-issue-modal';
export { InsuranceNotVerifiedModal } from './insurance/modals/insurance-not-verified-modal';
export { willMountInsuranceVerification } from './insurance/verification';
