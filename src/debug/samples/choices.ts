// What the sample practice and the sample visit offer to choose from.

const MEDICATIONS = [
  ...['Acetaminophen', 'Albuterol', 'Amlodipine', 'Amoxicillin', 'Aspirin', 'Atorvastatin', 'Cetirizine'],
  ...['Codeine', 'Ibuprofen', 'Insulin', 'Levothyroxine', 'Lisinopril', 'Metformin', 'Naproxen'],
  ...['Omeprazole', 'Penicillin', 'Prednisone'],
];

/**
 * Used for both the conditions and the family history below.
 */
const CONDITIONS = [
  ...['Anemia', 'Anxiety', 'Arthritis', 'Asthma', 'Cancer', 'Depression', 'Diabetes', 'Epilepsy'],
  ...['Heart disease', 'High blood pressure', 'Migraine', 'Stroke'],
];

/**
 * Medications and conditions each stand under two keys as the same array, so a change made in
 * place would show under both.
 */
export const HEALTH_LISTS = {
  allergies_general: ['Bee stings', 'Latex', 'Peanuts', 'Pollen', 'Shellfish'],
  allergies_medications: MEDICATIONS,
  medications: MEDICATIONS,
  conditions: CONDITIONS,
  procedures: [
    ...['Appendectomy', 'Biopsy', 'Bypass', 'Cataract surgery', 'Cesarean section', 'Colonoscopy'],
    ...['Hernia repair', 'Hip replacement', 'Knee replacement', 'Pacemaker', 'Tonsillectomy'],
  ],
  family_history: CONDITIONS,
};

/**
 * The spread copies the keys but shares the arrays with HEALTH_LISTS. Each question's label is
 * expanded to a record with a boolean kind.
 */
export const HEALTH_HISTORY_TEMPLATE = {
  ...HEALTH_LISTS,
  questions: ['Do you smoke?', 'Do you drink alcohol?'].map((label) => ({ label, kind: 'boolean' })),
};

/**
 * Whatever is in more comes last and wins over the defaults: { mask: 2 } replaces the 255, while
 * required stays true.
 */
export function insuranceField(name: string, label: string, kind = 'string', more: object = {}) {
  return { label, name, kind, mask: 255, value: '', required: true, options: null, ...more };
}

/**
 * Must keep "Self", which the first insurance field has as its value.
 */
const RELATIONSHIPS = [
  ...['Self', 'Spouse', 'Father', 'Mother', 'Brother', 'Sister', 'Aunt', 'Uncle', 'Grandfather'],
  ...['Grandmother', 'Son', 'Daughter', 'Legal custodian/guardian'],
];

/**
 * Fields are required unless they say otherwise, as the policy type and the insurer's phone do.
 */
export const INSURANCE_FIELDS = [
  insuranceField('relationship_to_patient', 'Relationship to patient', 'options', {
    value: 'Self',
    options: RELATIONSHIPS,
  }),
  insuranceField('policy_holder_first_name', "Policy holder's first name", 'string', { mask: 2 }),
  insuranceField('policy_holder_last_name', "Policy holder's last name", 'string', { mask: 2 }),
  insuranceField('policy_holder_dob', "Policy holder's date of birth", 'date', { mask: 2 }),
  insuranceField('policy_number', 'Policy number'),
  insuranceField('group_number', 'Group number'),
  insuranceField('policy_type', 'Policy type', 'options', {
    required: false,
    options: ['EPO', 'HDHP', 'HMO', 'POS', 'PPO', 'Other'],
  }),
  insuranceField('provider_phone', "Insurer's phone", 'phone', { required: false }),
];

/**
 * Unlike insuranceField, it takes an id and makes the caller decide whether an answer is required.
 * An omitted value becomes an empty string, and options are null whatever the kind.
 */
export function question(
  id: number,
  name: string,
  label: string,
  kind: string,
  required: boolean,
  value = '',
) {
  return { id, name, label, kind, mask: null, value, required, options: null };
}
