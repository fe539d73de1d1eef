import { type ID, mainRoute, path } from '../engines';
import { mutateFastJSONResponse } from '../normalise';

interface GetAgreementsProps {
  userID: ID;
  offset?: number | null;
  limit?: number | null;
  /** Only these attributes are wanted. */
  fields?: readonly string[] | null;
}

export const getUserTermsAgreements = mainRoute({
  require: ['userID'],
  request: ({ userID, offset, limit, fields }: GetAgreementsProps) => ({
    url: path`/users/${userID}/user_terms_agreements`,
    API_VERSION: 3,
    data: { offset, limit, fields: fields ? { terms_agreements: fields } : undefined },
  }),
  mutator: mutateFastJSONResponse,
});

interface Agreement {
  practiceID: ID;
  /** The text that was agreed to. */
  terms: string;
  /** "rareze_tos", "practice_tos", "visit_consent", "insurance_consent" or "dependent_consent". */
  name: string;
}

export const createUserTermsAgreements = mainRoute({
  require: ['userID', 'agreements'],
  request({ userID, agreements }: { userID: ID; agreements: readonly Agreement[] }, route) {
    const needed = ['practiceID', 'terms', 'name'];
    route.require(
      ...agreements.flatMap((_, index) => needed.map((member) => `agreements[${index}].${member}`)),
    );
    return {
      method: 'POST',
      url: path`/users/${userID}/user_terms_agreements`,
      API_VERSION: 3,
      data: {
        agreements: agreements.map(({ practiceID, terms, name }) => ({
          practice_id: practiceID,
          content: terms,
          name,
        })),
      },
    };
  },
});
