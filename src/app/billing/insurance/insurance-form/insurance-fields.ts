import { AutoCompleteField, type AutoCompleteFieldProps, type FieldDefinition } from '@/app/kit';
import { isOwnPolicy } from '@/app/people';
import type { Values } from '@/framework';
import { langTerm } from '@/language';
import type { Insurance } from '@/store';
import { escapeSpecText, get, isPlainObject, noe, type Validator } from '@/utils';
import { getInsuranceMode, getStoredPartner, isSameCompany, type TradingPartner } from '../insurance-data';

export const RELATIONSHIP = 'relationship_to_patient';

const ALL_FIELDS = 255;
/** The bit by which a practice marks the fields about the policy holder. */
const POLICY_HOLDER_FIELDS = 2;

/** What the `fields` function of a host is told beside the form's own fields. */
export interface InsuranceFieldContext {
  insuranceUserFullName: string;
  noInsurance: boolean;
  viewOnly: boolean;
  columns: number;
}

/** A patient who holds the policy is not asked about its holder, but sees the answers in the review. */
export const getFieldMask = (insurance: Insurance | undefined, reviewState: boolean | undefined) =>
  isOwnPolicy(insurance) && !reviewState ? ALL_FIELDS & ~POLICY_HOLDER_FIELDS : ALL_FIELDS;

export function getCompanyFieldDefinition(
  { columns }: InsuranceFieldContext,
  props: AutoCompleteFieldProps & { onChange(partner: unknown): void },
): FieldDefinition {
  const refuseTyped: Validator = async (partner) => {
    // A text that was typed and not chosen has no label.
    if (get(partner, 'label')) return undefined;
    // Enter ends the field's own search, whose matches may be those of an earlier text.
    const isUnlisted = !noe(partner) && noe(await props.fetchOptions?.(String(partner)));
    const term = isUnlisted ? 'no_items_found' : 'value_required_for_insurance_company';
    return { type: 'error', message: langTerm(term) };
  };
  return {
    name: 'trading_partner',
    label: langTerm('insurance_company'),
    kind: AutoCompleteField,
    testID: 'insuranceCompany',
    columns,
    props: {
      ...props,
      minSearchLength: 0,
      validate: refuseTyped,
      displayField: (partner: TradingPartner) =>
        getInsuranceMode(partner) === 'manual'
          ? langTerm('not_on_file', { name: partner.label })
          : partner.label,
      selectedOptionFormatter: (shown: TradingPartner | string) =>
        typeof shown === 'string' ? shown : shown.label,
    },
  };
}

export function getConsentFieldDefinition({ columns }: InsuranceFieldContext): FieldDefinition {
  const message = escapeSpecText(langTerm('must_accept_insurance_agreement'));
  return {
    name: 'accept_agreement',
    kind: 'checkbox',
    testID: 'acceptAgreement',
    value: false,
    columns,
    props: { validate: `required(message:${message})` },
  };
}

/** The box for going without insurance, which a host may add through the form's `fields`. */
export const getNoInsuranceCheckboxFieldDefinition = (context: InsuranceFieldContext): FieldDefinition => ({
  name: 'no_insurance',
  kind: 'checkbox',
  testID: 'noInsurance',
  label: langTerm('dont_have_insurance', { fullName: context.insuranceUserFullName }),
  value: context.noInsurance,
  required: false,
  columns: context.columns,
  props: { captionInteractable: true },
});

/** What one of the practice's fields starts with. */
export function getFieldValue(
  { name = '', value: preset }: FieldDefinition,
  insurance: Insurance | undefined,
  viewOnly: boolean,
): unknown {
  const { old_insurance } = insurance ?? {};
  // The record from before the migration may be of a former company.
  const isPresent = isSameCompany(getStoredPartner(insurance ?? {}), getStoredPartner({ old_insurance }));
  const old = viewOnly && isPresent ? old_insurance?.[name] : undefined;
  const value = [insurance?.[name], old, preset].find((one) => !noe(one));
  return name === RELATIONSHIP && typeof value === 'string' ? value.toLowerCase() : value;
}

/** The practice's relationships by their lower-case values, led by a stored one that is not among them. */
export function getRelationshipOptions(
  offered: unknown,
  current: unknown,
): { value: string; label: string }[] {
  const options = (Array.isArray(offered) ? offered : []).map((option) => {
    const { label, value = label }: Values = isPlainObject(option) ? option : { label: option };
    return { value: String(value).toLowerCase(), label: String(label ?? value) };
  });
  const isMissing = typeof current === 'string' && current && !options.some(({ value }) => value === current);
  return isMissing ? [{ value: current, label: current }, ...options] : options;
}
