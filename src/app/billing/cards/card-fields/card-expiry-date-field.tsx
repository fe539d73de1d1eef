/*
 * Presets the kit's date field for a card's expiry; a caller's own format, as the card panel
 * passes, replaces the default.
 */
import { DateField } from '@/app/kit';
import { componentFactory } from '@/framework';

export const CardExpiryDateField = componentFactory(
  'CardExpiryDateField',
  ({ Parent }) =>
    class CardExpiryDateField extends Parent {
      static override defaultProps: object = { format: 'MM/YY', name: 'cc-exp' };
    },
  { parent: DateField },
);
