/*
 * Builds a text field for a card's security code that reduces typed text to digits and lays a link
 * over the input. A press on the link first goes to the owner's onWhere and then opens the modal
 * that shows where the code is printed.
 */
import type { ReactNode } from 'react';
import { ContainerView, type FormatOptions, Link, TextField, textFieldStyles } from '@/app/kit';
import { componentFactory, type Handler, rarezeStyleFactory } from '@/framework';
import type { FormatterMode } from '@/utils';
import { toDigits } from '../card-brand';
import { CVCLocationModal } from '../cvc-location-modal/cvc-location-modal';

const cardSecurityCodeFieldStyles = rarezeStyleFactory(
  (theme) => ({
    where: {
      position: 'absolute',
      top: 0,
      right: theme.DEFAULT_PADDING + 20,
      height: theme.DEFAULT_FIELD_HEIGHT,
      justifyContent: 'center',
      zIndex: 2,
      desktop: { right: theme.DEFAULT_PADDING * 0.25 },
    },
    whereText: { fontSize: theme.FONT_SIZE_XSMALL },
  }),
  textFieldStyles,
);

/** A card's security code, with a link to where it is printed. */
export const CardSecurityCodeField = componentFactory(
  'CardSecurityCodeField',
  ({ Parent }) =>
    class CardSecurityCodeField extends Parent<{ onWhere?: Handler<[event: unknown]> }> {
      static override styleSheet = cardSecurityCodeFieldStyles;
      // The link "Where?" stands in the place of the clear button.
      static override defaultProps: object = {
        name: 'cc-csc',
        keyboardType: 'numeric',
        maxLength: 4,
        canClear: false,
      };

      /**
       * Strips non-digits only on the way from the text to the value. An empty or null value
       * passes unchanged, since toDigits would turn null into an empty string.
       */
      override formatValue(value: unknown, direction: FormatterMode, options: FormatOptions): unknown {
        return super.formatValue(
          direction === 'unformat' && value ? toDigits(value) : value,
          direction,
          options,
        );
      }

      /**
       * Only an exact false from the owner's callback keeps the modal closed; a handler that
       * returns nothing lets it open.
       */
      onWhere(event: unknown): void {
        if (this.callProvidedCallback('onWhere', [event]) !== false) this.pushModal(<CVCLocationModal />);
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView style={this.style('where')}>
            <Link
              caption={this.langTerm('where')}
              testID="cvcWhere"
              eventID="cvcWhere"
              textStyle={this.style('whereText')}
              onPress={this.onWhere}
            />
          </ContainerView>,
        );
      }
    },
  { parent: TextField },
);
