/** What a new password needs, each with the term that says it. */
const PASSWORD_RULES = [
  { langTerm: 'min_eight_characters', regex: /.{8}/ },
  { langTerm: 'min_one_number', regex: /[0-9]/ },
  { langTerm: 'min_one_uppercase_letter', regex: /[A-Z]/ },
  { langTerm: 'min_one_lowercase_letter', regex: /[a-z]/ },
  { langTerm: 'min_one_special_char', regex: /[ -/:-@[-`{-~]/ },
] as const;

export type PasswordRuleResult = (typeof PASSWORD_RULES)[number] & { valid: boolean };

export const checkPasswordRules = (password: string | null | undefined): PasswordRuleResult[] =>
  PASSWORD_RULES.map((rule) => ({ ...rule, valid: rule.regex.test(password ?? '') }));

/** Whether a password meets all rules. */
export const validatePassword = (password: string | null | undefined): boolean =>
  checkPasswordRules(password).every(({ valid }) => valid);
