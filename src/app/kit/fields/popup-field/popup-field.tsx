import type { FocusEvent, ReactNode } from 'react';
import {
  componentFactory,
  type ResolveContext,
  type StyleInput,
  TouchableOpacity,
  type Values,
  View,
} from '@/framework';
import {
  getNativeEvent,
  isElemOrDescendant,
  listenToPage,
  preventEventDefault,
  stopEventImmediatePropagation,
} from '@/platform';
import { getComponentTestID } from '@/utils';
import { AdvancedText } from '../../advanced-text/advanced-text';
import type { MenuItem } from '../../popup-menu/menu-items';
import { type MenuCloseOptions, PopupMenu, type PopupMenuProps } from '../../popup-menu/popup-menu';
import { Field } from '../field/field';
import type { FieldProps } from '../field/field-props';
import { KEEPS_FOCUS } from '../text-field/text-field';
import type { TextFieldProps } from '../text-field/text-field-props';
import { popupFieldStyles } from './popup-field-styles';
import { stepFocus } from './step-focus';

/** The properties of a text field go on to the face. */
export interface PopupFieldProps extends TextFieldProps {
  /** Of the floating popup, in the desktop view. */
  popupStyle?: StyleInput;
  popupContainerStyle?: StyleInput;
  popupGroup?: string;
}

export interface OptionRow {
  key: string;
  /** A text gets the look of the list. */
  content: ReactNode;
  onPress(event: unknown): unknown;
  selected?: boolean;
  testID?: string;
  style?: StyleInput;
}

/** Handlers, and what would count twice if the face had it too. */
const NOT_FOR_THE_FACE =
  /^(on[A-Z].*|id|children|value|defaultValue|initialValue|inputRef|options|tooltip|wrapperStyle)$/;

const FALLBACK_WIDTH = 250;

/**
 * A field with a face that shows its value and a popup to choose it in. The popup lies under the face on a phone and
 * floats in the desktop view. Opening counts as the field's focus and closing as its blur, unless the face is typed in.
 */
export const PopupField = componentFactory(
  'PopupField',
  ({ Parent }) =>
    class PopupField extends Parent<PopupFieldProps, { popupVisible: boolean }> {
      static override styleSheet = popupFieldStyles;

      declare _stopWatching?: () => void;

      override resolveState(context: ResolveContext<FieldProps>): Values {
        return this.own(super.resolveState(context), { popupVisible: this.getState('popupVisible', false) });
      }

      override componentMounting() {
        super.componentMounting();
        this.registerDefaultEventAction('keydown', this._onInlineKeyDown);
      }

      override componentUnmounting() {
        this._stopWatching?.();
        super.componentUnmounting();
      }

      onPropUpdated_disabled(disabled: boolean | undefined) {
        if (disabled) this.togglePopup(false);
      }

      onStateUpdated_popupVisible(isOpen: boolean) {
        this._stopWatching?.();
        this._stopWatching = isOpen ? listenToPage('click focusin', this._closeWhenLeft) : undefined;
      }

      // ---------------------------------------------------------------- opening and closing

      /** Whether the face takes text. Its input's own focus is the field's focus then. */
      hasTypedFace(): boolean {
        return false;
      }

      isLocked(): boolean {
        return this.isFlagDisabled() || Boolean(this.props.viewOnly);
      }

      isInPopup(node: unknown): boolean {
        return isElemOrDescendant(this.getReference('popup'), node);
      }

      _getFaceElement(): HTMLElement | null | undefined {
        return this.hasTypedFace() ? this.getFieldReference() : this.getReference<HTMLElement>('face');
      }

      togglePopup(open = !this.state.popupVisible, event?: unknown): void {
        if (open === this.state.popupVisible || (open && (this.isLocked() || this.isBeingSaved()))) return;
        const face = this._getFaceElement();
        this.setState({ popupVisible: open });
        if (this.getReference<HTMLElement>('popup')?.matches(':focus-within'))
          face?.focus({ preventScroll: true });
        if (this.hasTypedFace()) return;
        if (open) {
          // Taking the focus from a text also puts the on-screen keyboard away.
          face?.focus({ preventScroll: true });
          this.defaultOnFocusHandler(event, true);
          return;
        }
        this.defaultOnBlurHandler(event);
        // A blank opens it again.
        if (face?.matches(':focus')) this.setCurrentlyFocussedComponent(this);
      }

      override focus(reverse?: boolean): false | undefined {
        if (this.hasTypedFace()) return super.focus(reverse);
        this.getHostNode()?.scrollIntoView?.({ block: 'nearest' });
        this.togglePopup(true);
        return undefined;
      }

      override blur(): false | undefined {
        this.togglePopup(false);
        return this.hasTypedFace() ? super.blur() : undefined;
      }

      onTogglePopup(event?: unknown): void {
        this.togglePopup(true, event);
      }

      onIconPress(event?: unknown): unknown {
        if (this.isFlagDisabled()) return undefined;
        preventEventDefault(event);
        stopEventImmediatePropagation(event);
        return this.togglePopup(undefined, event);
      }

      /** The floating popup has closed itself. */
      onClose(event?: unknown, item?: MenuItem, options?: MenuCloseOptions): void {
        this.togglePopup(false, event);
        if (options?.tab) this.focusNextField(item?.value ?? this.value(), event, options.reverseTabOrder);
      }

      /** A press elsewhere counts when it ends: closing earlier would move what is being pressed. */
      _closeWhenLeft(event: Event) {
        const { target, type } = event;
        if (!(target instanceof Element) || isElemOrDescendant(this, target) || this.isInPopup(target))
          return;
        if (type === 'click' ? this.isMobileView : target.matches(':focus-visible'))
          this.togglePopup(false, event);
      }

      // ---------------------------------------------------------------- keys

      /** False leaves Enter and the blank to the browser. */
      onKeyboardNavigation(): false | undefined {
        return this.hasTypedFace() || this.state.popupVisible ? false : undefined;
      }

      onAction({ event }: { event?: unknown } = {}) {
        this.togglePopup(true, event);
      }

      /** Arrows lead through the controls of the popup. False keeps the key from the menu around them. */
      onPopupKeyDown(event: unknown): false | undefined {
        const popup = this.getReference<HTMLElement>('popup');
        const key = getNativeEvent<KeyboardEvent>(event);
        if (!popup) return undefined;
        if (!stepFocus(popup, key))
          return key.key === 'Enter' && this.isInPopup(key.target) ? false : undefined;
        preventEventDefault(key);
        return false;
      }

      _onInlineKeyDown(event: unknown) {
        if (!this.state.popupVisible || !this.isMobileView) return;
        const key = getNativeEvent<KeyboardEvent>(event);
        if (key.key !== 'Escape') {
          this.onPopupKeyDown(key);
          return;
        }
        // A modal around the field stays.
        stopEventImmediatePropagation(key);
        this.togglePopup(false, event);
      }

      _onPressableFocus(event: unknown) {
        const { target, currentTarget, relatedTarget } = event as FocusEvent;
        // Without a former place the focus has only come back to the window.
        const isTabbedTo =
          relatedTarget && !this.isInPopup(relatedTarget) && target.matches(':focus-visible');
        if (target === currentTarget && isTabbedTo) this.togglePopup(true, event);
      }

      // ---------------------------------------------------------------- the face

      /** What every face is given: this field's own properties and flags. */
      getFaceProps() {
        return {
          ...this.filterProps<object>(NOT_FOR_THE_FACE),
          skipFormRegistration: true,
          inputRef: this.setFieldReference,
          disabled: this.isFlagDisabled(),
          focussed: this.isFlagFocussed(),
          error: this.isFlagError(),
          wrapperStyle: this.isFlagError() && !this.state.popupVisible && this.style('faceWithError'),
        };
      }

      /** For a face that is only pressed: the test id belongs to the pressable around it. */
      getFixedFaceProps() {
        return {
          ...this.getFaceProps(),
          ...this.getArrowProps(),
          testID: undefined,
          readOnly: true,
          canClear: false,
          autoFill: false,
        };
      }

      getArrowProps() {
        const { popupVisible } = this.state;
        const flags = { ...this.getComponentFlags(), expanded: popupVisible };
        const arrow = popupVisible ? 'fal-fa-angle-up' : 'fal-fa-angle-down';
        return {
          icon: this.isLocked() ? undefined : arrow,
          iconStyle: this.style(this.generateStyleNames(this.props.theme, 'arrowIcon', flags)),
          onIconPress: this.onIconPress,
        };
      }

      renderPressableFace(face: ReactNode): ReactNode {
        const { popupVisible } = this.state;
        return (
          <TouchableOpacity
            ref={this.captureReference<HTMLElement>('face')}
            role="combobox"
            aria-expanded={popupVisible}
            aria-controls={popupVisible ? this._getPopupID() : undefined}
            aria-label={this.getLabel()}
            {...this.getErrorProps()}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            disabled={this.isLocked()}
            onPress={this.onTogglePopup}
            onFocus={this._onPressableFocus}
            onBlur={this._onPressableBlur}
            style={this.style('pressableFace', popupVisible && 'pressableFaceExpanded')}
            testID={this.props.testID ?? getComponentTestID('selectbox', this.props)}
          >
            {face}
          </TouchableOpacity>
        );
      }

      _onPressableBlur() {
        if (!this.state.popupVisible && this.getCurrentlyFocussedComponent() === this)
          this.setCurrentlyFocussedComponent(null);
      }

      getFaceWidth(): number {
        return this.getHostNode()?.clientWidth || FALLBACK_WIDTH;
      }

      // ---------------------------------------------------------------- the popup

      /** Leads a screen reader from the field to its popup. */
      _getPopupID(): string {
        return `${this.getComponentID()}-popup`;
      }

      /** A popup that opens near the end of the screen, or behind the on-screen keyboard, is brought into sight. */
      _captureInlinePopup(popup: HTMLElement | null) {
        this.setReference('popup', popup);
        if (popup) this.getHostNode()?.scrollIntoView?.({ block: 'nearest', behavior: 'smooth' });
      }

      renderInlinePopup(content: ReactNode): ReactNode {
        return (
          <View
            {...(this.hasTypedFace() && KEEPS_FOCUS)}
            ref={this._captureInlinePopup}
            id={this._getPopupID()}
            style={this.style('inlinePopup')}
          >
            {content}
          </View>
        );
      }

      renderOptionRow({ key, content, onPress, selected = false, testID, style }: OptionRow): ReactNode {
        return (
          <TouchableOpacity
            key={key}
            role="option"
            aria-selected={selected}
            // Arrows lead through the list, and Tab past it: there are more than fifty states.
            focusable={false}
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            onPress={onPress}
            style={this.style('option', selected && 'selectedOption', style)}
            testID={testID}
          >
            {typeof content === 'object' ? (
              content
            ) : (
              <AdvancedText style={this.style('optionText')}>{content}</AdvancedText>
            )}
          </TouchableOpacity>
        );
      }

      /** The floating popup: a menu of `items`, or one around the content. */
      renderMenu(props: PopupMenuProps, content?: ReactNode): ReactNode {
        return (
          <PopupMenu
            ref={this.captureReference<PopupMenu>('popupMenu')}
            menuID={this._getPopupID()}
            anchor={this}
            anchorPosition={{ left: 'left', bottom: 'top' }}
            hasArrow={false}
            popupGroup={this.props.popupGroup}
            popupStyle={this.props.popupStyle}
            onClose={this.onClose}
            onHandleKeyDown={content ? this.onPopupKeyDown : undefined}
            {...props}
            popupInternalContainerStyle={this.style(
              'popupInternalContainer',
              { minWidth: this.getFaceWidth() },
              props.popupInternalContainerStyle,
              this.props.popupContainerStyle,
            )}
          >
            {content && (
              <View ref={this.captureReference<HTMLElement>('popup')} style={{ flexShrink: 1 }}>
                {content}
              </View>
            )}
          </PopupMenu>
        );
      }
    },
  { parent: Field },
);
