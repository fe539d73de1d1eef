/*
 * Puts together the texts that a user must accept, each with the message for a refusal. Three of
 * the builders start from a translated sentence of their own and pass it through one shared
 * function, which adds the practice's text if there is one. The store is only read, at the moment
 * of the call, so a result doesn't follow later changes of the state.
 */
import { langTerm } from '@/language';
import type { Practice } from '../records/practices';
import type { User } from '../records/users';
import type { Store } from '../screen-store';

/** Something to accept, and the message for who doesn't. */
export interface TermsAgreementItem {
  terms: string | undefined;
  validateMessage: string;
}

const mustAccept = (practiceName: string | null | undefined) =>
  langTerm('you_must_accept_practice_name_terms_of_use', { practiceName });

/** The practice's own terms; nothing when it has none. */
export function getPracticeTOS(
  store: Store,
  practice: Practice | null | undefined,
): TermsAgreementItem | undefined {
  // The flag on the practice decides, before any text is looked up.
  if (!practice?.custom_terms) return undefined;
  return {
    terms: store.selectors.getPracticeCustomVerbiage(store.getState(), practice, 'custom_practice_terms'),
    validateMessage: mustAccept(practice.name || "practice's"),
  };
}

/** A sentence to agree to, followed by the practice's own terms. */
function withPracticeTerms(
  store: Store,
  practice: Practice | null | undefined,
  lead: string,
): TermsAgreementItem {
  // Only the text is taken over; the message is built anew from the practice's name. Without a
  // text of the practice, the lead stands alone, with no space after it.
  const own = getPracticeTOS(store, practice)?.terms;
  return { terms: own ? `${lead} ${own}` : lead, validateMessage: mustAccept(practice?.name) };
}

export const getPracticeSignInTOS = (store: Store, practice: Practice | null | undefined) =>
  withPracticeTerms(store, practice, langTerm('practice_signing_tos', { practiceName: practice?.name }));

export const getPracticeRequestVisitTOS = (
  store: Store,
  practice: Practice | null | undefined,
  provider: User | null | undefined,
) =>
  withPracticeTerms(
    store,
    practice,
    langTerm('in_requesting_a_visit_with', {
      providerName: provider?.full_name_with_prefix,
      practiceName: practice?.name,
    }),
  );

export const getAddPracticeTOS = (store: Store, practice: Practice | null | undefined) =>
  withPracticeTerms(
    store,
    practice,
    langTerm('i_agree_to_grant_practice_name_access_to_my_health_history', { practiceName: practice?.name }),
  );

/** The product's own terms. */
export const getDefaultTOS = (): TermsAgreementItem => ({
  terms: langTerm('default_rareze_tos'),
  validateMessage: langTerm('default_rareze_tos_validate_error_message'),
});
