import moment, { type Moment } from 'moment';
import { INSURANCE_DATE_FORMAT, isOwnPolicy, toPolicyHolder } from '@/app/people';
import { formDataHasChanged, type ID, type Insurance, type User } from '@/store';
import { noe } from '@/utils';

/** A company that the patient typed, or a payer from the service's list, which can be asked. */
export type InsuranceMode = 'manual' | 'supported';

/** An insurance company. */
export interface TradingPartner {
  id?: ID;
  handle?: string | null;
  name?: string | null;
  label?: string | null;
}

export const typedCompany = (name: string): TradingPartner => ({
  id: 'manual',
  handle: null,
  name,
  label: name,
});

export function getInsuranceMode(partner: TradingPartner | undefined): InsuranceMode | undefined {
  if (!partner) return undefined;
  return /^manual/i.test(String(partner.id)) ? 'manual' : 'supported';
}

/** The company that a stored insurance names. */
export function getStoredPartner(insurance: Insurance): TradingPartner | undefined {
  const { trading_partner_id: id, trading_partner_name: name, trading_partner_handle: handle } = insurance;
  const label = insurance.trading_partner_label || name;
  if (name) return id ? { id, handle: handle ?? null, name, label } : typedCompany(name);
  const old = insurance.old_insurance?.provider;
  return typeof old === 'string' && old ? typedCompany(old) : undefined;
}

/** Listed companies may share a name, and are told apart by their ids. A typed one is the listed one of its name. */
export function isSameCompany(one: TradingPartner | undefined, other: TradingPartner | undefined): boolean {
  const areListed = [one, other].every((partner) => getInsuranceMode(partner) === 'supported');
  return one?.name === other?.name && (!areListed || String(one?.id) === String(other?.id));
}

/** What the fields of the insurance form hold. A date field holds a moment once its text is complete. */
export type InsuranceValues = Omit<Insurance, 'policy_holder_dob'> & {
  policy_holder_dob?: string | Moment | null;
};

/** The insurance with the patient's name and birthday as they are on file now: they may have been corrected since. */
export function namePatient(insurance: Insurance, patient: User): Insurance {
  const own = toPolicyHolder(patient);
  return {
    ...insurance,
    ...(isOwnPolicy(insurance) && own),
    // A record that doesn't name its patient gets the policy holder's name for it when it is loaded.
    patient_first_name: own.policy_holder_first_name,
    patient_last_name: own.policy_holder_last_name,
    patient_dob: own.policy_holder_dob,
  };
}

/** The record that the form's values make of the stored one. */
export function toInsuranceData(
  stored: Insurance | undefined,
  values: InsuranceValues,
  partner: TradingPartner | undefined,
  patient: User | undefined,
): Insurance {
  const { trading_partner: _company, accept_agreement: _consent, ...entered } = values;
  const data: Insurance = Object.assign({}, stored, entered);
  // A moment would be sent with its hour, and could become the day before.
  for (const [name, value] of Object.entries(data))
    if (moment.isMoment(value)) Object.assign(data, { [name]: value.format(INSURANCE_DATE_FORMAT) });
  data.no_insurance = Boolean(data.no_insurance);
  data.relationship_to_patient &&= data.relationship_to_patient.toLowerCase();
  if (patient) Object.assign(data, namePatient(data, patient));
  data.policy_number &&= data.policy_number.replace(/\W/g, '');
  if (!partner) return data;
  return {
    ...data,
    trading_partner_id: getInsuranceMode(partner) === 'manual' ? null : (partner.id ?? null),
    trading_partner_handle: partner.handle ?? null,
    trading_partner_name: partner.name ?? null,
    trading_partner_label: partner.label ?? null,
  };
}

const toStoredValue = (value: unknown) => (noe(value) ? null : value);

/**
 * What to save of an edited insurance: the fields that differ from those that the form began with, or from
 * those that it has sent since without an answer. The others may have been corrected elsewhere. With another
 * company it is another policy, which is saved as a whole.
 */
export function getInsuranceChanges(
  edited: Insurance,
  before: readonly Insurance[],
  present: Insurance,
): Insurance {
  const known = before.map((insurance) => toInsuranceData(insurance, {}, undefined, undefined));
  const changes = Object.entries(edited).filter(([name, value]) =>
    known.some((insurance) =>
      formDataHasChanged({ value: toStoredValue(insurance[name]) }, { value: toStoredValue(value) }),
    ),
  );
  const company = getStoredPartner(edited);
  const isSamePolicy = [present, ...before].every((one) => isSameCompany(company, getStoredPartner(one)));
  return isSamePolicy || noe(changes) ? Object.fromEntries(changes) : edited;
}

/** Whether saving would replace a policy that was entered elsewhere, and that the form never showed. */
export function replacesUnseenPolicy(
  edited: Insurance,
  before: readonly Insurance[],
  present: Insurance,
): boolean {
  const isAnswer = edited.trading_partner_name || edited.no_insurance;
  if (!present.trading_partner_name || !isAnswer) return false;
  const company = getStoredPartner(present);
  if ([edited, ...before].some((one) => isSameCompany(company, getStoredPartner(one)))) return false;
  return !noe(getInsuranceChanges(edited, before, present));
}
