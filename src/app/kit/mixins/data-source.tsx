/*
 * Draws a paged list on top of the ListLoading mixin. `renderDataSource` is the entry: it decides
 * between the rows, a failure, a spinner and the empty text. `renderDataSourceList` hands the rows
 * to List, whose refresh, end and near marks lead back into loading. A failure in the state
 * `_dataSourceFailure` both shows a message with a button to try again and holds back further
 * loading. Components change single parts by overriding the `renderDataSource…` methods.
 */
import type { ReactNode } from 'react';
import { mixinFactory, PlainView, type StyleInput, View } from '@/framework';
import { langTerm } from '@/language';
import { AdvancedText } from '../advanced-text/advanced-text';
import { Button } from '../button/button';
import { ContainerView } from '../container-view/container-view';
import { GenericRow } from '../generic-row/generic-row';
import { Icon } from '../icon/icon';
import { List } from '../list/list';
import { NearMark } from '../list/near-mark';
import type { ShownRows } from '../list/settling-rows';
import { LoadingSpinner } from '../loading-spinner/loading-spinner';
import { dataSourceStyles } from './data-source-styles';
import type {
  EmptyListArguments,
  FooterArguments,
  Grouping,
  ListArguments,
  RowRenderArguments,
  SectionHeaderArguments,
} from './data-source-types';
import { ListLoading } from './list-loading';
import { AwaitedItem, groupRows } from './list-order';

/** In visible heights: how near a row has to be for its record to be read. */
const ROW_DISTANCE = 1;

/**
 * Makes a component a paged list over records of the service. The component loads a page
 * (`onDataSourceLoadItems`) and draws a row (`renderDataSourceRow`).
 */
export const DataSource = mixinFactory(
  'DataSource',
  ({ Parent }) =>
    class DataSource extends Parent {
      static override styleSheet = dataSourceStyles;

      /**
       * One object for the component's life, so that List is given the same one at each render.
       */
      readonly _shownRows: ShownRows = {};

      /** True keeps the header above the list while that scrolls. */
      dataSourceFixedHeader(): boolean {
        return false;
      }

      /**
       * To be overridden, as this draws no row at all. The element should carry the given `key`.
       */
      renderDataSourceRow(_row: RowRenderArguments): ReactNode {
        return null;
      }

      /**
       * By default a mere separator line tops the list.
       */
      renderDataSourceHeader({ key }: { key: string }): ReactNode {
        return this.renderDataSourceSeparator({ key });
      }

      renderDataSourceSeparator({ key, extraStyle }: { key: string; extraStyle?: StyleInput }): ReactNode {
        return <PlainView key={key} style={this.style('listRowSeparator', extraStyle)} />;
      }

      renderDataSourceSectionHeader({ key, title, extraStyle }: SectionHeaderArguments): ReactNode {
        return (
          <ContainerView key={key} style={this.style('dataSourcerSectionHeader', extraStyle)}>
            <ContainerView style={this.style('listRowSeparator')} />
            <AdvancedText style={this.style('sectionHeaderTitle')}>{title}</AdvancedText>
            <ContainerView style={this.style('listRowSeparator')} />
          </ContainerView>
        );
      }

      /** False keeps the place of the loading row while nothing loads. */
      hideDataSourceLoadingPlaceholder(): boolean {
        return true;
      }

      /**
       * Only the default for the footer: a `waiting` passed to `renderDataSourceFooter` goes
       * before it.
       */
      dataSourceShouldRenderDefaultWaitingFooter(): boolean {
        return this.dataSourceIsResponsive() && this.isWaiting('dataSource');
      }

      renderDataSourceFooter({
        waiting = this.dataSourceShouldRenderDefaultWaitingFooter(),
        waitingGenericRowStyle,
        spinnerSize = 'large',
      }: FooterArguments = {}): ReactNode {
        // When the placeholder is kept, the row is drawn with a hidden spinner, so the list's
        // height doesn't jump as a load begins and ends.
        if (!waiting && this.hideDataSourceLoadingPlaceholder()) return null;
        return (
          <GenericRow rowSelectable={false} style={this.style('loadingDataRow', waitingGenericRowStyle)}>
            <LoadingSpinner size={spinnerSize} hidden={!waiting} />
          </GenericRow>
        );
      }

      /**
       * Null counts as no `verbiage`, just like undefined; `renderDataSource` relies on that for
       * the standard text.
       */
      renderDataSourceEmptyList({ verbiage, icon, listStyle }: EmptyListArguments = {}): ReactNode {
        return this._renderInPlaceOfRows(
          <>
            {icon && <Icon icon={icon} style={this.style('dataSourceEmptyListIcon')} />}
            <AdvancedText style={this.style('dataSourceEmptyListText')}>
              {verbiage ?? langTerm('no_items_found')}
            </AdvancedText>
          </>,
          listStyle,
        );
      }

      /** Stands in place of the rows until the service has said who belongs to the list. */
      renderDataSourceLoading(): ReactNode {
        return this._renderInPlaceOfRows(<LoadingSpinner size="large" />);
      }

      /**
       * Common frame for the empty text, the spinner and a failure, so that all three take the
       * room of the list.
       */
      _renderInPlaceOfRows(content: ReactNode, style?: StyleInput): ReactNode {
        return (
          <ContainerView
            key="data-source-empty-list"
            className={this.getClassName(null, 'dataSourceEmptyList')}
            style={this.style('dataSourceList', 'dataSourceEmptyList', style)}
          >
            {content}
          </ContainerView>
        );
      }

      /** Without it a list that could not be loaded would read as "there are none", or "there are no more". */
      _renderLoadFailure(): ReactNode {
        // Both flag and text: what is kept here is shown to the person as it stands.
        const failure = this.getState('_dataSourceFailure');
        return (
          failure && (
            <ContainerView style={this.style('dataSourceFailure')}>
              <AdvancedText style={this.style('dataSourceEmptyListText')}>{failure}</AdvancedText>
              <Button
                type="link"
                caption={langTerm('try_again')}
                testID="reloadItems"
                onPress={this._repeatFailedLoad}
              />
            </ContainerView>
          )
        );
      }

      /** Keeps the room of a row, and reads its page as it comes near what shows. */
      _renderAwaitedRow({ place }: AwaitedItem): ReactNode {
        // Only the place is known, not the record. The row at place 37 calls `_loadPlace(37)` once
        // it is near enough.
        return (
          <View style={this.style('awaitedRow')} aria-busy>
            <NearMark
              distance={this._getDistance(ROW_DISTANCE)}
              content={this.state._dataSourceOrder}
              onNear={() => this._loadPlace(place)}
            />
          </View>
        );
      }

      /** After a failure only what comes into sight is asked for, or one failure would follow the other. */
      _getDistance(usual?: number): number | undefined {
        // Awaited rows normally pass 1, one visible height ahead, and get 0 after a failure. The
        // list's end passes nothing, so it gets undefined, which leaves the threshold to List, or
        // likewise 0.
        return this.getState('_dataSourceFailure') ? 0 : usual;
      }

      renderDataSourceList({ items, grouped, listStyle, listProps }: ListArguments): ReactNode {
        // Optional, hence the cast. Taken off the component it loses its `this`, which `call`
        // gives back below.
        const { dataSourceGroupItems } = this as Grouping;
        const inSections = Boolean(grouped && dataSourceGroupItems);
        // Grouped anew only when `items` changes. Whatever else `dataSourceGroupItems` reads must
        // bring new `items` with it, or the old sections stay.
        const data = inSections
          ? this.memoizeWithCacheID(
              '_dataSourceItemGrouping',
              (rows: readonly unknown[]) => groupRows(rows, (all) => dataSourceGroupItems!.call(this, all)),
              items,
            )
          : items;
        // Used in one of two places, above the list or inside it, so the header is never drawn
        // twice.
        const renderHeader = () => this.renderDataSourceHeader({ key: 'data-source-header' });
        const isHeaderFixed = this.dataSourceFixedHeader();
        return (
          <>
            {isHeaderFixed && renderHeader()}
            <List
              key="data-source-list"
              style={this.style('dataSourceList', listStyle)}
              data={data}
              grouped={inSections}
              shownRows={this._shownRows}
              renderItem={({ item, index }) => {
                // Has to come first: an awaited item is no record, and neither the ID lookup nor
                // the component's own row could deal with it.
                if (item instanceof AwaitedItem) return this._renderAwaitedRow(item);
                // A record with ID 7 gets the key `data-source-row-7` wherever it moves. Without
                // an ID the index stands in, and the key then belongs to the place. An ID of 0 is
                // kept, because `??` passes over only null and undefined.
                const id = this.getDataSourceItemID(item) ?? index;
                return this.renderDataSourceRow({ item, index, key: `data-source-row-${id}` });
              }}
              renderSeparator={() => this.renderDataSourceSeparator({ key: 'data-source-separator' })}
              renderHeader={isHeaderFixed ? undefined : renderHeader}
              renderFooter={() => this.renderDataSourceFooter()}
              renderSectionHeader={({ section: { title = '', index, empty } }) =>
                this.renderDataSourceSectionHeader({
                  key: `data-source-section-header-${title}`,
                  title,
                  index,
                  empty,
                })
              }
              onRefresh={this._refreshItems}
              onEndReached={this._loadNextPage}
              onEndReachedThreshold={this._getDistance()}
              itemHeight={this.props.itemHeight}
              stickySectionHeadersEnabled={this.props.stickyHeaders}
              {...listProps}
            />
            {this._renderLoadFailure()}
          </>
        );
      }

      /**
       * The order of the checks matters. Rows, or the prospect of more, bring the list, which
       * shows a failure below itself; without them a failure goes before the spinner and the empty
       * text.
       */
      renderDataSource(): ReactNode {
        // Can include awaited items, so a list whose records are still to be read counts as having
        // rows.
        const items = this._getRows();
        // The first pages of some services can hold only rows that a filter hides.
        if (items.length > 0 || this._hasMore())
          return this.renderDataSourceList({ listStyle: null, grouped: false, items });
        const failure = this._renderLoadFailure();
        if (failure) return this._renderInPlaceOfRows(failure);
        // An unknown order is not an empty one: "no items" is said only when the order is known.
        return this._isOrderUnknown()
          ? this.renderDataSourceLoading()
          : this.renderDataSourceEmptyList({ verbiage: null, listStyle: null, items });
      }
    },
  { mixins: [ListLoading] },
);
