import { Fragment, type ReactNode } from 'react';
import {
  componentFactory,
  type Handler,
  PlainView,
  type ScrollViewProps,
  type StyleValue,
  View,
} from '@/framework';
import { listStyles } from './list-styles';
import { type ListEntry, ListWindow } from './list-window';
import { NearMark } from './near-mark';
import { SettlingRows, type ShownRows } from './settling-rows';

export interface ListSection {
  title?: string;
  data: readonly unknown[];
  index?: number;
  empty?: boolean;
}

interface ListItemArguments<Item = unknown> {
  item: Item;
  /** Within its section. */
  index: number;
  key: string;
}

export interface ListProps extends Omit<ScrollViewProps, 'id' | 'testID' | 'children' | 'ref' | 'style'> {
  /** The items; with `grouped`, the sections. */
  data?: readonly unknown[] | null;
  grouped?: boolean;
  renderItem(args: ListItemArguments): ReactNode;
  renderHeader?(): ReactNode;
  renderFooter?(): ReactNode;
  /** Shown when there is no data. */
  renderEmpty?(): ReactNode;
  renderSeparator?(itemAbove: { highlighted?: boolean }): ReactNode;
  renderSectionHeader?(args: { section: ListSection }): ReactNode;
  /** The end has come near, or still is after a change of the data. */
  onEndReached?: Handler;
  /** How near, in visible heights. Told again when this changes. */
  onEndReachedThreshold?: number;
  /** Makes the list one that can be pulled down. */
  onRefresh?: Handler;
  refreshing?: boolean;
  /** Keeps a section's header in sight while the section scrolls. */
  stickySectionHeadersEnabled?: boolean;
  /** About how high an item is. */
  itemHeight?: number;
  /** Items drawn at once; more follow. */
  initialNumToRender?: number;
  /** Draws every item, in a plain box. */
  simpleView?: boolean;
  /** Begins at the bottom. */
  inverted?: boolean;
  /** For rows that come and go by themselves: where the owner keeps what showed last. */
  shownRows?: ShownRows;
  style?: StyleValue;
}

interface Entry extends ListEntry {
  item?: unknown;
  index: number;
  section?: ListSection;
  /** Nothing follows it in its list or section. */
  isLast?: boolean;
}

type Separated = { highlighted?: boolean };

/** Properties that the scrolling box below doesn't get. */
const OWN_PROPS =
  /^(id|data|grouped|render.*|on(EndReached.*|Refresh)|refreshing|stickySectionHeadersEnabled|itemHeight|initialNumToRender|simpleView|inverted|shownRows|zo.*)$/;

/** Counts as the bottom within so many pixels, unless the list's item height is known. */
const BOTTOM_TOLERANCE = 30;
const INITIAL_NUMBER = 14;

/** A list of items, flat or in sections. On the phone it draws only the rows near the screen. */
export const List = componentFactory(
  'List',
  ({ Parent }) =>
    class List extends Parent<ListProps> {
      static override styleSheet = listStyles;

      declare _box: HTMLElement | null;

      isSectionList(): boolean {
        return Boolean(this.props.grouped && !this.props.simpleView);
      }

      _isPlainView(): boolean {
        return !this.isMobilePlatform || this.props.simpleView === true;
      }

      getItemLayout(_data: unknown, index: number): { length: number; offset: number; index: number } {
        const { itemHeight, renderSeparator } = this.props;
        const length =
          (itemHeight ?? this.styleProp<number>('DEFAULT_ROW_HEIGHT', 90)) + (renderSeparator ? 1 : 0);
        return { length, offset: length * index, index };
      }

      scrollToBottom(): void {
        this.getReference<ListWindow<Entry>>('window')?.scrollToEnd();
        if (this._box) this._box.scrollTop = this._box.scrollHeight - this._box.clientHeight;
      }

      /** Always true on the phone. */
      isAtBottom(): boolean {
        if (!this._box) return true;
        const { scrollHeight, clientHeight, scrollTop } = this._box;
        return scrollHeight - clientHeight - scrollTop < (this.props.itemHeight ?? BOTTOM_TOLERANCE);
      }

      _setBox(element: HTMLElement | null): void {
        this._box = element;
      }

      /** What stands below each other: items, each with the separator after it, and headers of sections. */
      _makeEntries(data: ListProps['data'], grouped: boolean | undefined): readonly Entry[] {
        const keys = new Set<string>();
        // Rows are keyed by their record and not by their place, so that a row keeps its state when another is put before it.
        const makeKey = (item: unknown, place: string) => {
          const id = (item as { id?: unknown } | null | undefined)?.id;
          const key = `list-item-${id ?? place}`;
          const isTaken = keys.has(key);
          keys.add(key);
          return isTaken ? `${key}-${place}` : key;
        };
        const toEntries = (items: readonly unknown[], place: string): Entry[] =>
          items.map((item, index) => ({
            key: makeKey(item, `${place}${index}`),
            item,
            index,
            isLast: index === items.length - 1,
          }));
        if (!grouped) return toEntries(data ?? [], '');
        return ((data ?? []) as readonly ListSection[]).flatMap((section, index) => [
          { key: `section-${index}`, isHeader: true, section, index },
          ...toEntries(section.data, `${index}-`),
        ]);
      }

      _renderPart(name: string, content: ReactNode, key = name): ReactNode {
        return content == null || content === false ? null : (
          <View key={key} className={this.getClassName(null, name)}>
            {content}
          </View>
        );
      }

      _renderSeparator(itemAbove: unknown): ReactNode {
        const line = this.props.renderSeparator?.(itemAbove as Separated);
        return line && <PlainView className={this.getClassName(null, 'itemSeparator')}>{line}</PlainView>;
      }

      /** A section's header, or an item with the separator after it. */
      _renderEntry({ section, item, index, key, isLast }: Entry): ReactNode {
        const { renderItem, renderSectionHeader } = this.props;
        if (section) return this._renderPart('sectionHeader', renderSectionHeader?.({ section }));
        return (
          <>
            {renderItem({ item, index, key })}
            {!isLast && this._renderSeparator(item)}
          </>
        );
      }

      _renderHeader(): ReactNode {
        const { renderHeader, renderEmpty, data } = this.props;
        return [
          this._renderPart('header', renderHeader?.()),
          !data?.length && this._renderPart('empty', renderEmpty?.()),
        ];
      }

      _renderFooter(entries: readonly Entry[]): ReactNode {
        const { onEndReached, onEndReachedThreshold, renderFooter, shownRows } = this.props;
        return [
          shownRows && <SettlingRows key="settling" entries={entries} shown={shownRows} />,
          onEndReached && (
            <NearMark key="end" content={entries} distance={onEndReachedThreshold} onNear={onEndReached} />
          ),
          this._renderPart('footer', renderFooter?.()),
        ];
      }

      /** Each item in a box of its own, and all of them at once. */
      _renderPlainView(entries: readonly Entry[]): ReactNode {
        const { renderItem, style, testID } = this.props;
        return (
          <View
            className={this.getRootClassName()}
            style={this.style('list', 'plainList', style)}
            testID={testID}
            ref={this._setBox}
          >
            {this._renderHeader()}
            {entries.map((entry) => {
              const { section, item, index, key, isLast } = entry;
              if (section) return <Fragment key={key}>{this._renderEntry(entry)}</Fragment>;
              return (
                <Fragment key={key}>
                  <View className={this.getClassName(null, 'item')} style={this.style('item')}>
                    {renderItem({ item, index, key })}
                  </View>
                  {!isLast && this._renderSeparator(item)}
                </Fragment>
              );
            })}
            {this._renderFooter(entries)}
          </View>
        );
      }

      override render() {
        const { props } = this;
        const entries = this.memoizeWithCacheID('_listEntries', this._makeEntries, props.data, props.grouped);
        if (this._isPlainView()) return this._renderPlainView(entries);
        const { alignItems, justifyContent, ...style } = this.rawStyle('list', props.style);
        const { onRefresh, refreshing } = props;
        return (
          <ListWindow
            ref={this.captureReference('window')}
            entries={entries}
            renderEntry={this._renderEntry}
            cellStyle={this.style('item')}
            expectedHeight={this.getItemLayout(props.data, 0).length}
            initialCount={props.initialNumToRender ?? INITIAL_NUMBER}
            inverted={props.inverted}
            sticky={props.stickySectionHeadersEnabled}
            header={this._renderHeader()}
            footer={this._renderFooter(entries)}
            pull={
              onRefresh && {
                onRefresh,
                refreshing,
                holderStyle: this.style('refreshHolder'),
                markStyle: this.style('refreshMark'),
              }
            }
            scrollProps={{
              ...this.filterProps(OWN_PROPS),
              className: this.getRootClassName(),
              style,
              contentContainerStyle: [{ alignItems, justifyContent }, props.contentContainerStyle],
            }}
          />
        );
      }
    },
);
export type List = InstanceType<typeof List>;
