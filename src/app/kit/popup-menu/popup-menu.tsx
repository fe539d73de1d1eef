import type { ReactNode } from 'react';
import { componentFactory, type Handler, type StyleInput, View } from '@/framework';
import {
  getNativeEvent,
  preventEventDefault,
  stopEventImmediatePropagation,
  stopEventPropagation,
} from '@/platform';
import { AdvancedText } from '../advanced-text/advanced-text';
import { Icon } from '../icon/icon';
import { SettlingRows, type ShownRows } from '../list/settling-rows';
import { LoadingSpinner } from '../loading-spinner/loading-spinner';
import { DataSource } from '../mixins/data-source';
import type {
  DataSourceProps,
  ListArguments,
  LoadAnswer,
  LoadRequest,
  RowRenderArguments,
} from '../mixins/data-source-types';
import { Popup, type PopupProps } from '../popup/popup';
import {
  arrangeItems,
  findMatchingIndex,
  findNextIndex,
  getDefaultTestID,
  type MenuItem,
  type MenuItemEntry,
  toListEntries,
} from './menu-items';
import { PopupMenuItem } from './popup-menu-item';
import { popupMenuStyles } from './popup-menu-styles';

/** How an item was chosen from the keyboard. */
export interface MenuCloseOptions {
  /** The key was Tab: the focus wants to move on. */
  tab: boolean;
  reverseTabOrder: boolean;
}

export interface PopupMenuProps
  extends Omit<PopupProps, 'children' | 'internalContainerStyle'>,
    DataSourceProps {
  items?: readonly MenuItemEntry[] | null;
  selectedIndex?: number;
  /** The id of the menu's element, for the control that opens it. */
  menuID?: string;
  /** A menu may hold only entries: other content is a group. */
  menuRole?: 'menu' | 'group';
  /** Leaves keys alone until an item has the focus, and lets the focus go above the first one. */
  passive?: boolean;
  /** Handles keys; and a press in the menu takes no focus from a field beside it. */
  captureEvents?: boolean;
  onItemClick?: Handler<[event: unknown, item: MenuItem, options: MenuCloseOptions]>;
  /** The menu has closed; `item` is missing when none was chosen. */
  onClose?: Handler<[event: unknown, item: MenuItem | undefined, options: MenuCloseOptions]>;
  /** Sees each key first; false keeps it from the menu. */
  onHandleKeyDown?: Handler<[event: unknown]>;
  onClick?: Handler<[event: unknown, isOutside: boolean]>;
  renderItem?(item: MenuItem, index: number, selected: boolean): ReactNode;
  renderHeader?(): ReactNode;
  renderFooter?(): ReactNode;
  renderEmptyMessage?(): ReactNode;
  renderDataSourceLoading?(): ReactNode;
  shouldRenderLoadingSpinner?: boolean;
  /** Loads the items page by page: the owner adds them to `items`, and answers those of the page. */
  onDataSourceLoadItems?: Handler<[request: LoadRequest]>;
  pageSize?: number;
  /** Draws the menu where it stands, and not in a popup. */
  renderInline?: boolean;
  containerStyle?: StyleInput;
  contentContainerStyle?: StyleInput;
  itemContainerStyle?: StyleInput;
  popupStyle?: StyleInput;
  popupInternalContainerStyle?: StyleInput;
  contentRef?(node: HTMLElement | null): void;
  children?: ReactNode;
}

interface PopupMenuState {
  /** The items that show. */
  items: readonly MenuItem[];
  /** The index of the item that the keyboard is on; -1 for none. */
  focussedIndex: number;
}

/** Letters that follow each other within so many milliseconds are a word. */
const WORD_PAUSE = 1000;

const NO_KEY: MenuCloseOptions = { tab: false, reverseTabOrder: false };

/** A list of choices: in a popup at its anchor on wide views, in the page itself on a phone. */
export const PopupMenu = componentFactory(
  'PopupMenu',
  ({ Parent }) =>
    class PopupMenu extends Parent<PopupMenuProps, PopupMenuState> {
      static override styleSheet = popupMenuStyles;
      static override defaultProps = { captureEvents: true, popupGroup: 'PopupMenu' };

      /** An arrow or a letter has led to the item that stands ready. */
      declare _isLedByKeys?: boolean;
      /** The letters of the word that is being typed. */
      _typed = '';
      readonly _shownChoices: ShownRows = {};
      /** What a chosen item does is under way: the keys belong to what it asks. */
      declare _isAnswering?: boolean;

      override onPropsUpdated(
        props: Readonly<PopupMenuProps>,
        previous: Readonly<PopupMenuProps> | undefined,
        initial: boolean,
      ) {
        super.onPropsUpdated(props, previous, initial);
        const hasNewItems = initial || props.items !== previous?.items;
        const led = hasNewItems && !initial ? this._getLedItem() : undefined;
        if (hasNewItems) {
          const items = arrangeItems(props.items, this);
          this.setState({ items, focussedIndex: led ? items.findIndex(({ id }) => id === led.id) : -1 });
        }
        if (!led && (initial || props.selectedIndex !== previous?.selectedIndex))
          this.setState({ focussedIndex: props.selectedIndex ?? -1 });
      }

      override componentMounting() {
        super.componentMounting();
        this.registerDefaultEventAction('mousedown', this._onMouseDown);
        this.registerDefaultEventAction('click', this.onClick);
        if (!this.isMobilePlatform) this.registerDefaultEventAction('keydown', this.onKeyDown);
      }

      // ---------------------------------------------------------------- the keyboard's focus

      getFocussedIndex(fallback = -1, force = false): number {
        const { items, focussedIndex } = this.state;
        if (!force && items[focussedIndex]) return focussedIndex;
        const selected = items.findIndex((item) => item.selected);
        return selected < 0 ? fallback : selected;
      }

      getCurrentlyFocussedItem(index = this.getFocussedIndex()): MenuItem | undefined {
        return this.state.items[index];
      }

      /** The record that the keys have led to: it keeps the focus where others come before it. */
      _getLedItem(): MenuItem | undefined {
        const item = this._isLedByKeys ? this.state.items[this.state.focussedIndex] : undefined;
        return item?.id == null ? undefined : item;
      }

      /** No item stands ready once new ones have replaced the one that the keys had led to. */
      hasLostFocus(): boolean {
        return Boolean(this._isLedByKeys) && !this.state.items[this.state.focussedIndex];
      }

      /** Begins anew, as when something else is searched for. */
      forgetFocus() {
        this._isLedByKeys = false;
        this.setState({ focussedIndex: -1 });
      }

      _focusItem(focussedIndex: number) {
        this._isLedByKeys = true;
        this.setState({ focussedIndex });
      }

      moveFocus(direction: 1 | -1) {
        const { items } = this.state;
        this._focusItem(findNextIndex(items, this.getFocussedIndex(), direction, this.props.passive));
      }

      onKeyDown(args: unknown) {
        const event = getNativeEvent<KeyboardEvent>(args);
        if (this.callProvidedCallback('onHandleKeyDown', [event]) === false) return;
        if (event.defaultPrevented || !this.props.captureEvents || this._isAnswering) return;
        const key = event.code || event.key;
        if (key === 'Escape') {
          preventEventDefault(event);
          // A modal around the menu stays.
          stopEventPropagation(event);
          stopEventImmediatePropagation(event);
          this.close(event);
          return;
        }
        if (key === 'ArrowDown' || key === 'ArrowUp') {
          preventEventDefault(event);
          stopEventImmediatePropagation(event);
          this.moveFocus(key === 'ArrowDown' ? 1 : -1);
          return;
        }
        const item = this.getCurrentlyFocussedItem();
        if (!/^[a-z\d]+$/i.test(key) || (this.props.passive && !item)) return;
        if (key === 'Enter' || key === 'Tab') {
          preventEventDefault(event);
          stopEventPropagation(event);
          stopEventImmediatePropagation(event);
          const tab = key === 'Tab';
          // Tab alone chooses nothing: the first item only stands ready for the arrows.
          const isPassing = tab && !item?.selected && !this._isLedByKeys;
          this.onItemClick(event, isPassing ? undefined : item, { tab, reverseTabOrder: event.shiftKey });
          return;
        }
        const letter = key === 'Space' ? ' ' : key.replace(/^(Key|Digit|Numpad)/, '').toLowerCase();
        // A blank opens many a menu, and no word begins with it.
        if (letter.length > 1 || !(this._typed + letter).trim()) return;
        this._typed += letter;
        this.delay(() => (this._typed = ''), WORD_PAUSE, 'typed');
        const focussedIndex = findMatchingIndex(this.state.items, this._typed, this.getFocussedIndex());
        if (focussedIndex < 0) return;
        this._focusItem(focussedIndex);
        // The browser would scroll the page. Beside a passive menu, the blank belongs to the text that is typed.
        if (letter === ' ' && !this.props.passive) preventEventDefault(event);
      }

      // ---------------------------------------------------------------- choosing

      _isInside(event: unknown): boolean {
        const { target } = getNativeEvent<{ target?: Node }>(event);
        return Boolean(target && this.getReference<HTMLElement>('menu')?.contains(target));
      }

      /** A field that opened the menu would lose its focus, and might take the menu away before the click. */
      _onMouseDown(event: unknown) {
        const { target } = getNativeEvent<{ target?: Element }>(event);
        if (this.props.captureEvents && this._isInside(event) && !target?.closest('input, textarea'))
          preventEventDefault(getNativeEvent(event));
      }

      onClick(event: unknown): unknown {
        const isInside = this._isInside(event);
        if (isInside && this.props.captureEvents) preventEventDefault(getNativeEvent(event));
        return this.callProvidedCallback('onClick', [event, !isInside]);
      }

      async onItemClick(event: unknown, item?: MenuItem, options: MenuCloseOptions = NO_KEY): Promise<void> {
        if (item) {
          this._isAnswering = true;
          try {
            if ((await item.onPress?.(event)) === false) return;
            await this.callProvidedCallback('onItemClick', [event, item, options]);
          } finally {
            this._isAnswering = false;
          }
          this.setState({ focussedIndex: this.state.items.indexOf(item) });
        }
        this.close(event, item, options);
      }

      close(event?: unknown, item?: MenuItem, options: MenuCloseOptions = NO_KEY): unknown {
        return this.callProvidedCallback('onClose', [event, item, options]);
      }

      /** The popup was closed from outside. When the owner has taken the menu away, there is nothing to tell. */
      _onPopupLeaving() {
        if (this.isMounted()) this.close();
      }

      // ---------------------------------------------------------------- the items as a paged list

      override getDataSourceItems(): readonly MenuItem[] {
        return this.state.items;
      }

      override dataSourceIsResponsive(): boolean {
        return Boolean(this.props.onDataSourceLoadItems);
      }

      /** The owner has only the items that were loaded here. */
      override dataSourceHasFilterIDs(): boolean {
        return false;
      }

      override getDataSourcePageSize(): number {
        return this.props.pageSize ?? super.getDataSourcePageSize();
      }

      override async onDataSourceLoadItems(request: LoadRequest) {
        const answer = (await this.props.onDataSourceLoadItems?.(request)) as LoadAnswer | undefined;
        return answer && this.dataSourceLoadedItemsResponse(answer.items, answer.total, answer.totalInSet);
      }

      override renderDataSourceLoading(): ReactNode {
        return this._renderLoading();
      }

      override renderDataSourceEmptyList(): ReactNode {
        return this.props.renderEmptyMessage?.();
      }

      override renderDataSourceFooter(args = {}): ReactNode {
        return super.renderDataSourceFooter({ spinnerSize: 'small', ...args });
      }

      override renderDataSourceList(args: ListArguments): ReactNode {
        // A letter can lead to any item of a fixed list, so all of them are drawn.
        const initialNumToRender = this.props.onDataSourceLoadItems ? undefined : args.items.length;
        // A pull at the top would ask for the same choices again.
        return super.renderDataSourceList({
          ...args,
          listProps: { onRefresh: undefined, initialNumToRender, ...args.listProps },
        });
      }

      override renderDataSourceRow({
        item: row,
        index,
      }: Pick<RowRenderArguments, 'item' | 'index'>): ReactNode {
        const item = row as MenuItem;
        const isSelected = item.selected || index === this.props.selectedIndex;
        const render = this.props.renderItem ?? item.renderItem;
        return (
          <PopupMenuItem
            key={index}
            item={item}
            onClick={this.onItemClick}
            focussed={index === this.state.focussedIndex}
            disabled={item.disabled}
            selected={isSelected}
            testID={item.testID ?? getDefaultTestID(item.caption)}
            style={this.style(
              this.props.itemContainerStyle,
              item.style,
              Boolean(item.extendedDescription || item.useSeparator) && 'itemExtendedSeparator',
            )}
          >
            {render ? render.call(this, item, index, Boolean(isSelected)) : this._renderItemContent(item)}
          </PopupMenuItem>
        );
      }

      _renderItemContent(item: MenuItem): ReactNode {
        const { icon, caption, extendedDescription, disabled, captionStyle } = item;
        const look = ['itemCaption', disabled && 'itemCaptionDisabled'];
        return (
          <>
            {icon && (
              <Icon
                icon={icon}
                containerStyle={this.style('itemIconContainer', item.iconContainerStyle)}
                style={this.style('itemIcon', item.iconStyle)}
              />
            )}
            {extendedDescription ? (
              <View style={this.style('itemExtendedContainer')}>
                <AdvancedText style={this.style(look, 'itemExtendedHeader', captionStyle)}>
                  {caption}
                </AdvancedText>
                <AdvancedText style={this.style(look, 'itemExtendedDescription', captionStyle)}>
                  {extendedDescription}
                </AdvancedText>
              </View>
            ) : (
              <AdvancedText style={this.style(look, captionStyle)} raw>
                {caption}
              </AdvancedText>
            )}
          </>
        );
      }

      // ---------------------------------------------------------------- drawing

      _renderLoading(): ReactNode {
        return (
          this.props.renderDataSourceLoading?.() ?? (
            <View style={this.style('loadingContainer')}>
              <LoadingSpinner size="small" />
            </View>
          )
        );
      }

      /** A search may replace the row under a finger by another person of the same name. */
      _renderChoices(): ReactNode {
        const entries = this.memoize(toListEntries, this.state.items);
        return (
          <>
            <SettlingRows entries={entries} shown={this._shownChoices} />
            {this.renderDataSource()}
          </>
        );
      }

      _isInline(): boolean {
        return this.iPadSupport ? this.isMobileView : (this.props.renderInline ?? this.isMobilePlatform);
      }

      override render(children?: ReactNode): ReactNode {
        const { props } = this;
        const menu = (
          <View
            className={this.getRootClassName()}
            style={this.style('container', props.containerStyle)}
            role={props.menuRole ?? 'menu'}
            id={props.menuID}
            ref={this.captureReference('menu')}
          >
            {props.shouldRenderLoadingSpinner ? (
              this._renderLoading()
            ) : (
              <View style={this.style('contentContainer', props.contentContainerStyle)}>
                {this.getChildren(children, true).length > 0 ? children : this._renderChoices()}
              </View>
            )}
          </View>
        );
        if (this._isInline()) return menu;
        const { anchor, anchorPosition, constrainToArea, hasArrow, arrowStyle, autoClose, pointerEvents } =
          props;
        const { inline, calculateStyle, onPositionUpdated, popupGroup, testID } = props;
        return (
          <Popup
            {...{ anchor, anchorPosition, constrainToArea, hasArrow, arrowStyle, autoClose, pointerEvents }}
            {...{ inline, calculateStyle, onPositionUpdated, popupGroup, testID }}
            id={this.getComponentID()}
            style={this.style(props.popupStyle)}
            internalContainerStyle={this.style('popupInternalContainer', props.popupInternalContainerStyle)}
            onLeaving={this._onPopupLeaving}
          >
            {props.renderHeader?.()}
            {menu}
            {props.renderFooter?.()}
          </Popup>
        );
      }
    },
  { mixins: [DataSource] },
);
export type PopupMenu = InstanceType<typeof PopupMenu>;
