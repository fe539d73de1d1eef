/*
 * Shows a coloured message band with either an action button or a close button. A press on the
 * action runs through handleAction, which waits for the answer and then closes unless it was
 * false. The toast does not hide itself: closing means calling onClose, and the owner has to
 * remove it. The type selects the styles, the icon colour and the way a screen reader announces
 * the message.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, type ButtonProps, ContainerView, IconButton } from '@/app/kit';
import { componentFactory, type Handler, type StyleInput, TouchableOpacity, View } from '@/framework';
import { preventEventDefault, stopEventPropagation } from '@/platform';
import { capitalize } from '@/utils';
import { toastStyles } from './toast-styles';

/** What a toast offers to do. Other members go to its button as they are. */
export interface ToastAction
  extends Omit<Partial<ButtonProps>, 'onPress' | 'ref' | 'internalContainerStyle' | 'captionStyle'> {
  /** False keeps the toast open. */
  onPress?(args: { event: unknown; action: ToastAction; toast: unknown }): unknown;
  /** False: a press anywhere on the toast does it. */
  button?: boolean;
  internalContainerStyle?: StyleInput;
  captionStyle?: StyleInput;
}

export interface ToastProps {
  type?: 'success' | 'info' | 'error' | 'warning' | 'issue';
  message?: ReactNode;
  action?: ToastAction;
  avoidSidebar?: boolean;
  onClose?: Handler;
}

/** A short message at the top of the page. */
export const Toast = componentFactory(
  'Toast',
  ({ Parent }) =>
    class Toast extends Parent<ToastProps> {
      static override styleSheet = toastStyles;

      close(event?: unknown) {
        // Stopping the event matters when the whole toast is pressable: otherwise a press on the
        // close button would also reach the toast and run the action.
        preventEventDefault(event);
        stopEventPropagation(event);
        this.callProvidedCallback('onClose');
      }

      async handleAction(event: unknown) {
        const { action } = this.props;
        // The answer is awaited, so a handler may be asynchronous and the toast stays up
        // meanwhile. Only a strict false keeps it open; undefined, null or an action without
        // onPress lets it close. If the handler rejects, the line below is not reached and the
        // toast stays.
        const answer = await action?.onPress?.call(this, { event, action, toast: this });
        if (answer !== false) this.close(event);
      }

      /**
       * Button passes its event inside an object, while the pressable root passes it bare. This
       * unwraps it so that handleAction gets the same argument from both.
       */
      onLinkPress({ event }: { event?: unknown } = {}) {
        return this.handleAction(event);
      }

      /**
       * Acts only for an action that has no button of its own, the same condition under which
       * render makes the root pressable.
       */
      onPress(event: unknown) {
        return this.props.action?.button === false ? this.handleAction(event) : undefined;
      }

      _renderCloseButton(type: string): ReactNode {
        return (
          <IconButton
            icon="fal-fa-times"
            tooltip={this.langTerm('close')}
            eventID="closeToast"
            testID="buttonCloseToast"
            style={this.style('closeButton')}
            iconStyle={this.style(type === 'warning' ? 'closeIconWarning' : 'closeIcon')}
            onPress={({ event }) => this.close(event)}
          />
        );
      }

      _renderActionButton(action: ToastAction, suffix: string): ReactNode {
        // onPress and button are taken out because they are meant for the toast, not for Button.
        // The remaining members are spread over the defaults, so an action can replace the theme
        // or the style, but not the press handler, which is set after them. Its container and
        // caption styles are combined with the toast's own.
        const { onPress: _, button: __, internalContainerStyle, captionStyle, ...props } = action;
        return (
          <Button
            type="link"
            theme="white"
            eventID="toastLink"
            style={this.style('actionButton')}
            {...props}
            internalContainerStyle={this.style(
              'actionButtonInternalContainer',
              `actionButtonInternalContainer${suffix}`,
              internalContainerStyle,
            )}
            captionStyle={this.style('buttonCaption', `text${suffix}`, captionStyle)}
            onPress={this.onLinkPress}
          />
        );
      }

      override render(): ReactNode {
        const { type = 'error', message, action, avoidSidebar } = this.props;
        // Turns 'warning' into 'Warning', the ending of the style names in the sheet.
        const suffix = capitalize(type);
        // There are three cases. No action gives a close button on a plain band. An action gives
        // its button and no close button, unless button is false, in which case the close button
        // stays and the whole band is pressable.
        const isButton = action && action.button !== false;
        const isPressable = action && !isButton;
        // A plain View is used when there is nothing to press, so the band does not present itself
        // as a control.
        const Root = isPressable ? TouchableOpacity : View;
        return (
          <Root
            className={[
              this.getRootClassName(),
              'rarezeAppOverlayIgnoreClick',
              avoidSidebar && 'rarezeAppAvoidSideBar',
            ]
              .filter(Boolean)
              .join(' ')}
            style={this.style('container', isPressable && 'containerWithPointerCursor')}
            {...(isPressable && { onPress: this.onPress })}
          >
            <ContainerView style={this.style('toast', `toast${suffix}`)}>
              <ContainerView
                style={this.style('textContainer')}
                // Read out at once when something went wrong, else at the next pause.
                role={/^(success|info)$/.test(type) ? 'status' : 'alert'}
              >
                <AdvancedText style={this.style('text', `text${suffix}`)} testID="toast">
                  {endSentence(message)}
                </AdvancedText>
              </ContainerView>
              {isButton ? this._renderActionButton(action, suffix) : this._renderCloseButton(type)}
            </ContainerView>
          </Root>
        );
      }
    },
);
export type Toast = InstanceType<typeof Toast>;

/**
 * Adds a full stop to a string that ends without a mark: 'Saved' becomes 'Saved.', while 'Try
 * again?' stays. Elements and other non-string nodes pass through untouched, since their text
 * cannot be extended this way.
 */
const endSentence = (message: ReactNode) =>
  typeof message === 'string' && !/[.!?]$/.test(message) ? `${message}.` : message;
