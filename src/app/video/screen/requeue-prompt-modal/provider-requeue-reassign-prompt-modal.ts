/*
 * Recasts the kit's two-button confirmation as a choice between two destinations and adds a link
 * for leaving without either. Since denying already means the queue here, closing reports under a
 * name of its own, `onClose`, and a provider who merely backs out isn't taken to have chosen.
 */
import { ConfirmModal, type ModalButtonEntry } from '@/app/kit';
import { componentFactory } from '@/framework';
import { providerRequeueReassignPromptModalStyles } from './provider-requeue-reassign-prompt-modal-styles';

/** Asks a provider who gives a visit back where it should go: `onDeny` is the queue, `onConfirm` a colleague. */
export const ProviderRequeueReassignPromptModal = componentFactory(
  'ProviderRequeueReassignPromptModal',
  ({ Parent }) =>
    class ProviderRequeueReassignPromptModal extends Parent {
      static override styleSheet = providerRequeueReassignPromptModalStyles;
      static override defaultProps = {
        title: { term: 'what_would_you_like_to_do' },
        allowScrolling: false,
        closeButtonEventName: 'onClose',
      };

      /**
       * The parent builds the two answers and takes just new captions for them. Cancel shares the
       * close button's handler, so both ways out end alike.
       */
      override getButtons(): readonly ModalButtonEntry[] {
        return [
          ...super.getButtons({ caption: this.langTerm('requeue') }, { caption: this.langTerm('reassign') }),
          {
            group: 1,
            type: 'link',
            caption: this.langTerm('cancel'),
            captionStyle: this.style('cancelCaption'),
            testID: 'providerRequeueReassignPromptModalCancel',
            onPress: this.onCloseButtonPress,
          },
        ];
      }
    },
  { parent: ConfirmModal },
);
