/*
 * Draws one row of a menu: a touchable surface around a view that holds whatever children the
 * caller gives. Focus, selection and disabling come in as props, so the row keeps no state and the
 * menu decides on them. A press leaves through `onClick`, and a row that gains the keyboard's
 * focus scrolls itself into view.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  type Handler,
  Hoverable,
  type StyleInput,
  TouchableOpacity,
  View,
} from '@/framework';
import { preventEventDefault, stopEventPropagation } from '@/platform';
import type { MenuItem } from './menu-items';
import { popupMenuStyles } from './popup-menu-styles';

export interface PopupMenuItemProps {
  item: MenuItem;
  /**
   * The item travels with the event, so a menu can give the same handler to all of its rows.
   */
  onClick?: Handler<[event: unknown, item: MenuItem]>;
  focussed?: boolean;
  disabled?: boolean;
  selected?: boolean;
  style?: StyleInput;
  children?: ReactNode;
}

export const PopupMenuItem = componentFactory(
  'PopupMenuItem',
  ({ Parent }) =>
    class PopupMenuItem extends Parent<PopupMenuItemProps> {
      static override styleSheet = popupMenuStyles;

      /** A long menu opens at the item that the keyboard is on. */
      override componentMounted() {
        super.componentMounted();
        if (this.props.focussed && !this.isMobileView)
          this.getReference<HTMLElement>('row')?.scrollIntoView?.({ block: 'nearest' });
      }

      /** Moves the menu's list so that the item is seen. */
      onPropUpdated_focussed(focussed: boolean) {
        if (focussed && !this.props.disabled)
          this.getReference<HTMLElement>('row')?.scrollIntoView?.({ block: 'nearest', behavior: 'smooth' });
      }

      onPress(event: unknown) {
        // The event is consumed before the check, so a press that arrives for a disabled item does
        // not go on to the elements around the menu either.
        preventEventDefault(event);
        stopEventPropagation(event);
        if (!this.props.disabled) this.props.onClick?.(event, this.props.item);
      }

      override render(children?: ReactNode) {
        const { disabled, style, testID } = this.props;
        const flags = this.getComponentFlagsAsArray();
        // One list feeds both the class name and the style names, so 'selected' has to be in it
        // before either is built.
        if (this.props.selected) flags.push('selected');
        return (
          <TouchableOpacity
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            disabled={disabled}
            focusable={false}
            onPress={this.onPress}
            role="menuitem"
            aria-disabled={disabled}
            {...this.getHoverableProps()}
            ref={this.captureReference('row')}
          >
            <View
              className={this.getRootClassName(null, flags)}
              style={this.style(this.generateStyleNames(null, 'item', flags), style)}
              testID={testID}
            >
              {children}
            </View>
          </TouchableOpacity>
        );
      }
    },
  { mixins: [Hoverable] },
);
