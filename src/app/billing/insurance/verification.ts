import moment from 'moment';
import type { ComponentBase } from '@/framework';
import { langTerm } from '@/language';
import type { RouteTarget } from '@/navigation';
import {
  formatPhoneNumber,
  type ID,
  type Insurance,
  type Selectors,
  type Store,
  type StoreState,
  type User,
} from '@/store';
import { checkRequiredArguments, DEFAULT_SUPPORT_NUMBER } from '@/utils';
import { namePatient } from './insurance-data';

export interface EligibilityResult {
  success: boolean;
  message?: string;
  /** Absent when the insurer was not asked. */
  remainingAttempts?: number;
}

interface EligibilityResponse {
  validated?: boolean | null;
  remaining_third_party_requests?: number | null;
  communication_error?: boolean | null;
}

export interface EligibilityRequest {
  insuranceData: Insurance;
  user: User;
  practiceID: ID;
}

/** The component, or the application, that asks the service and shows what fails. */
type Asker = Pick<ComponentBase, 'rarezeAPI' | 'attempt' | 'getHealthDocument'>;

/** Only a payer from the service's list can be asked. */
export const canBeLookedUp = (insurance: Insurance | null | undefined) =>
  Boolean(insurance?.trading_partner_id) && !insurance?.no_insurance;

/** Words the insurer's answer for the patient. The service sends none once the day's attempts are used up. */
export function formatValidationResponse(response: EligibilityResponse | undefined): EligibilityResult {
  const remainingAttempts = response?.remaining_third_party_requests ?? 0;
  const failed = (message: string) => ({ success: false, message, remainingAttempts });
  if (response?.communication_error) {
    const supportPhone = formatPhoneNumber(DEFAULT_SUPPORT_NUMBER);
    return failed(langTerm('insurance_validation_communication_error', { supportPhone }));
  }
  if (response?.validated) return { success: true, remainingAttempts };
  if (remainingAttempts <= 0) return failed(langTerm('insurance_validation_continue_without_insurance'));
  const attempts =
    remainingAttempts === 1
      ? langTerm('insurance_validation_1_remaining_attempt')
      : langTerm('insurance_validation_remaining_attempts', { remainingAttempts });
  return failed(
    `${langTerm('insurance_not_verified')}. ${langTerm('insurance_validation_make_sure_info_correct')}. ${attempts}.`,
  );
}

/** Notes how the last check ended: "passed" when the patient goes on without one, null when there has been none. */
export async function recordVerification(
  store: Store | undefined,
  userID: number,
  validated: boolean | 'passed' | null,
) {
  const user = {
    id: userID,
    insurance_last_validated_at: validated === null ? null : moment().toISOString(),
    insurance_validation_result: validated === null ? null : { validated },
  };
  await store?.multiDispatchUpdate({ data: { users: [user] } });
}

/** Asks the insurer and notes the outcome. A request that fails is shown, and answers nothing. */
export async function lookUpEligibility(
  asker: Asker,
  store: Store | undefined,
  { insuranceData, user, practiceID }: EligibilityRequest,
): Promise<EligibilityResult | undefined> {
  const request = { insurance: namePatient(insuranceData, user), userID: user.id, practiceID };
  return asker
    .attempt('eligibilityLookup', async () => {
      const result = formatValidationResponse(await asker.rarezeAPI('eligibilityLookup', request));
      await recordVerification(store, user.id, result.success);
      return result;
    })
    .catch(() => undefined);
}

export interface DailyVerification extends EligibilityResult {
  /** Where the patient must go first, when the check was not successful. */
  routing?: RouteTarget;
}

/** The check at the start of a visit request, which asks the insurer at most once a day. */
export async function willMountInsuranceVerification(
  state: StoreState,
  selectors: Selectors,
  store: Store,
  asker: Asker,
): Promise<DailyVerification> {
  const user = selectors.getCurrentUser(state);
  const practiceID = selectors.getCurrentPracticeID(state);
  checkRequiredArguments('checkInsuranceVerificationUtil', ['user', 'practiceID'], { user, practiceID });
  const record = selectors.practiceAcceptsInsurance(state)
    ? selectors.getCurrentUserHealthRecord(state)
    : undefined;
  const document = await asker.attempt('readInsurance', () =>
    asker.getHealthDocument(record, { force: true }),
  );
  const insuranceData = document?.insurance;
  // Insurance that can't be looked up never becomes verified, and its holder would be sent back again and again.
  if (!user || !practiceID || !insuranceData || !canBeLookedUp(insuranceData)) return { success: true };

  const checkedAt = user.insurance_last_validated_at;
  const result: EligibilityResult | undefined =
    checkedAt && moment(checkedAt).isSame(moment(), 'day')
      ? { success: false }
      : await lookUpEligibility(asker, store, { insuranceData, user, practiceID });
  if (!result || result.success) return result ?? { success: true };
  const { message, remainingAttempts } = result;
  return {
    ...result,
    routing: {
      page: 'InsurancePage',
      props: { mode: remainingAttempts === 0 ? 'verificationFailed' : 'confirm' },
      ...(message && { toast: { type: 'warning', message } }),
    },
  };
}
