/*
 * Stores the terms that users have agreed to and finds them by user. One selector groups the whole
 * table by user_id, and both readers call the lookup that it returns.
 */
import { getMasterUser, getUser } from '../core/people';
import { groupRecords } from '../group-records';
import { mapToArray, type Reference } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias } from '../template';
import type { User } from './users';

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

/**
 * The result is a function from a user id to that user's agreements, not a list.
 */
const agreementsByUser = createSelector('data.terms_agreements', (agreements) =>
  groupRecords(mapToArray(agreements), ({ user_id }) => user_id),
);

/**
 * The reference is resolved through the user records first, so for a user who isn't found the
 * lookup gets undefined, even if agreements with that user_id are stored.
 */
export const getUserTermsAgreements = (state: StoreState, user: Reference<User>) =>
  agreementsByUser(state)(getUser(state, user)?.id);

export const getMasterUserTermsAgreements = (state: StoreState) =>
  agreementsByUser(state)(getMasterUser(state)?.id);
