import { noe } from '@/utils';
import type { Insurance } from '../records/health-documents';
import type { User } from '../records/users';

/** Members of the layout that came before: one name for a person. */
interface OldInsurance extends Insurance {
  policy_holder_name?: string | null;
  patient?: string | null;
  provider?: unknown;
  policy_holder?: unknown;
}

/** True for a record in the old layout that was never moved to this one. */
export function insuranceDataNeedsMigration(insurance: Insurance | null | undefined): boolean {
  if (!insurance || 'last_migrated_at' in insurance || 'old_insurance' in insurance) return false;
  return Object.keys(insurance).length >= 2;
}

/** The record in the present layout, with the old one kept inside. */
export function migrateInsuranceData(user: Partial<User> | null | undefined, old: OldInsurance): Insurance {
  const { provider: _, policy_holder: __, policy_holder_name, patient, ...kept } = old;
  const [holderFirst, holderLast] = divideName(policy_holder_name, user);
  const [patientFirst, patientLast] = divideName(patient, user);
  const first = old.policy_holder_first_name || holderFirst || patientFirst;
  const last = old.policy_holder_last_name || holderLast || patientLast;
  const gender = old.patient_gender || old.gender;

  const migrated: Insurance = {
    old_insurance: { ...old },
    last_migrated_at: Date.now(),
    needs_patient_review: true,
    ...kept,
    ...present({
      policy_holder_first_name: first,
      policy_holder_last_name: last,
      policy_holder_dob: old.policy_holder_dob || old.patient_dob,
      // A record may already tell the patient from the policy holder.
      patient_first_name: patientFirst || old.patient_first_name || first,
      patient_last_name: patientLast || old.patient_last_name || last,
      patient_dob: old.patient_dob || old.policy_holder_dob,
      patient_gender: gender,
      gender,
      patient_id: user?.id,
      patient_practice_id: user?.primary_practice_id,
    }),
  };
  const isOwn =
    migrated.policy_holder_first_name === migrated.patient_first_name &&
    migrated.policy_holder_last_name === migrated.patient_last_name;
  migrated.relationship_to_patient =
    old.relationship_to_patient?.toLowerCase() || (isOwn ? 'self' : 'legal custodian/guardian');
  return migrated;
}

/**
 * First and last name, without initials and "Jr.". Whoever has the patient's last name is divided as the patient is:
 * "María del Carmen | García".
 */
function divideName(text: string | null | undefined, user: Partial<User> | null | undefined): string[] {
  const words = (text ?? '')
    .trim()
    .replace(/,?\s+([js]r|i{2,3}|iv)\.?$/i, '')
    .split(/\s+/);
  const name = words.filter((word, index) => index === 0 || !/^\p{Lu}\.?$/u.test(word)).join(' ');
  const last = user?.last_name;
  const isRelated = last && name.toLowerCase().endsWith(` ${last.toLowerCase()}`);
  const end = isRelated ? name.length - last.length - 1 : words[0]!.length;
  return [name.slice(0, end), name.slice(end + 1)];
}

const present = (record: Insurance): Insurance =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => !noe(value)));
