/*
 * Builds the text keys under which things that belong to an owner are found: owner type, owner id
 * and name, joined by colons. Records may spell their members with underscores or in camel case;
 * the underscore spelling wins when it is filled.
 */
import type { ID } from '../template';

interface Owned {
  owner_type?: string | null;
  ownerType?: string | null;
  owner_id?: ID | null;
  ownerID?: ID | null;
  name?: string | null;
}

interface OfPractice {
  practice_id?: ID | null;
  practiceID?: ID | null;
}

/** The key of a preference or verbiage, such as "Practice:12:chat_enabled". */
export function getTraitableID(trait: Owned | null | undefined): string | undefined {
  if (!trait) return undefined;
  return `${trait.owner_type || trait.ownerType}:${trait.owner_id || trait.ownerID}:${trait.name}`;
}

/**
 * Fixes the last part first: practice_id 12 gives "Practice:12:current_health_record_form".
 */
const formID = (kind: string) => (form: OfPractice | null | undefined) =>
  form ? `Practice:${form.practice_id || form.practiceID}:${kind}` : undefined;

export const getHealthRecordFormID = formID('current_health_record_form');
export const getManualInsuranceFormID = formID('current_manual_insurance_form');
export const getSupportedInsuranceFormID = formID('current_supported_insurance_form');
