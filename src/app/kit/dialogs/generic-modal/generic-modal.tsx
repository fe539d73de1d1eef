/*
 * Lays out a dialog as title bar, content and rows of buttons inside the base `Modal`, in steps
 * that subclasses can override. `_renderModal` calls the underscored steps, which gather state and
 * properties and hand over to methods such as `renderButtons`. Buttons travel from the `buttons`
 * property or `getButtons` through a map of rows to `renderButton`. Pressing one runs its handler
 * and then `close`, unless the handler answers false. The state holds an error message shown above
 * the title and the position to which the title bar has been dragged.
 */
import { isValidElement, type ReactElement, type ReactNode } from 'react';
import { componentFactory, type ResolveContext, type Style, type StyleInput, type Values } from '@/framework';
import { formatVerbiageProp } from '@/language';
import { listenToPage } from '@/platform';
import { noe } from '@/utils';
import { AdvancedText } from '../../advanced-text/advanced-text';
import { Button, type ButtonProps } from '../../button/button';
import { ContainerView, type ContainerViewProps } from '../../container-view/container-view';
import { Icon } from '../../icon/icon';
import { LayoutContainer, type LayoutContainerProps } from '../../layout-container/layout-container';
import { CLOSE_RESULT, type CloseEvent, Modal, type ModalProps } from '../modal/modal';
import { genericModalStyles } from './generic-modal-styles';

type Without<Props> = Omit<Partial<Props>, 'ref'>;

/** A button of a modal; every other member goes to the `Button` as it is. */
export interface ModalButton extends Omit<ButtonProps, 'onPress' | 'style' | 'captionStyle' | 'ref'> {
  /**
   * Without a key, the position in the row and the caption form one, such as `0Yes`.
   */
  key?: string;
  testID?: string;
  /** False keeps the modal open. */
  onPress?(press: CloseEvent): unknown;
  /** The row that it stands in. */
  group?: string | number;
  /**
   * Asked at every rendering; a falsy answer hides the button. `buttonIndex` counts within the
   * row, hidden buttons included.
   */
  onShouldShow?(args: { button: ModalButton; buttonIndex: number }): unknown;
  focussed?: boolean;
  style?: StyleInput;
  captionStyle?: StyleInput;
}

/** A description, or an element that is shown as it is; empty entries are left out. */
export type ModalButtonEntry = ModalButton | ReactElement | null | undefined | false;

/**
 * Both the properties and the arguments of `renderButtons` have these members. For spacing the
 * argument wins over the property, and in the style lists it comes after it.
 */
interface ButtonAreaStyles {
  buttonGroupContainerStyle?: StyleInput;
  buttonGroupContainerSpacerStyle?: StyleInput;
  buttonGroupContainerProps?: Without<LayoutContainerProps>;
  buttonContainerStyle?: StyleInput;
  buttonContainerSpacerStyle?: StyleInput;
  buttonContainerProps?: Without<LayoutContainerProps>;
  /** Between the rows. */
  buttonVerticalSpacing?: number;
  /** Between the buttons of a row. */
  buttonHorizontalSpacing?: number;
}

export interface ButtonStyles {
  buttonStyle?: StyleInput;
  buttonInternalContainerStyle?: StyleInput;
  buttonCaptionStyle?: StyleInput;
}

export interface GenericModalProps extends ModalProps, ButtonAreaStyles, ButtonStyles {
  title?: ReactNode | { term: string };
  icon?: string;
  iconStyle?: StyleInput;
  iconContainerStyle?: StyleInput;
  /**
   * Shown unless this is exactly false; then the title also loses the side padding that keeps it
   * clear of the button.
   */
  closeButton?: boolean;
  /** The callback that is asked first when the close button is pressed. */
  closeButtonEventName?: string;
  /**
   * Can replace the theme and `testID`, but not the key, label, press handler or styles, which are
   * set after it.
   */
  closeButtonProps?: Without<ButtonProps> & { testID?: string };
  closeButtonStyle?: StyleInput;
  closeButtonContainerStyle?: StyleInput;
  closeButtonIconStyle?: StyleInput;
  allowScrolling?: boolean;
  scrollViewProps?: Partial<ContainerViewProps>;
  contentContainerStyle?: StyleInput;
  /** A function gets the default buttons and the modal. */
  buttons?:
    | readonly ModalButtonEntry[]
    | ((buttons: readonly ModalButtonEntry[], modal: unknown) => readonly ModalButtonEntry[] | undefined);
  buttonProps?: Without<ButtonProps>;
}

interface GenericModalState {
  errorMessage: string;
}

/** The buttons of each row. */
export type ModalButtonMap = Record<string, (ModalButton | ReactElement)[]>;

export interface ButtonsArguments extends ButtonAreaStyles {
  buttons: ModalButtonMap;
}

export interface ContentArguments {
  children?: ReactNode | ((args: object) => ReactNode);
}

/** The dialog that nearly every modal is: a title bar, content that scrolls, and rows of buttons. */
export const GenericModal = componentFactory(
  'GenericModal',
  ({ Parent }) =>
    class GenericModal extends Parent<GenericModalProps, GenericModalState> {
      static override styleSheet = genericModalStyles;
      static override resolvableProps = [
        'title',
        'message',
        'buttonVerticalSpacing',
        'buttonHorizontalSpacing',
      ];

      /**
       * Ends the page listeners of the current title bar. `declare` emits no field, so there is
       * nothing here until `convertTitleBarReference` sets it.
       */
      declare _stopDragging?: () => void;
      /**
       * Distance from the starting place, summed over all drags, so a second drag goes on from
       * where the first ended.
       */
      readonly _offset = { x: 0, y: 0 };
      /**
       * The pointer's last position during a drag; undefined means that no drag is going on.
       */
      declare _dragStart?: { x: number; y: number };

      override resolveProps(
        ...args: [Readonly<GenericModalProps>?, Readonly<GenericModalProps>?]
      ): this['props'] {
        const props = super.resolveProps(...args);
        // A function is resolved here, so later code finds a list or undefined. It runs with the
        // modal as `this`; when it answers undefined, the list is empty and no buttons appear, not
        // the default ones.
        const { buttons } = props as GenericModalProps;
        return {
          ...props,
          buttons:
            typeof buttons === 'function' ? (buttons.call(this, this.getButtons(), this) ?? []) : buttons,
          contentContainerStyle: this.style('formContainer'),
        };
      }

      /**
       * Puts the title, after the inherited formatting, through `formatVerbiageProp`, so that it
       * can be given as a `{ term }` object; `getTitle` and `getDialogName` then work with the
       * result.
       */
      override formatPropValue(name: string, value: unknown) {
        const result = super.formatPropValue(name, value);
        return name === 'title' ? formatVerbiageProp(result) : result;
      }

      override resolveState(context: ResolveContext<GenericModalProps>): Values {
        return this.own(super.resolveState(context), { errorMessage: this.getState('errorMessage', '') });
      }

      /** Closes the modal with that result; the callback of that name is asked first. */
      resolve(eventName?: string, result?: number, extra?: CloseEvent) {
        // `extra` is spread first, so a press cannot overwrite the name or the result. The answer
        // of `close` is returned, so a button handler that passes it on keeps the modal open when
        // it is false.
        return this.close({ ...extra, eventName, result });
      }

      /** Reports a failure without closing. */
      showModalError(errorMessage: string) {
        this.setState({ errorMessage });
      }

      clearModalError() {
        this.setState({ errorMessage: '' });
      }

      // ---------------------------------------------------------------- dragging by the title bar

      /** The title bar is dragged with a mouse only: a finger scrolls. */
      convertTitleBarReference(titleBar: HTMLElement | null): HTMLElement | null {
        // A ref is called with null when the title bar goes and with the element when it comes.
        // Ending the old listeners first keeps them from piling up or from working with a title
        // bar that is gone.
        this._stopDragging?.();
        this._stopDragging = undefined;
        // The whole page is listened to, since a fast pointer leaves the title bar during a drag.
        if (titleBar && !this.isMobilePlatform)
          this._stopDragging = listenToPage('mousedown mousemove mouseup', (event) =>
            this._onTitleBarMouse(titleBar, event as MouseEvent),
          );
        return titleBar;
      }

      /**
       * Pressed at (100, 50) and moved to (110, 45), the modal shifts by 10 and -5; a further move
       * to (115, 45) adds 5 and 0, for an offset of (15, -5).
       */
      _onTitleBarMouse(titleBar: HTMLElement, event: MouseEvent) {
        const { type, clientX: x, clientY: y, buttons, target } = event;
        // Bit 0 of `buttons` is the primary button: 3, both buttons, counts as held; 2, the
        // secondary one alone, does not.
        const isHeld = (buttons & 1) === 1;
        if (type === 'mousedown' && isHeld && titleBar.contains(target as Node)) this._dragStart = { x, y };
        // Also ends a drag whose release happened outside the page and was not heard: the next
        // event comes without the button.
        if (!isHeld) this._dragStart = undefined;
        if (type !== 'mousemove' || !this._dragStart) return;
        this._offset.x += x - this._dragStart.x;
        this._offset.y += y - this._dragStart.y;
        // Moved along with the pointer, so that the next event adds its own step and not the whole
        // way again.
        this._dragStart = { x, y };
        this.setState({
          modalPositionStyle: {
            transform: [{ translateX: this._offset.x }, { translateY: this._offset.y }],
          },
        });
      }

      // ---------------------------------------------------------------- title bar

      getTitle({ title }: { title?: ReactNode }): ReactNode {
        // A view takes no text as its child, not even an empty one.
        if (noe(title)) return null;
        if (isValidElement(title)) return title;
        return <AdvancedText style={this.style('titleBarTitleText')}>{title}</AdvancedText>;
      }

      _renderTitleBarTitle(args: {
        titleBarTitleStyle?: StyleInput;
        titleBarIconStyle?: StyleInput;
      }): ReactNode {
        return this.renderTitleBarTitle(args);
      }

      renderTitleBarTitle({
        titleBarTitleStyle,
        titleBarIconStyle,
      }: {
        titleBarTitleStyle?: StyleInput;
        titleBarIconStyle?: StyleInput;
      }): ReactNode {
        const { icon, iconStyle, iconContainerStyle, title, closeButton } = this.props;
        return (
          <ContainerView
            key="generic-modal-title"
            style={this.style(
              'titleBarTitle',
              closeButton !== false && 'titleBarTitleBesideButton',
              titleBarTitleStyle,
            )}
          >
            {icon && (
              <Icon
                icon={icon}
                style={this.style('titleBarTitleIcon', iconStyle)}
                containerStyle={this.style(
                  'titleBarTitleIconContainer',
                  iconContainerStyle,
                  titleBarIconStyle,
                )}
              />
            )}
            {this.getTitle({ title: title as ReactNode })}
          </ContainerView>
        );
      }

      /**
       * An error appears above the title bar, and the title's top padding is then halved, from 8
       * to 4 with a theme padding of 16. The `alert` role lets screen readers announce the message
       * when it appears.
       */
      _renderTitleBar(): ReactNode {
        const { errorMessage } = this.state;
        if (noe(errorMessage)) return this.renderTitleBar({});
        return (
          <>
            <AdvancedText key="generic-modal-error" style={this.style('errorMessage')} role="alert">
              {errorMessage}
            </AdvancedText>
            {this.renderTitleBar({ titleBarTitleStyle: this.style('titleBarTitleError') })}
          </>
        );
      }

      renderTitleBar({
        titleBarStyle,
        ...args
      }: {
        titleBarStyle?: StyleInput;
        titleBarTitleStyle?: StyleInput;
        titleBarIconStyle?: StyleInput;
      }): ReactNode {
        return (
          <ContainerView
            key="generic-modal-title-bar"
            style={this.style('titleBar', titleBarStyle)}
            ref={this.captureReference('titleBar', this.convertTitleBarReference)}
          >
            {this._renderTitleBarTitle(args)}
            {this.props.closeButton !== false && this._renderCloseButton()}
          </ContainerView>
        );
      }

      /**
       * The closing is handed to `leave` as a function, so it runs when `leave` calls it. The
       * default argument lets this method be called without a press.
       */
      onCloseButtonPress({ event }: { event?: unknown } = {}) {
        const { closeButtonEventName } = this.props;
        return this.leave(() => this.resolve(closeButtonEventName, CLOSE_RESULT.closeButton, { event }));
      }

      _renderCloseButton(): ReactNode {
        return this.renderCloseButton({});
      }

      renderCloseButton({ children }: { children?: ReactNode }): ReactNode {
        const { closeButtonProps, closeButtonStyle, closeButtonContainerStyle, closeButtonIconStyle } =
          this.props;
        return (
          <Button
            theme="white"
            testID="genericModalClose"
            {...closeButtonProps}
            key="generic-modal-close-button"
            accessibilityLabel={this.langTerm('close')}
            onPress={this.onCloseButtonPress}
            style={this.style('closeButton', closeButtonStyle)}
            internalContainerStyle={this.style('closeButtonInternalContainer', closeButtonContainerStyle)}
          >
            {children ?? (
              <Icon icon="fal-fa-times" style={this.style('closeButtonIcon', closeButtonIconStyle)} />
            )}
          </Button>
        );
      }

      // ---------------------------------------------------------------- content

      getContent({ children, ...args }: ContentArguments): ReactNode {
        if (typeof children !== 'function') return children;
        // The function is called during rendering with the modal as `this`, and also gets the
        // modal and its properties, so content can call `resolve` or `showModalError` itself.
        return children.call(this, { ...args, ref: this, refProps: this.props });
      }

      _renderContent(args: { children?: ReactNode }): ReactNode {
        return this.renderContent(args);
      }

      renderContent({ children }: { children?: ReactNode }): ReactNode {
        // Scrolling is on unless this is exactly false. The title bar and the buttons lie outside
        // this container, so they stay in place while the content scrolls.
        const { allowScrolling, scrollViewProps, contentContainerStyle } = this.props;
        return (
          <ContainerView
            key="generic-modal-content-container"
            style={this.style('contentContainer', contentContainerStyle)}
          >
            {allowScrolling === false ? (
              <ContainerView
                key="generic-modal-content"
                style={this.style('contentScrollContainer', 'contentPlainView')}
              >
                {children}
              </ContainerView>
            ) : (
              <ContainerView
                {...scrollViewProps}
                enableScrolling
                style={this.style('contentScrollView')}
                contentContainerStyle={this.style('contentScrollContainer')}
              >
                {children}
              </ContainerView>
            )}
          </ContainerView>
        );
      }

      // ---------------------------------------------------------------- buttons

      /** The default buttons; subclasses answer their own. */
      getButtons(..._overrides: (Partial<ModalButton> | undefined)[]): readonly ModalButtonEntry[] {
        return [];
      }

      _getButtons(): ModalButtonMap {
        // An empty list in the properties means no buttons, while a missing one means the
        // defaults; a check of the length would mix up the two.
        const buttons = (this.props.buttons as readonly ModalButtonEntry[] | undefined) ?? this.getButtons();
        return this._buttonsArrayToButtonMap(buttons);
      }

      _buttonsArrayToButtonMap(buttons: readonly ModalButtonEntry[]): ModalButtonMap {
        const rows: ModalButtonMap = {};
        for (const button of buttons) {
          if (!button) continue;
          // Entries without a group and ready elements share row `0`; `String` makes the groups 1
          // and '1' the same row.
          const row = isValidElement(button) ? '0' : String((button as ModalButton).group ?? '0');
          rows[row] = [...(rows[row] ?? []), button];
        }
        return rows;
      }

      _renderButton(
        button: ModalButton | ReactElement,
        buttonIndex: number,
        styles: ButtonStyles = {},
      ): ReactNode {
        return this.renderButton({ ...styles, button, buttonIndex });
      }

      renderButton({
        button,
        buttonIndex,
        buttonStyle,
        buttonInternalContainerStyle,
        buttonCaptionStyle,
      }: ButtonStyles & { button: ModalButton | ReactElement; buttonIndex: number }): ReactNode {
        // A ready element keeps its own press handler, so pressing it does not close the modal by
        // itself.
        if (isValidElement(button)) return button;
        const { props } = this;
        const { group, onShouldShow, focussed, onPress, key, ...given } = button as ModalButton;
        if (onShouldShow && !onShouldShow({ button, buttonIndex })) return null;
        return (
          <Button
            theme="white"
            {...props.buttonProps}
            {...(given as Without<ButtonProps>)}
            key={key ?? `${buttonIndex}${given.caption}`}
            captionStyle={this.style(
              'buttonCaption',
              props.buttonCaptionStyle,
              buttonCaptionStyle,
              given.captionStyle,
            )}
            style={this.style('button', props.buttonStyle, buttonStyle, given.style)}
            internalContainerStyle={this.style(
              'buttonInternalContainer',
              props.buttonInternalContainerStyle,
              buttonInternalContainerStyle,
              given.internalContainerStyle as Style,
            )}
            // The button ignores further presses until this is done, and works again if the modal stays.
            onPress={async (press: { event: unknown }) => {
              const record = { ...press, button, buttonIndex };
              // The handler is awaited, so a promise of false also keeps the modal open, and a
              // handler that throws does not reach `close`. Without a handler the answer is
              // undefined and the modal closes.
              if ((await onPress?.call(this, { ...record, modal: this })) !== false) await this.close(record);
            }}
          />
        );
      }

      _renderButtons(): ReactNode {
        return this.renderButtons({ buttons: this._getButtons() });
      }

      /**
       * The default spacing comes from the arguments, then the properties, then the styles. The
       * order of the spreads matters: `buttonContainerProps` from the properties comes before
       * `direction` and cannot change it, while that from the arguments comes last and can, which
       * `BottomModal` uses to stack its buttons.
       */
      renderButtons({ buttons, ...args }: ButtonsArguments): ReactNode {
        const { props } = this;
        // JavaScript lists integer-like keys first, in rising order, then the others as they were
        // added. Buttons with the groups `extra`, 2 and none thus give the rows 0, 2, `extra`,
        // whatever their order in the list.
        const rows = Object.entries(buttons);
        // Without rows the container is left out too, so its border and padding do not show under
        // the content.
        if (rows.length === 0) return null;
        return (
          <LayoutContainer
            className={this.getClassName(null, 'buttonGroupContainer')}
            spacing={
              args.buttonVerticalSpacing ??
              props.buttonVerticalSpacing ??
              this.styleProp<number>('MODAL_BUTTON_VERTICAL_SPACING', 0)
            }
            {...props.buttonGroupContainerProps}
            direction="vertical"
            key="generic-modal-button-group-container"
            style={this.style(
              'buttonGroupContainer',
              props.buttonGroupContainerStyle,
              args.buttonGroupContainerStyle,
            )}
            spacerStyle={this.style(
              'buttonGroupContainerSpacer',
              props.buttonGroupContainerSpacerStyle,
              args.buttonGroupContainerSpacerStyle,
            )}
            {...args.buttonGroupContainerProps}
          >
            {rows.map(([row, entries]) => (
              <LayoutContainer
                className={this.getClassName(null, 'buttonContainer')}
                spacing={
                  args.buttonHorizontalSpacing ??
                  props.buttonHorizontalSpacing ??
                  this.styleProp<number>('MODAL_BUTTON_HORIZONTAL_SPACING', 0)
                }
                {...props.buttonContainerProps}
                direction="horizontal"
                key={`generic-modal-button-container-${row}`}
                style={this.style('buttonContainer', props.buttonContainerStyle, args.buttonContainerStyle)}
                spacerStyle={this.style(
                  'buttonContainerSpacer',
                  props.buttonContainerSpacerStyle,
                  args.buttonContainerSpacerStyle,
                )}
                {...args.buttonContainerProps}
              >
                {entries.map((button, index) => this._renderButton(button, index))}
              </LayoutContainer>
            ))}
          </LayoutContainer>
        );
      }

      /** Names the dialog for screen readers. */
      getDialogName(): string | undefined {
        const { title } = this.props;
        // A title given as an element has no plain text to offer, so the dialog then gets no name
        // from here.
        return typeof title === 'string' ? title : undefined;
      }

      /**
       * `label` stands before the spread, so the caller can give another; `children` stands after
       * it, so the assembled dialog replaces the raw children that it contains.
       */
      override _renderModal(content: { children?: ReactNode }): ReactNode {
        return super._renderModal({
          label: this.getDialogName(),
          ...content,
          children: (
            <>
              {this._renderTitleBar()}
              {this._renderContent({ children: this.getContent({ children: content.children }) })}
              {this._renderButtons()}
            </>
          ),
        });
      }
    },
  { parent: Modal },
);
export type GenericModal = InstanceType<typeof GenericModal>;
