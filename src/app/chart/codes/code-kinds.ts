/** Diagnoses and procedures, each with the term of its name. */
export const CODE_TERMS = { icd: 'icd_code', cpt: 'cpt_code' } as const;

export type CodeKind = keyof typeof CODE_TERMS;
