/*
 * Fills the kit's generic modal with a picture of the security code's place on a card and a note
 * about Amex cards. It supplies the styles, title, button and content, and leaves the rest to the
 * parent.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  CLOSE_RESULT,
  type ContentArguments,
  GenericModal,
  genericModalStyles,
  type ModalButtonEntry,
} from '@/app/kit';
import { componentFactory, getMediaAsset, Image, rarezeStyleFactory } from '@/framework';

/**
 * The picture shrinks below 260 in a narrow modal while its height stays 150; the resize mode
 * "contain" keeps it undistorted.
 */
const cvcLocationModalStyles = rarezeStyleFactory(
  (theme) => ({
    picture: { width: 260, maxWidth: '100%', height: 150, alignSelf: 'center' },
    note: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_XSMALL,
      color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 5),
      textAlign: 'center',
      paddingTop: theme.DEFAULT_PADDING * 0.5,
    },
  }),
  genericModalStyles,
);

/** Shows where on a card its security code is printed. */
export const CVCLocationModal = componentFactory(
  'CVCLocationModal',
  ({ Parent }) =>
    class CVCLocationModal extends Parent {
      static override styleSheet = cvcLocationModalStyles;
      /**
       * The parent's close button is turned off, as getButtons supplies one with a caption.
       */
      static override defaultProps: object = { title: { term: 'where_is_cvc' }, closeButton: false };

      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('close'),
            testID: 'cvcLocationModalClose',
            // Closing carries no value, only the result "confirmed", since the modal asks nothing.
            onPress: (press) => this.resolve(undefined, CLOSE_RESULT.confirmed, press),
          },
        ];
      }

      override getContent(_args: ContentArguments): ReactNode {
        return (
          <>
            <Image
              source={getMediaAsset('cvc-code')}
              style={this.style('picture')}
              resizeMode="contain"
              accessibilityLabel={this.langTerm('cvc_location')}
            />
            <AdvancedText style={this.style('note')}>
              {this.langTerm('on_the_front_on_amex_cards', '({term})')}
            </AdvancedText>
          </>
        );
      }
    },
  { parent: GenericModal },
);
