import type { MomentInput } from 'moment';
import { getDateWithFormat, type Insurance } from '@/store';

/** How insurance records write a day. */
export const INSURANCE_DATE_FORMAT = 'MM/DD/YYYY';

export interface PersonalDetails {
  first_name?: string | null;
  last_name?: string | null;
  dob?: MomentInput;
}

/** Whether the patient holds the policy. "Titular" is the word of the Spanish forms. */
export const isOwnPolicy = (insurance: Insurance | null | undefined) =>
  /^(self|titular)$/i.test(insurance?.relationship_to_patient ?? '');

/** The policy-holder members of an insurance for those of the details that are present. */
export const toPolicyHolder = ({ first_name, last_name, dob }: PersonalDetails): Insurance => ({
  ...(first_name && { policy_holder_first_name: first_name }),
  ...(last_name && { policy_holder_last_name: last_name }),
  ...(dob && {
    policy_holder_dob: getDateWithFormat(dob, INSURANCE_DATE_FORMAT).format(INSURANCE_DATE_FORMAT),
  }),
});

/** Whether the patient holds the policy, and it names them otherwise than these details do. */
export const hasDeviatedFromInsuranceInfo = (
  insurance: Insurance | null | undefined,
  details: PersonalDetails,
) =>
  isOwnPolicy(insurance) &&
  Object.entries(toPolicyHolder(details)).some(
    ([name, value]) => insurance?.[name] && insurance[name] !== value,
  );
