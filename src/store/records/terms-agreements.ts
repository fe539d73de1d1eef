import { type Fields, mapPayloadToID } from '../record-table';
import { _actionNameAlias } from '../template';

export interface TermsAgreement
  extends Fields<{
    /** Who agreed. */
    user_id: number;
    practice_id: number;
    name: string;
    friendly_terms_name: string;
    content: string;
    created_at: string;
  }> {
  id: number;
}

export const template = {
  terms_agreements: _actionNameAlias('termsAgreements', mapPayloadToID<TermsAgreement>()),
};
