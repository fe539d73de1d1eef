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
  const [holderFirst, holderLast] = divideName(policy_holder_name);
  const [patientFirst, patientLast] = divideName(patient);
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

/** First name and last name, which may have several words. */
function divideName(text: string | null | undefined): [first: string, last: string] {
  const [first = '', ...others] = (text ?? '').trim().split(/\s+/);
  return [first, others.join(' ')];
}

const present = (record: Insurance): Insurance =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => !noe(value)));
