import { type CardDetails, type CardToken, writeOnce } from '@/api';
import { mixinFactory } from '@/framework';
import type { Card, User } from '@/store';

/** Whose card a dependant pays with: the guarantor's, or "none" for their own. */
export type CardOverride = 'guardian' | 'none';

/** What the service is sent for a card. */
export type CardPayload = (CardDetails | CardToken) & { processor?: string | null };

/** The requests that keep a payment card. A card's number and code pass through here and are kept nowhere. */
export const CardActions = mixinFactory(
  'CardActions',
  ({ Parent }) =>
    class CardActions extends Parent {
      /** The processor's token for the card; the card itself where the practice's processor takes no token. */
      async tokenizeCardAction(owner: User, card: CardDetails): Promise<CardPayload | undefined> {
        const { guarantor, processor } =
          this.getStore(({ state, selectors }) => ({
            guarantor: selectors.getMasterUser(state),
            processor: selectors.getCurrentPractice(state)?.payment_account_processor,
          })) ?? {};
        if (processor !== 'stripe') return { ...card, processor };
        const token = await this.paymentProcessorAPI('validateCardDetail', {
          card,
          processor_mode: (guarantor ?? owner).processor_mode ?? '',
        });
        return token && { ...token, processor };
      }

      async saveCreditCardAction(owner: User, payload: CardPayload, last4: string): Promise<void> {
        const card = await writeOnce(this.getStore(), {
          subject: `card of ${owner.id}`,
          send: () => this.rarezeAPI('saveUserCreditCard', { data: { ...payload, userID: owner.id } }),
          find: async () => {
            const found = (await this._readUser(owner)).user?.card;
            return found?.id !== owner.card?.id && found?.last4 === last4 && found;
          },
        });
        if (!card) throw new Error(this.langTerm('error_generic_error_message'));
        await this._storeCard(owner, card);
      }

      async deleteCreditCardAction(owner: User, cardID: number): Promise<void> {
        await writeOnce(this.getStore(), {
          subject: `card of ${owner.id}`,
          send: () => this.rarezeAPI('deleteUserCreditCard', { userID: owner.id, cardID }),
          find: async () => {
            const { user } = await this._readUser(owner);
            return user && user.card?.id !== cardID;
          },
          isShared: true,
        });
        await this._storeCard(owner, null);
      }

      async _readUser({ id }: User) {
        const guarantorID = this.getStore(({ state, selectors }) => selectors.getMasterUserID(state));
        const answer = await this.rarezeAPI(
          'getUser',
          id === guarantorID ? {} : { userID: guarantorID, dependentID: id },
        );
        return { users: answer?.data.users, user: answer?.data.users?.find((user) => user.id === id) };
      }

      async _storeCard({ id }: User, card: Card | null): Promise<void> {
        await this.getStore()?.multiDispatchUpdate({ data: { users: [{ id, card, preferred_card: card }] } });
      }

      /** The user is read again, since the service decides from the preference which card is the preferred one. */
      async saveCreditCardPreferenceAction(user: User, value: CardOverride): Promise<void> {
        const name = 'card_override';
        await this.rarezeAPI('updatePreference', { name, ownerType: 'User', ownerID: user.id, value });
        const { users } = await this._readUser(user);
        await this.getStore()?.multiDispatchUpdate({
          data: {
            users,
            preferences: [{ owner_type: 'User', owner_id: user.id, name, value }],
          },
        });
      }
    },
);
