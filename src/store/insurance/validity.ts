/*
 * Checks in order: a patient without insurance, or a practice that takes neither sort, passes at
 * once, and only then do the partner's id and name count.
 */
import { noe } from '@/utils';
import type { Insurance } from '../records/health-documents';

interface InsuranceToCheck {
  /** Of whatever kind. */
  practiceAcceptsInsurance: unknown;
  practiceAcceptsManualInsurance: unknown;
  insuranceData: Insurance | null | undefined;
}

/** Whether a patient's insurance is complete enough for the practice. */
export function isInsuranceInfoValid({
  practiceAcceptsInsurance,
  practiceAcceptsManualInsurance,
  insuranceData,
}: InsuranceToCheck): boolean {
  if (insuranceData?.no_insurance || !(practiceAcceptsInsurance || practiceAcceptsManualInsurance))
    return true;
  // With manual insurance accepted, a name without an id is enough.
  if (!practiceAcceptsManualInsurance && noe(insuranceData?.trading_partner_id)) return false;
  return !noe(insuranceData?.trading_partner_name);
}
