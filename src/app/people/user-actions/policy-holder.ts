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

const toDay = (date: MomentInput) =>
  getDateWithFormat(date, INSURANCE_DATE_FORMAT).format(INSURANCE_DATE_FORMAT);

/** The policy-holder members of an insurance for those of the details that are present. */
export const toPolicyHolder = ({ first_name, last_name, dob }: PersonalDetails): Insurance => ({
  ...(first_name && { policy_holder_first_name: first_name }),
  ...(last_name && { policy_holder_last_name: last_name }),
  ...(dob && { policy_holder_dob: toDay(dob) }),
});

const holderOf = (insurance: Insurance) =>
  toPolicyHolder({
    first_name: insurance.policy_holder_first_name,
    last_name: insurance.policy_holder_last_name,
    dob: insurance.policy_holder_dob,
  });

/** Whether a patient's own policy names another name or birthday than these details do. */
export function deviatesFromPolicyHolder(insurance: Insurance, details: PersonalDetails): boolean {
  const held = holderOf(insurance);
  const changed = Object.entries(toPolicyHolder(details));
  return isOwnPolicy(insurance) && changed.some(([name, value]) => name in held && held[name] !== value);
}

/** Whether a child's policy is held by this parent, by all that it says of its holder. */
export function isHeldBy(insurance: Insurance, parent: PersonalDetails): boolean {
  const [held, known] = [holderOf(insurance), toPolicyHolder(parent)];
  const isSame = ([name, value]: [string, unknown]) =>
    String(value).toLowerCase() === String(known[name]).toLowerCase();
  const hasName = held.policy_holder_first_name && held.policy_holder_last_name;
  return Boolean(hasName) && !isOwnPolicy(insurance) && Object.entries(held).every(isSame);
}
