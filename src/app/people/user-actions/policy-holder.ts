import type { MomentInput } from 'moment';
import { getDateWithFormat, type Insurance } from '@/store';
import { noe } from '@/utils';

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

const toDay = (date: MomentInput) =>
  getDateWithFormat(date, INSURANCE_DATE_FORMAT).format(INSURANCE_DATE_FORMAT);

/** The policy-holder members of an insurance for those of the details that are present. */
export const toPolicyHolder = ({ first_name, last_name, dob }: PersonalDetails): Insurance => ({
  ...(first_name && { policy_holder_first_name: first_name }),
  ...(last_name && { policy_holder_last_name: last_name }),
  ...(dob && { policy_holder_dob: toDay(dob) }),
});

/** What these details change in an insurance that names the person as its holder, or as its patient. */
function getRenamed(
  insurance: Insurance,
  role: 'policy_holder' | 'patient',
  details: PersonalDetails,
): Insurance {
  const isStale = ([name, value]: [string, unknown]) => {
    const stored = insurance[name];
    return stored && value !== (name.endsWith('dob') ? toDay(String(stored)) : stored);
  };
  const named = Object.entries(toPolicyHolder(details)).map(([name, value]): [string, unknown] => [
    name.replace('policy_holder', role),
    value,
  ]);
  return Object.fromEntries(named.filter(isStale));
}

/** Whether a patient's own policy names another name or birthday than these details do. */
export const hasDeviatedFromInsuranceInfo = (insurance: Insurance, details: PersonalDetails) =>
  isOwnPolicy(insurance) && !noe(getRenamed(insurance, 'policy_holder', details));

/** Whether a child's policy is held by this parent, by all that it says of its holder. */
function isHeldBy(insurance: Insurance, parent: PersonalDetails): boolean {
  const { policy_holder_first_name: first_name, policy_holder_last_name: last_name } = insurance;
  const isSame = (one: string | null | undefined, other: string | null | undefined) =>
    Boolean(one) && one?.toLowerCase() === other?.toLowerCase();
  return (
    !isOwnPolicy(insurance) &&
    isSame(first_name, parent.first_name) &&
    isSame(last_name, parent.last_name) &&
    !getRenamed(insurance, 'policy_holder', { dob: parent.dob })['policy_holder_dob']
  );
}

/** What the new details of a patient change in their own insurance. */
export const renameInOwnInsurance = (insurance: Insurance, details: PersonalDetails): Insurance => ({
  ...getRenamed(insurance, 'patient', details),
  ...(isOwnPolicy(insurance) && getRenamed(insurance, 'policy_holder', details)),
});

/** What the new details of a parent change in a child's insurance. */
export const renameHolder = (
  insurance: Insurance,
  parent: PersonalDetails,
  details: PersonalDetails,
): Insurance => (isHeldBy(insurance, parent) ? getRenamed(insurance, 'policy_holder', details) : {});
