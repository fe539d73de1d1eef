/*
 * Turns the confirm modal into a dialog anchored at the bottom on mobile layouts, with its buttons
 * stacked vertically. It overrides two rendering steps of its parents: `renderTitleBarTitle` puts
 * an optional button before the title, and `renderButtons` passes other layout arguments on mobile
 * views. Wide views keep the inherited button row.
 */
import type { ReactNode } from 'react';
import { componentFactory, type StyleInput } from '@/framework';
import { Button, type ButtonProps } from '../../button/button';
import { ContainerView } from '../../container-view/container-view';
import type { SpacerArguments } from '../../layout-container/layout-container';
import { ConfirmModal } from '../confirm-modal/confirm-modal';
import type { ButtonsArguments } from '../generic-modal/generic-modal';
import { bottomModalStyles } from './bottom-modal-styles';

/** A question that lies at the bottom edge of a phone, in reach of the thumb; a plain dialog on wide views. */
export const BottomModal = componentFactory(
  'BottomModal',
  ({ Parent }) =>
    class BottomModal extends Parent {
      static override styleSheet = bottomModalStyles;
      /**
       * With scrolling off, `GenericModal` renders the content in its plain view and ignores
       * `scrollViewProps`.
       */
      static override defaultProps = { layoutMode: 'mobile-anchor-bottom', allowScrolling: false };

      /**
       * The class name follows the direction, so a vertical layout gives `verticalSpacer`; the
       * size of the gap comes in through `spacingStyle`.
       */
      renderButtonSpacer({ direction, spacingStyle }: SpacerArguments): ReactNode {
        return (
          <ContainerView
            className={this.getClassName(null, `${direction}Spacer`)}
            style={this.style('spacerContainer', spacingStyle)}
          />
        );
      }

      /** A button on the left of the title; subclasses answer one. */
      getTitleAltButton(): Omit<ButtonProps, 'ref'> | undefined {
        return undefined;
      }

      /**
       * The subclass's members are spread last and can replace the defaults set here, styles and
       * theme included.
       */
      renderTitleAltButton(): ReactNode {
        const button = this.getTitleAltButton();
        if (!button) return null;
        return (
          <Button
            className={this.getRootClassName('titleAltButton')}
            style={this.style('titleAltButton')}
            internalContainerStyle={this.style('titleAltButtonInternalContainer')}
            testID="modalTitleAltButton"
            theme="default"
            type="link"
            {...button}
          />
        );
      }

      override renderTitleBarTitle(args: {
        titleBarTitleStyle?: StyleInput;
        titleBarIconStyle?: StyleInput;
      }) {
        return (
          <>
            {this.renderTitleAltButton()}
            {super.renderTitleBarTitle(args)}
          </>
        );
      }

      override renderButtons(args: ButtonsArguments): ReactNode {
        if (!this.isMobileView) return super.renderButtons(args);
        // In `GenericModal.renderButtons` these arguments win over the modal's properties, and
        // `buttonContainerProps` is spread after the horizontal `direction`, which is how a row
        // becomes a column.
        return super.renderButtons({
          ...args,
          buttonHorizontalSpacing: this.styleProp('MODAL_BUTTON_HORIZONTAL_SPACING', 0),
          buttonContainerStyle: this.style('layoutButtonContainer', args.buttonContainerStyle),
          buttonContainerProps: {
            direction: 'vertical',
            reverse: true,
            renderSpacer: this.renderButtonSpacer,
          },
        });
      }
    },
  { parent: ConfirmModal },
);
export type BottomModal = InstanceType<typeof BottomModal>;
