/*
 * Turns the select into one for several values by putting a check box into each option. The state
 * holds an array, and the boxes keep no answer of their own: they are drawn from that array, and a
 * tick goes through `onCheckBoxValueChange`, which stores a new one. The popup stays open
 * meanwhile, as choosing an item does nothing here. In the desktop menu the blank key takes the
 * same way as a click on a box.
 */
import type { ReactNode } from 'react';
import { componentFactory, View } from '@/framework';
import { getNativeEvent, preventEventDefault } from '@/platform';
import { Button } from '../../button/button';
import type { MenuItem } from '../../popup-menu/menu-items';
import type { PopupMenu } from '../../popup-menu/popup-menu';
import { CheckBoxField } from '../check-box-field/check-box-field';
import type { FieldOption } from '../field/field-options';
import { SelectBoxField } from '../select-box-field/select-box-field';
import { SelectCheckBoxFieldStyles } from './select-check-box-field-styles';

/** The focus stays the select's while its boxes are ticked. */
const refuseFocus = () => false;

/** Several values out of a fixed list; the value lists them in the order in which they were ticked. */
export const SelectCheckBoxField = componentFactory(
  'SelectCheckBoxField',
  ({ Parent }) =>
    class SelectCheckBoxField extends Parent {
      static override styleSheet = SelectCheckBoxFieldStyles;

      /**
       * Whatever is not an array, such as null before the first tick, reads as nothing ticked.
       */
      _getTicked(): readonly unknown[] {
        const { value } = this.state;
        return Array.isArray(value) ? value : [];
      }

      /**
       * Compares by identity, so 1 does not match '1', and an object matches just itself.
       */
      isCheckboxSelected(value: unknown): boolean {
        return this._getTicked().includes(value);
      }

      /**
       * The captions follow the order of the options, not that of the ticks: ticking Weeks and
       * then Days still reads "Days, Weeks". The filter drops the false of options that are not
       * ticked and captions that are empty.
       */
      override getSelectionCaption(): string {
        return this.iterateOptions(({ value, caption }) => this.isCheckboxSelected(value) && caption)
          .filter(Boolean)
          .join(', ');
      }

      onCheckBoxValueChange(value: unknown, isTicked: boolean, event?: unknown): void {
        // Taking the value out first keeps it from being listed twice: ticking 'a' again in ['a',
        // 'b'] gives ['b', 'a']. The old array is left unchanged.
        const others = this._getTicked().filter((other) => other !== value);
        this.value(isTicked ? [...others, value] : others, { userInitiated: true, event });
      }

      /**
       * Leaves an empty array rather than null; the inherited `hasValue` counts that as no value.
       */
      clearAllCheckboxes(): void {
        this.value([], { userInitiated: true });
      }

      /** Enter and Tab only close the menu. */
      override onMenuItemClick(): void {}

      /** The blank ticks the box that the arrows have led to. */
      _onMenuKeyDown(event: unknown): false | undefined {
        const item = this.getReference<PopupMenu>('popupMenu')?.getCurrentlyFocussedItem();
        // Other keys, and a blank with no item in focus, return undefined; false is returned just
        // when the blank has been dealt with here.
        if (!item || getNativeEvent<KeyboardEvent>(event).key !== ' ') return undefined;
        // Otherwise the browser's own response to the blank, such as scrolling the page, would
        // come on top.
        preventEventDefault(event);
        this.onCheckBoxValueChange(item.value, !this.isCheckboxSelected(item.value), event);
        return false;
      }

      /**
       * Shared by the mobile rows and the desktop menu, so a tick works alike in both.
       */
      renderPopupMenuItem({ caption, value }: MenuItem | FieldOption): ReactNode {
        return (
          <CheckBoxField
            skipFormRegistration
            captionInteractable
            caption={caption}
            value={this.isCheckboxSelected(value)}
            wrapperStyle={this.style('checkBox')}
            style={this.style('checkBoxRow')}
            onFocus={refuseFocus}
            onChange={(isTicked, event) => this.onCheckBoxValueChange(value, Boolean(isTicked), event)}
          />
        );
      }

      /**
       * The `selected` argument of the parent is left out, as the box looks its state up by
       * itself.
       */
      override renderMobilePopupItem(option: FieldOption, key: string): ReactNode {
        return (
          <View key={key} style={this.style('option')}>
            {this.renderPopupMenuItem(option)}
          </View>
        );
      }

      /**
       * Goes to the desktop menu alone; the mobile list has no such footer.
       */
      renderPopupMenuFooter(): ReactNode {
        return (
          <View style={this.style('clearAllContainer')}>
            <Button
              type="link"
              actionable
              testID="clearCheckBoxes"
              caption={this.langTerm('clear_all')}
              internalContainerStyle={this.style('clearAllInternalContainer')}
              onPress={this.clearAllCheckboxes}
            />
          </View>
        );
      }

      /**
       * These props override the parent's. The null stands where the parent passes the value, so a
       * tick does not change the arguments and the item list is kept; the cache ID sets it apart
       * from the list that the parent memoizes with the same method.
       */
      override renderDesktopPopup(): ReactNode {
        return super.renderDesktopPopup({
          // The same items whatever is ticked, so that the keyboard keeps its place among them.
          items: this.memoizeWithCacheID('boxes', this._buildMenuItems, this.getOptions(), null),
          selectedIndex: undefined,
          // A new function has the menu draw its boxes anew.
          renderItem: (item) => this.renderPopupMenuItem(item),
          renderFooter: this.renderPopupMenuFooter,
          onHandleKeyDown: this._onMenuKeyDown,
        });
      }
    },
  { parent: SelectBoxField },
);
export type SelectCheckBoxField = InstanceType<typeof SelectCheckBoxField>;
