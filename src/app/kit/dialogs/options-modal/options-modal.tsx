/*
 * Builds on the generic dialog to offer a row of icon buttons and one cancel button. A subclass
 * supplies the options, which render draws ahead of the children before handing both to the
 * parent's render. Cancelling asks the provided callback first and closes only when that does not
 * refuse.
 */
import type { ReactNode } from 'react';
import { componentFactory, type Handler, type ModalManager } from '@/framework';
import { ContainerView } from '../../container-view/container-view';
import { IconButton, type IconButtonProps } from '../../icon-button/icon-button';
import { GenericModal, type GenericModalProps, type ModalButtonEntry } from '../generic-modal/generic-modal';
import { CLOSE_RESULT, type CloseEvent } from '../modal/modal';
import { optionsModalStyles } from './options-modal-styles';

export type ModalOption = Pick<IconButtonProps, 'eventID' | 'icon' | 'caption' | 'onPress'>;

export interface OptionsModalProps extends GenericModalProps {
  /** False keeps the modal open. */
  onCancel?: Handler<CloseEvent>;
}

/** A choice between a few large icons: at the bottom edge of a phone, a plain dialog on wide views. */
export const OptionsModal = componentFactory(
  'OptionsModal',
  ({ Parent }) =>
    class OptionsModal extends Parent<OptionsModalProps> {
      static override styleSheet = optionsModalStyles;
      static override defaultProps = {
        allowScrolling: false,
        calculateParentContainerStyle(this: ModalManager) {
          // Runs with the modal manager as this, not the modal. On wide views it gives false, so
          // no style is added.
          return this.isMobileView && { alignItems: 'stretch', justifyContent: 'flex-end' };
        },
      };

      override renderTitleBar(...args: Parameters<GenericModal['renderTitleBar']>): ReactNode {
        return this.isMobileView ? null : super.renderTitleBar(...args);
      }

      /**
       * Empty unless a subclass overrides it. The eventID serves as the key in render, so two
       * options must not share one.
       */
      getOptions(): readonly ModalOption[] {
        return [];
      }

      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('cancel'),
            testID: 'optionsModalCancel',
            onPress: this.onCancel,
          },
        ];
      }

      async onCancel(press: CloseEvent): Promise<unknown> {
        // The answer is awaited, so a callback may decide later. Only an exact false keeps the
        // modal open; undefined, as from a callback that returns nothing, goes on to close it as
        // denied.
        if ((await this.callProvidedCallback('onCancel', press)) === false) return false;
        return this.close({ ...press, result: CLOSE_RESULT.denied });
      }

      override render(children?: ReactNode) {
        return super.render(
          <>
            {this.getOptions().map((option) => (
              <ContainerView key={option.eventID} style={this.style('modalOptionButton')}>
                <IconButton {...option} size={this.styleProp('ICON_SIZE_LARGE')} />
              </ContainerView>
            ))}
            {children}
          </>,
        );
      }
    },
  { parent: GenericModal },
);
export type OptionsModal = InstanceType<typeof OptionsModal>;
