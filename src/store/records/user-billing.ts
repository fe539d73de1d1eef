import moment from 'moment';
import { getCurrentUser, getMasterUser, getUser } from '../core/people';
import { getCurrentVisitType, getVisitTypeMembershipFromVisitTypeAndProvider } from '../core/visit-types';
import { arrayUnion } from '../helpers/lists';
import type { Reference } from '../read-table';
import type { StoreState } from '../state';
import { isCurrentUserAPatient } from './accounts';
import { getCurrentVisitPractice } from './current-visit';
import { getUserInsurance } from './health-documents';
import type { Practice } from './practices';
import {
  getPracticePreferenceValue,
  getPreferenceByID,
  getPreferenceValue,
  getUserPreferenceValue,
} from './traits';
import type { User } from './users';

// ---------------------------------------------------------------- insurance

const validationIs = (outcome: true | 'passed') => (state: StoreState, user: Reference<User>) => {
  const { insurance_last_validated_at, insurance_validation_result } = getUser(state, user) ?? {};
  return Boolean(insurance_last_validated_at) && insurance_validation_result?.validated === outcome;
};

export const getUserInsuranceIsValidated = validationIs(true);
/** The validation failed, and the user chose to go on. */
export const getUserContinueWithoutInsuranceVerification = validationIs('passed');

const wasToday = (state: StoreState, user: Reference<User>) =>
  moment(getUser(state, user)?.insurance_last_validated_at).isSame(moment(), 'day');

export const getUserInsuranceIsValidatedToday = (state: StoreState, user: Reference<User>) =>
  getUserInsuranceIsValidated(state, user) && wasToday(state, user);
export const getUserContinueWithoutInsuranceVerificationToday = (state: StoreState, user: Reference<User>) =>
  getUserContinueWithoutInsuranceVerification(state, user) && wasToday(state, user);

/** How a practice takes a user's insurance: nothing when it doesn't, or when the user has none. */
export function getInsuranceTypeInPractice(
  state: StoreState,
  practice: Reference<Practice>,
  user: Reference<User>,
): 'manual' | 'supported' | undefined {
  const manual = getPracticePreferenceValue(state, 'accept_manual_insurance', undefined, practice);
  const supported = getPracticePreferenceValue(state, 'accept_supported_insurance', undefined, practice);
  const insurance = getUserInsurance(state, user);
  if (!insurance || insurance.no_insurance) return undefined;
  if (supported && insurance.trading_partner_id) return 'supported';
  // Where only listed companies are taken, one that the patient has typed pays nothing.
  return manual ? 'manual' : undefined;
}

export const getUserInsuranceType = (state: StoreState, user: Reference<User>) =>
  getInsuranceTypeInPractice(state, getCurrentVisitPractice(state), user);
export const getCurrentUserInsuranceType = (state: StoreState) =>
  getUserInsuranceType(state, getCurrentUser(state));

// ---------------------------------------------------------------- payment

export function getUserCreditCardInfo(state: StoreState, user: Reference<User>) {
  const { preferred_card, card } = getUser(state, user) ?? {};
  return preferred_card ?? card;
}
export const getCurrentUserCreditCardInfo = (state: StoreState) =>
  getUserCreditCardInfo(state, getCurrentUser(state));

/** Whether a dependant's visits are paid with the guardian's card. */
export function isUserUsingGuarantorCard(state: StoreState): boolean {
  const user = getCurrentUser(state);
  const guarantor = getGuarantor(state);
  if (!user || !guarantor?.card) return false;
  // `getPreferenceValue` leaves out what patients have chosen themselves.
  const chosen = getPreferenceByID(state, `User:${user.id}:card_override`)?.value;
  return (chosen ?? getPreferenceValue(state, 'card_override')) === 'guardian';
}

/** The account that can pay for the current user; nothing where a child is signed in itself, as by the front desk. */
export function getGuarantor(state: StoreState): User | undefined {
  const account = getMasterUser(state);
  return getCurrentUser(state)?.id === account?.id ? undefined : account;
}

/** What the provider charges when that differs from the current visit type's own price, in cents. */
export function getProviderDefaultVisitPrice(
  state: StoreState,
  provider: Reference<User>,
): number | undefined {
  const visitType = getCurrentVisitType(state);
  const membership = getVisitTypeMembershipFromVisitTypeAndProvider(state, visitType, provider);
  const price = membership?.billing_default_price_cents;
  const isOwnPrice = price && price > 0 && price !== visitType?.billing_default_price_cents;
  return membership?.billing_require_credit_card && isOwnPrice ? price : undefined;
}

// ---------------------------------------------------------------- what the account must fill in

export const isBillingRequired = (state: StoreState) => getMasterUser(state)?.payment_method_enabled ?? false;
export const isEprescribeRequired = (state: StoreState) => getMasterUser(state)?.eprescribe_enabled ?? false;
export const isInsuranceRequired = (state: StoreState) => getMasterUser(state)?.insurance_enabled ?? false;

/** Whether any of these parts of the health record must be filled in. */
export function isHealthRecordRequired(
  state: StoreState,
  items: string | readonly (string | null | undefined)[] | null | undefined,
  byVisitType = false,
): boolean {
  const visitType = byVisitType ? getCurrentVisitType(state) : undefined;
  const required = visitType
    ? visitType.phi_require_health_record
    : getMasterUser(state)?.health_record_enabled_items;
  const wanted = [items ?? []]
    .flat()
    .flatMap((item) =>
      item ? item.toLowerCase().replace(/^allergies_(general|medications)$/, 'allergies') : [],
    );
  return arrayUnion(required, wanted).length > 0;
}

export const getDownloadSummaryIsDisabled = (state: StoreState) =>
  !isCurrentUserAPatient(state) && Boolean(getUserPreferenceValue(state, 'disallow_visit_summary_downloads'));
