/**
 * Lists one sentence for each import that breaks the rules.
 */
export function findImportProblems(file: string, text: string): string[];
