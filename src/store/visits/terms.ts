import { langTerm } from '@/language';
import type { DataStore } from '../data-store';
import type { TermsAgreementItem } from '../helpers/terms';

/** What a patient agrees to before a visit: the visit type's own text, else the practice's. */
export function getVisitTOS({ selectors, getState }: DataStore): TermsAgreementItem {
  const state = getState();
  return {
    terms:
      selectors.getCurrentVisitTypeCustomVerbiage(state, 'visit_confirmation') ??
      selectors.getCurrentPracticeCustomVerbiage(state, 'visit_confirmation'),
    validateMessage: langTerm('you_need_to_agree_to_the_terms_and_policies'),
  };
}
