/*
 * Lets the user choose one option from a list and shows its caption on a read-out face made of a
 * text field. The state holds the option's value, and the caption is looked up from it at each
 * render. The popup has two forms: a scrollable list of rows on mobile, and a menu elsewhere. Both
 * report a choice through `onMenuItemClick`, while clearing on the face comes in through
 * `onEventChange`.
 */
import type { ComponentProps, ReactNode } from 'react';
import { componentFactory, ScrollView, type StyleInput } from '@/framework';
import { getComponentTestID } from '@/utils';
import type { MenuItem } from '../../popup-menu/menu-items';
import type { PopupMenuProps } from '../../popup-menu/popup-menu';
import type { FieldOption, Options } from '../field/field-options';
import { PopupField } from '../popup-field/popup-field';
import { TextField } from '../text-field/text-field';

export interface SelectBoxFieldProps {
  /** In place of the look of the list under the face. */
  optionsWrapperStyle?: StyleInput;
  /**
   * This and the next style go to the desktop menu; the mobile list does not read them.
   */
  popupInternalContainerStyle?: StyleInput;
  popupItemContainerStyle?: StyleInput;
}

/**
 * The face needs its own ref for the `textField` reference, and extra props are spread after it,
 * so a ref among them would replace it.
 */
export type FaceProps = Omit<ComponentProps<typeof TextField>, 'ref'>;

/** One value out of a fixed list. */
export const SelectBoxField = componentFactory(
  'SelectBoxField',
  ({ Parent }) =>
    class SelectBoxField extends Parent<SelectBoxFieldProps> {
      /**
       * Null, undefined, false and blank strings count as no value, whereas 0 does count. An empty
       * array turns into an empty string and so counts as none, which a list of several values
       * relies on.
       */
      override hasValue(value: unknown = this.state.value): boolean {
        return value != null && value !== false && String(value).trim() !== '';
      }

      /**
       * A value that matches no option gives an empty face, as does a missing caption.
       */
      getSelectionCaption(): string {
        const { value } = this.state;
        const option = this.hasValue(value) ? this.getOption(value) : undefined;
        return option === undefined ? '' : String(this.getOptionCaption(option) ?? '');
      }

      /** Choosing what is chosen already reports nothing. */
      onMenuItemClick(event: unknown, item: MenuItem | FieldOption): unknown {
        this.value(item.value, { userInitiated: true, skipStateUpdate: true, event });
        // On mobile the popup is closed here; for the desktop menu this method closes nothing.
        return this.isMobileView ? this.togglePopup(false, event) : undefined;
      }

      /** The face was cleared. */
      onEventChange(value: unknown, event?: unknown): void {
        this.value(value, { userInitiated: true, event });
        this.togglePopup(false, event);
      }

      // ---------------------------------------------------------------- the list

      /** A long list opens at what is chosen. */
      _scrollToChoice() {
        // With nothing chosen there is no such row, and the list stays where it is.
        const row =
          this.getReference<HTMLElement>('popup')?.querySelector<HTMLElement>('[aria-selected=true]');
        const list = row?.closest('[role=listbox]');
        // Puts the middle of the row at the middle of the list: a row 40 high at 300 in a list 200
        // high gives 300 - 80 = 220. Near the top the result can be negative, which the browser
        // treats as 0.
        if (row && list) list.scrollTop = row.offsetTop - (list.clientHeight - row.offsetHeight) / 2;
      }

      renderMobilePopupItem(option: FieldOption, key: string, selected: boolean): ReactNode {
        return this.renderOptionRow({
          key,
          selected,
          content: option.caption,
          // The option can go in place of a menu item because the handler reads just its `value`.
          onPress: (event) => this.onMenuItemClick(event, option),
          testID: option.testID ?? getComponentTestID('option', { caption: option.caption }),
          style: option.useSeparator && 'itemSeparator',
        });
      }

      /**
       * The cast satisfies the type alone; at run time the role is `listbox`, by which
       * `_scrollToChoice` finds the element to scroll. It waits for the layout because it needs
       * the measured heights.
       */
      renderMobilePopup(): ReactNode {
        return this.renderInlinePopup(
          <ScrollView
            role={'listbox' as 'list'}
            aria-label={this.getLabel()}
            onLayout={this._scrollToChoice}
            style={this.style(this.props.optionsWrapperStyle ?? 'optionsWrapper')}
          >
            {this.iterateOptions(this.renderMobilePopupItem)}
          </ScrollView>,
        );
      }

      /**
       * The body reads neither parameter. They are there for the memoizing caller, so that a
       * change of options or value leads to a new list.
       */
      _buildMenuItems(_options: Options, _value: unknown): MenuItem[] {
        return this.iterateOptions((option, _key, selected): MenuItem => ({ ...option, selected })).filter(
          (item) => item !== null,
        );
      }

      /**
       * `extra` is spread last, so a subclass can replace whatever is set here, even with
       * undefined.
       */
      renderDesktopPopup(extra?: PopupMenuProps): ReactNode {
        // A new list would take the keyboard's place in the menu away.
        const items = this.memoize(this._buildMenuItems, this.getOptions(), this.state.value);
        // Gives -1 when nothing is selected, which is raised to 0 below so that the menu starts at
        // its first item.
        const chosen = items.findLastIndex(({ selected }) => selected);
        return this.renderMenu({
          items,
          selectedIndex: Math.max(chosen, 0),
          onItemClick: this.onMenuItemClick,
          anchorPosition: { right: 'right', bottom: 'top' },
          popupInternalContainerStyle: this.props.popupInternalContainerStyle,
          itemContainerStyle: this.props.popupItemContainerStyle,
          ...extra,
        });
      }

      renderPopup(): ReactNode {
        return this.isMobileView ? this.renderMobilePopup() : this.renderDesktopPopup();
      }

      // ---------------------------------------------------------------- the face

      renderSelectBoxTextField(extra?: FaceProps): ReactNode {
        // The face offers clearing on mobile alone, and then only if the owner allows it. Extra
        // props can override this, too.
        return (
          <TextField
            {...this.getFixedFaceProps()}
            ref={this.captureReference<TextField>('textField')}
            value={this.getSelectionCaption()}
            canClear={Boolean(this.props.canClear) && this.isMobileView}
            onChange={this.onEventChange}
            {...extra}
          />
        );
      }

      renderSelectBoxField(): ReactNode {
        return this.renderPressableFace(this.renderSelectBoxTextField());
      }

      /**
       * The list is built just while the popup is open, so closing it costs no options to draw.
       */
      override render(): ReactNode {
        return super.render(
          <>
            {this.renderSelectBoxField()}
            {this.state.popupVisible && this.renderPopup()}
          </>,
        );
      }
    },
  { parent: PopupField },
);
export type SelectBoxField = InstanceType<typeof SelectBoxField>;
