// Insurance, payment cards and charging a visit.

export { InsuranceActions } from './insurance/insurance-actions';
export { InsuranceIssueModal } from './insurance/modals/insurance-issue-modal';
export { InsuranceNotVerifiedModal } from './insurance/modals/insurance-not-verified-modal';
export { willMountInsuranceVerification } from './insurance/verification';
