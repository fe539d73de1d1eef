/*
 * Works out what a visit costs, whether its patient needs a payment card and who may charge it.
 * getVisitPriceFlow first picks the source of the price from the insurance, its validation and the
 * computed pricing; getPrice then reads the amount from that source. getVisitPricing and
 * getVisitBillingRequired both build on getPrice, so the price shown and the card rule agree.
 * Throughout, undefined means a price not known yet and 0 means free, and the two must not be
 * mixed up.
 */
import { formatMoney, get, noe, readMoney } from '@/utils';
import { getCurrentUser, getMasterUser, getUser } from '../core/people';
import {
  getCurrentVisitType,
  getVisitTypeFromVisit,
  getVisitTypeMembershipFromVisitTypeAndProvider,
  getVisitTypePreference,
} from '../core/visit-types';
import { getCurrentVisit } from '../core/visits';
import { isVisitPaid } from '../helpers/visit-states';
import { getModelID, type Reference } from '../read-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { visitOf } from '../visit-of';
import { formatCopayObject } from '../visits/copay';
import { getPracticePreferenceValue } from './traits';
import {
  getInsuranceTypeInPractice,
  getUserContinueWithoutInsuranceVerification,
  getUserCreditCardInfo,
  getUserInsuranceIsValidated,
  isBillingRequired,
} from './user-billing';
import type { User } from './users';
import { getVisitPatient, getVisitProvider } from './visit-people';
import type { Visit } from './visits';

/**
 * What decides a visit's price: the insurance that the practice handles itself ("manual"), what the service
 * computed ("supported") or still computes ("pending"), insurance without a settled price ("ambiguous"), or
 * nothing but the visit type ("cash").
 */
export type PriceFlow = 'manual' | 'supported' | 'ambiguous' | 'pending' | 'cash';

const practiceOf = (state: StoreState, reference: Reference<Visit>) => {
  const visit = visitOf(state, reference);
  return visit?.practice_id || visit?.practiceID;
};

export const getVisitInsuranceType = (state: StoreState, visit: Reference<Visit>) =>
  getInsuranceTypeInPractice(state, practiceOf(state, visit), getVisitPatient(state, visit));

export function getVisitPriceFlow(state: StoreState, visit: Reference<Visit>): PriceFlow {
  const type = getVisitInsuranceType(state, visit);
  // Only supported insurance needs the checks below. Manual insurance is priced from the settings,
  // and a patient without a usable type pays cash.
  if (type !== 'supported') return type ?? 'cash';
  const patient = getVisitPatient(state, visit);
  if (
    !getUserInsuranceIsValidated(state, patient) &&
    !getUserContinueWithoutInsuranceVerification(state, patient)
  ) {
    const showsPrice = getPracticePreferenceValue(
      state,
      'validate_insurance_visit_confirmation_flow',
      false,
      practiceOf(state, visit),
    );
    // Both answers lead getPrice to the default price; "ambiguous" only tells the caller that
    // insurance is involved.
    return showsPrice ? 'ambiguous' : 'cash';
  }
  const { success, invoice } = visitOf(state, visit)?.pricing ?? {};
  // A missing pricing lands here as well, so a visit counts as pending until a result with success
  // set to true is stored.
  if (success !== true) return 'pending';
  // A fixed price settles the invoice alone; otherwise copay and coinsurance must both be there.
  // An amount of 0 counts as present, so a fixed_price of 0 is settled.
  const isSettled = !noe(invoice?.fixed_price) || !noe(invoice?.copay, invoice?.coinsurance);
  // The total must be readable too, since getPrice returns it as it is for "supported". Without
  // this check a null total would give an undefined price, which callers take for one still being
  // computed.
  return isSettled && getInsuredPrice(state, visit) !== undefined ? 'supported' : 'ambiguous';
}

const getInsuredPrice = (state: StoreState, visit: Reference<Visit>) =>
  readMoney(visitOf(state, visit)?.pricing?.total);

/** In dollars; nothing while it isn't known yet. */
function getPrice(state: StoreState, visit: Reference<Visit>): number | undefined {
  const flow = getVisitPriceFlow(state, visit);
  if (flow === 'pending') return undefined;
  if (flow === 'supported') return getInsuredPrice(state, visit);
  const visitType = getVisitTypeFromVisit(state, visit);
  const provider = getVisitProvider(state, visit);
  const membership = getVisitTypeMembershipFromVisitTypeAndProvider(state, visitType, provider);
  const setting = flow === 'manual' ? 'insurance_manual_price_cents' : 'billing_default_price_cents';
  // The provider's own price wins over the type's: 3000 on the membership and 4000 on the type
  // give 30 dollars. Because of ??, a membership price of 0 stays free and doesn't fall back to
  // the type. With no price on either, the visit is free.
  return (membership?.[setting] ?? visitType?.[setting] ?? 0) / 100;
}

/**
 * The visit's pricing is spread first, so price and priceFormatted are the ones to show: in the
 * "ambiguous" flow the total can still say 12.50 while price is 50.
 */
export const getVisitPricing = createSelector(
  getPrice,
  (state: StoreState, visit: Reference<Visit>) => visitOf(state, visit)?.pricing,
  (price, pricing) =>
    price === undefined ? undefined : { ...pricing, price, priceFormatted: formatMoney(price) },
);

/** What a paid visit cost, as a text. */
export function getVisitChargedPrice(state: StoreState, reference: Reference<Visit>): string | undefined {
  const visit = visitOf(state, reference);
  // The amount comes from the copay stored on the visit, not from getPrice, so later changes to
  // the type's prices don't alter it.
  return isVisitPaid(visit) ? formatCopayObject(visit?.copay).priceFormatted : undefined;
}
export const getCurrentVisitChargedPrice = (state: StoreState) =>
  getVisitChargedPrice(state, getCurrentVisit(state));

/** Whether the patient must have a payment card. */
export function getVisitBillingRequired(state: StoreState, visit: Reference<Visit>): boolean {
  const setting = getVisitTypePreference(
    state,
    'billing_require_credit_card',
    'as-required',
    getVisitProvider(state, visit),
    getVisitTypeFromVisit(state, visit),
  );
  if (setting === 'never') return false;
  if (setting === 'required') return true;
  // A pending price is undefined and so not 0: the card is required until the visit is known to be
  // free.
  if (setting === 'as-required') return getPrice(state, visit) !== 0;
  // Any other setting, such as "by-account", leaves the choice to the master user's account, and
  // without one no card is required.
  return getMasterUser(state)?.payment_method_enabled ?? false;
}

export const getVisitEprescribeRequired = (state: StoreState) =>
  getCurrentVisitType(state)?.eprescribe_enabled ?? false;

export const getVisitConfigEnablement = (state: StoreState, key: string, fallback?: unknown) =>
  get(getCurrentVisit(state)?.enablement_configs, key, fallback);

/** True for the visit's provider, those who observe or attend it, and the owners of a practice. */
export function isUserAbleToChargeCurrentVisit(state: StoreState, reference: Reference<User>): boolean {
  const visit = getCurrentVisit(state);
  const userID = getModelID(reference);
  // Without the check on userID, a missing user would equal a visit's missing
  // preferred_physician_id and be allowed to charge.
  if (!visit || userID === undefined) return false;
  if (userID === visit.preferred_physician_id) return true;
  // The stored user comes first; a record passed in directly serves when the store doesn't have
  // that user.
  const user = getUser(state, reference) ?? (typeof reference === 'object' ? reference : undefined);
  return (user?.roles ?? []).some(
    ({ role, rolable_type, rolable_id }) =>
      /^(admin|superadmin|owner)$/i.test(role) ||
      (/^(observer|attending)$/i.test(role) && rolable_type === 'Visit' && rolable_id === visit.id),
  );
}

/** Whether the signed-in person may charge the current visit, its patient has a card, and visits of its type cost anything. */
export function canChargeCurrentVisit(state: StoreState): boolean {
  const visit = getCurrentVisit(state);
  const cardRule = getVisitTypePreference(
    state,
    'billing_require_credit_card',
    'as-required',
    visit?.preferred_physician_id,
    visit?.visit_type_id,
  );
  // Without a current visit the test on kind passes, but isUserAbleToChargeCurrentVisit then
  // answers false.
  return (
    visit?.kind !== 'quick_entry' &&
    cardRule !== 'never' &&
    isBillingRequired(state) &&
    !noe(getUserCreditCardInfo(state, visit?.patient_id)) &&
    isUserAbleToChargeCurrentVisit(state, getCurrentUser(state))
  );
}
