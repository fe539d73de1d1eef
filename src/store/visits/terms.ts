import { langTerm } from '@/language';
import type { TermsAgreementItem } from '../helpers/terms';
import type { Store } from '../screen-store';

/** What a patient agrees to before a visit: the visit type's own text, else the practice's. */
export function getVisitTOS({ selectors, getState }: Store): TermsAgreementItem {
  const state = getState();
  return {
    terms:
      selectors.getCurrentVisitTypeCustomVerbiage(state, 'visit_confirmation') ??
      selectors.getCurrentPracticeCustomVerbiage(state, 'visit_confirmation'),
    validateMessage: langTerm('you_need_to_agree_to_the_terms_and_policies'),
  };
}
