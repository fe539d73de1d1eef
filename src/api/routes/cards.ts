/*
 * Saves and deletes a user's payment cards, and hands the typed details over for purging after a
 * save.
 */
import { type Card, purgeCCInfoFromMemory } from '@/store';
import { type ID, mainRoute, path } from '../engines';

interface CardInput {
  userID: ID;
  /** The practice's payment processor. */
  processor?: string | null;
  /** As typed, or the processor's token in place of them all. */
  name?: string;
  number?: string;
  expiryYear?: string;
  expiryMonth?: string;
  cvc?: string;
}

export const saveUserCreditCard = mainRoute({
  require: ['data', 'data.userID'],
  // The whole data object is the body, so userID and each member added to CardInput are sent too.
  request: ({ data }: { data: CardInput }) => ({
    method: 'POST',
    url: path`/users/${data.userID}/cards.json`,
    data,
  }),
  mutator: (body) => (body as { card?: Card }).card,
  // This must wait for success: the object purged is the very one used as the request's body.
  beforeSuccess(card, route) {
    purgeCCInfoFromMemory(route.props.data);
    return card;
  },
});

export const deleteUserCreditCard = mainRoute({
  require: ['userID', 'cardID'],
  request: ({ userID, cardID }: { userID: ID; cardID: ID }) => ({
    method: 'DELETE',
    url: path`/users/${userID}/cards/${cardID}.json`,
  }),
});
