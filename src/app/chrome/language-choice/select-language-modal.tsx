/*
 * A confirm modal with a short text and a LanguageSelect as its message and a single button below.
 * The choice takes effect in the LanguageSelect itself, so confirming passes no language on and
 * merely reports through the onConfirm callback.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ConfirmModal, type ModalButton } from '@/app/kit';
import { componentFactory } from '@/framework';
import { selectLanguageModalStyles } from './language-choice-styles';
import { LanguageSelect } from './language-select';

/** Asks once a session when the account, the practice and the device speak different languages. */
export const SelectLanguageModal = componentFactory(
  'SelectLanguageModal',
  ({ Parent }) =>
    class SelectLanguageModal extends Parent {
      static override styleSheet = selectLanguageModalStyles;
      /**
       * autoClose is switched off here, and the title is given as a term reference, so it isn't
       * bound to the language in use when the class is defined.
       */
      static override defaultProps = {
        allowScrolling: false,
        autoClose: false,
        title: { term: 'choose_your_language' },
      };

      /**
       * Replaces the parent's buttons with one, so there is no cancel button: the language has
       * already switched and there is nothing to take back.
       */
      override getButtons(): ModalButton[] {
        return [
          {
            caption: this.langTerm('confirm'),
            testID: 'confirmLang',
            actionable: true,
            style: 'confirmButton',
            internalContainerStyle: this.style('confirmButtonContainer'),
            captionStyle: 'confirmButtonCaption',
            // The arrow function keeps this bound to the modal when the button calls it.
            onPress: () => this.onConfirm(),
          },
        ];
      }

      /** The modal closes at once: what is confirmed shows already. */
      onConfirm(): void {
        this.callProvidedCallback('onConfirm');
      }

      override renderMessage(): ReactNode {
        return (
          <>
            <AdvancedText style={this.style('contentText')}>
              {this.langTerm('confirm_language_modal_text')}
            </AdvancedText>
            <LanguageSelect />
          </>
        );
      }
    },
  { parent: ConfirmModal },
);
export type SelectLanguageModal = InstanceType<typeof SelectLanguageModal>;
