import type { ReactNode } from 'react';
import {
  type Closer,
  mixinFactory,
  PlainView,
  type ResolveContext,
  type StyleInput,
  type Values,
} from '@/framework';
import { langTerm } from '@/language';
import { AdvancedText } from '../advanced-text/advanced-text';
import { Button } from '../button/button';
import { ContainerView } from '../container-view/container-view';
import { GenericRow } from '../generic-row/generic-row';
import { Icon } from '../icon/icon';
import { List } from '../list/list';
import { LoadingSpinner } from '../loading-spinner/loading-spinner';
import { dataSourceStyles } from './data-source-styles';
import type {
  DataSourceProps,
  DataSourceState,
  EmptyListArguments,
  FooterArguments,
  Grouping,
  ItemID,
  ListArguments,
  LoadAnswer,
  LoadOptions,
  LoadRequest,
  RowRenderArguments,
  SectionHeaderArguments,
} from './data-source-types';

const NONE: readonly never[] = Object.freeze([]);

/**
 * Makes a component a paged list over records of the service. The component loads a page
 * (`onDataSourceLoadItems`) and draws a row (`renderDataSourceRow`); when to load what is decided here.
 *
 * In responsive mode (`dataSourceIsResponsive`) the service decides which records show and in which order, and
 * the records themselves are read from the store (`getDataSourceItems`).
 */
export const DataSource = mixinFactory(
  'DataSource',
  ({ Parent }) =>
    class DataSource extends Parent<DataSourceProps, DataSourceState> {
      static override styleSheet = dataSourceStyles;

      /** Number of the newest load: answers to older ones are dropped. */
      declare _currentDataLoadingFrame: number;
      declare _dataSourceFetching: Promise<unknown> | false;
      declare _dataSourceFetchesOnlyIDs: boolean;
      /** Takes the message of the last failure away. */
      declare _closeLoadFailure?: Closer;
      declare _dataSourceItemCache: readonly unknown[];
      /** Records that changed while a load was on its way, which its answer may not know of. */
      declare _dataSourceChangedIDs: Set<string>;

      // ------------------------------------------------------------ what the component may replace

      getDataSourceItems(): readonly unknown[] | null | undefined {
        return this.getState('_dataSourceItems');
      }

      getDataSourceItemID(item: unknown): ItemID {
        return (item as { id?: ItemID } | null | undefined)?.id;
      }

      getDataSourcePageSize(): number {
        return 20;
      }

      dataSourceIsResponsive(): boolean {
        return false;
      }

      /** True keeps the header above the list while that scrolls. */
      dataSourceFixedHeader(): boolean {
        return false;
      }

      /** Whether a record changed so much that it may no longer belong to the list, or newly does. */
      dataSourceShouldInvalidateItemCache(newItem: unknown, oldItem: unknown): boolean {
        return this.getDataSourceItemID(newItem) !== this.getDataSourceItemID(oldItem);
      }

      onDataSourceLoadItems(
        _request: LoadRequest,
      ): PromiseLike<LoadAnswer | null | undefined> | LoadAnswer | null | undefined {
        return this.dataSourceLoadedItemsResponse();
      }

      renderDataSourceRow(_row: RowRenderArguments): ReactNode {
        return null;
      }

      // ------------------------------------------------------------ lifecycle

      override construct() {
        super.construct();
        this._currentDataLoadingFrame = 1;
        this._dataSourceFetching = false;
        this._dataSourceItemCache = NONE;
        this._dataSourceChangedIDs = new Set();
      }

      override resolveState(context: ResolveContext<DataSourceProps>): Values {
        const { props } = context;
        return {
          ...super.resolveState(context),
          ...this.getState({
            _dataSourceItemTotal: props.dataSourceDefaultItemTotal ?? 0,
            _dataSourceSetTotal: props.dataSourceDefaultSetTotal ?? 0,
            _dataSourceItemFilterIDs: props.dataSourceDefaultItemFilterIDs ?? null,
            _dataSourceItems: props.dataSourceDefaultItems ?? [],
            _dataSourceFailure: null,
            awaitingInitial: true,
            awaitingDataSource: false,
          }),
        };
      }

      override componentMounting() {
        super.componentMounting();
        const { dataSourceDefaultItems } = this.props;
        if (dataSourceDefaultItems) this._dataSourceItemCache = dataSourceDefaultItems;
        else void this.dataSourceLoadItems({ loadType: 'initial', awaitingState: 'initial' });
      }

      // ------------------------------------------------------------ loading

      dataSourceLoadedItemsResponse(
        items?: readonly unknown[] | null,
        total?: number | null,
        totalInSet?: number | null,
        ..._rest: unknown[]
      ): LoadAnswer {
        return {
          items: items ?? [],
          ...(total != null && { total }),
          ...(totalInSet != null && { totalInSet }),
        };
      }

      /** Answers what was loaded, or nothing when that wasn't needed, was overtaken or failed. */
      async dataSourceLoadItems(options: LoadOptions = {}): Promise<LoadAnswer | undefined> {
        const { loadType = 'load', onlyIDs = false, awaitingState = 'dataSource' } = options;
        const beginsAnew = !onlyIDs && loadType !== 'load';
        if (!beginsAnew && !onlyIDs && this._getShownItems().length >= this.getDataSourceSetTotal()) {
          return undefined;
        }
        if (this._dataSourceFetching) {
          if (!beginsAnew) return undefined;
          await this._dataSourceFetching.catch(() => {});
        }
        if (!onlyIDs) this._currentDataLoadingFrame += 1;
        const frame = this._currentDataLoadingFrame;
        const fetching = this.waitOn(awaitingState, async () => {
          const answer = await this.onDataSourceLoadItems(this._makeLoadRequest(options));
          // What the loader put into the store reaches this component before the answer does.
          await this.getStore()?.finalizeDispatch();
          if (!onlyIDs && frame !== this._currentDataLoadingFrame) return undefined;
          if (answer) this._takeLoadAnswer(answer, beginsAnew || onlyIDs, onlyIDs);
          return answer ?? undefined;
        });
        this._dataSourceFetching = fetching;
        this._dataSourceFetchesOnlyIDs = onlyIDs;
        try {
          return await fetching;
        } catch (error) {
          const isOvertaken = !onlyIDs && frame !== this._currentDataLoadingFrame;
          this._reportLoadFailure(error, isOvertaken ? { ...options, silent: true } : options);
          return undefined;
        } finally {
          if (this._dataSourceFetching === fetching) {
            this._dataSourceFetching = false;
            this._askAgainForIDs();
          }
        }
      }

      _getShownItems(): readonly unknown[] {
        // Bypasses the memoized items: reading those may begin a load, which calls this method.
        return this.getDataSourceFilteredItems(this.getDataSourceItems() ?? NONE);
      }

      _makeLoadRequest(options: LoadOptions): LoadRequest {
        const { loadType = 'load', onlyIDs = false } = options;
        const items = this._getShownItems();
        const pageSize = this.getDataSourcePageSize();
        const pages = onlyIDs || loadType !== 'load' ? 0 : Math.floor(items.length / pageSize);
        return {
          items,
          pageSize,
          page: pages + 1,
          offset: pages * pageSize,
          // A page more than is known: the records that are new must be among the answered ones.
          limit: onlyIDs ? this.getDataSourceSetTotal() + pageSize : pageSize,
          ...options,
          loadType,
          onlyIDs,
        };
      }

      _takeLoadAnswer(answer: LoadAnswer, replaces: boolean, onlyIDs: boolean): void {
        this._closeLoadFailure?.();
        this.setStatePassive({ _dataSourceFailure: null });
        if (!this.dataSourceIsResponsive()) return;
        const { items } = answer;
        let { total, totalInSet } = answer;
        if (onlyIDs && items.length === 0 && total === undefined && totalInSet === undefined) {
          total = 0;
          totalInSet = 0;
        }
        if (total !== undefined) this.setDataSourceItemTotal(total);
        if (totalInSet !== undefined) this.setDataSourceSetTotal(totalInSet);
        this._getDataSourceItems();
        for (const id of this.getDataSourceItemIDs(items)) this._dataSourceChangedIDs.delete(String(id));
        this.dataSourceUpdateItemFilterIDs(items, replaces);
        if (!replaces) return;
        this.callProvidedCallback('onDataSourceItemsUpdated', {
          items,
          itemCount: items.length,
          total,
          totalInSet,
        });
      }

      _reportLoadFailure(error: unknown, { silent, onlyIDs }: LoadOptions): void {
        console.warn(`Error loading DataSource items for ${this.getComponentName()}: `, error);
        if (silent === false) throw error;
        if (silent || onlyIDs || !this.canUpdateState()) return;
        // Nobody has said yet which records belong to the list: it would show all that the store holds.
        if (!this.getDataSourceItemFilterIDs()) this.setDataSourceItemFilterIDs([]);
        // An empty list would read as "there are none".
        const message = this.getErrorMessage(error);
        this.setState({ _dataSourceFailure: message });
        this._closeLoadFailure = this.showToast({ type: 'error', message });
      }

      runDataSourceAction(name: string, ...args: unknown[]): Promise<unknown> {
        return this.runComputedAction({ name, awaiting: 'dataSource' }, ...args);
      }

      // ------------------------------------------------------------ totals and ids

      getDataSourceItemTotal(): number {
        return this.getState('_dataSourceItemTotal', 0);
      }

      setDataSourceItemTotal(total: number): void {
        this.setStatePassive({ _dataSourceItemTotal: total });
      }

      getDataSourceSetTotal(): number {
        return this.getState('_dataSourceSetTotal') ?? this.getDataSourceItemTotal();
      }

      setDataSourceSetTotal(total: number): void {
        this.setStatePassive({ _dataSourceSetTotal: total });
      }

      dataSourceHasAnyItems(): boolean {
        return this.getDataSourceItemTotal() > 0;
      }

      dataSourceHasItemsForFiltering(..._context: unknown[]): boolean {
        return this.getDataSourceItemTotal() > 0;
      }

      dataSourceHasItems(): boolean {
        return this.getDataSourceSetTotal() > 0;
      }

      getDataSourceItemFilterIDs(): readonly ItemID[] | null {
        return this.getState('_dataSourceItemFilterIDs') ?? null;
      }

      setDataSourceItemFilterIDs(ids: readonly ItemID[] | null): void {
        this.setState({ _dataSourceItemFilterIDs: ids });
      }

      clearDataSourceItemFilterIDs(): void {
        this.setDataSourceItemFilterIDs(null);
      }

      dataSourceHasFilterIDs(): boolean {
        return this.dataSourceIsResponsive() && this.getDataSourceItemFilterIDs() !== null;
      }

      /** The ids of the items; as a map, the items by their ids. */
      getDataSourceItemIDs(items?: readonly unknown[] | null, asMap?: false): ItemID[];
      getDataSourceItemIDs(
        items: readonly unknown[] | null | undefined,
        asMap: true,
      ): Record<string, unknown>;
      getDataSourceItemIDs(items: readonly unknown[] | null = this._getDataSourceItems(), asMap = false) {
        const entries = (items ?? NONE)
          .map((item) => [this.getDataSourceItemID(item), item] as const)
          .filter(([id]) => id != null && id !== '');
        return asMap ? Object.fromEntries(entries) : entries.map(([id]) => id);
      }

      dataSourceUpdateItemFilterIDs(items: readonly unknown[] | null | undefined, replace?: boolean): void {
        const found = this.getDataSourceItemIDs(items ?? NONE);
        const known = replace || !items?.length ? NONE : (this.getDataSourceItemFilterIDs() ?? NONE);
        // The service writes the same id as a number here and as a text there.
        const distinct = new Map([...known, ...found].map((id) => [String(id), id]));
        this.setDataSourceItemFilterIDs([...distinct.values()]);
      }

      // ------------------------------------------------------------ items

      invalidateDataSource(): void {
        this.invalidateMemoizeCache('_dataSourceItems');
        this.invalidateMemoizeCache('_dataSourceItemsFiltered');
        this.invalidateMemoizeCache('_dataSourceItemGrouping');
      }

      /** The component's items. When they changed under a filtered list, the service is asked which belong to it. */
      _getDataSourceItems(): readonly unknown[] {
        return this.memoizeWithCacheID(
          '_dataSourceItems',
          (items) => {
            const known = this._dataSourceItemCache;
            this._dataSourceItemCache = items;
            if (this._dataSourceFetching) {
              const here = this.getDataSourceItemIDs(items, true);
              for (const id of this._getChangedIDs(items, known)) {
                if (id in here) this._dataSourceChangedIDs.add(id);
              }
            } else if (this.dataSourceHasFilterIDs() && this.dataSourceItemsDiffer(items, known)) {
              // A list that has failed to load lacks the records, too, and not only their ids.
              const isUnread =
                this.getState('_dataSourceFailure') && !this.getDataSourceItemFilterIDs()?.length;
              void this.dataSourceLoadItems(
                isUnread ? { loadType: 'refresh', silent: true } : { onlyIDs: true },
              );
            }
            return items;
          },
          this.getDataSourceItems() ?? NONE,
        );
      }

      /**
       * Asks for the ids once more when records came or changed during a load whose answer didn't name them:
       * somebody who enters a waiting room in that moment must not be missing from the list.
       */
      _askAgainForIDs(): void {
        const ask = () => {
          if (this._dataSourceFetching || this._dataSourceChangedIDs.size === 0) return;
          this._dataSourceChangedIDs.clear();
          if (this.dataSourceHasFilterIDs()) void this.dataSourceLoadItems({ onlyIDs: true });
        };
        // Asks a moment later, since another load may have been waiting for this one to end.
        if (this._dataSourceChangedIDs.size > 0) this.delay(ask, 0, '_dataSourceAskAgain');
      }

      _getChangedIDs(newItems: readonly unknown[], oldItems: readonly unknown[]): string[] {
        const after = this.getDataSourceItemIDs(newItems, true);
        const before = this.getDataSourceItemIDs(oldItems, true);
        return Object.keys({ ...before, ...after }).filter(
          (id) =>
            !(id in after && id in before) || this.dataSourceShouldInvalidateItemCache(after[id], before[id]),
        );
      }

      dataSourceItemsDiffer(newItems: readonly unknown[], oldItems: readonly unknown[]): boolean {
        const count = (items: readonly unknown[]) => this.getDataSourceItemIDs(items).length;
        return count(newItems) !== count(oldItems) || this._getChangedIDs(newItems, oldItems).length > 0;
      }

      /** The items that show. */
      getDataSourceFilteredItems(items: readonly unknown[] = this._getDataSourceItems()): readonly unknown[] {
        if (!this.dataSourceIsResponsive()) return items;
        return this.memoizeWithCacheID(
          '_dataSourceItemsFiltered',
          (ids, all) => {
            if (!ids) return all;
            const byID = this.getDataSourceItemIDs(all, true);
            return ids.flatMap((id) => (String(id) in byID ? [byID[String(id)]] : []));
          },
          this.getDataSourceItemFilterIDs(),
          items,
        );
      }

      // ------------------------------------------------------------ drawing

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

      dataSourceShouldRenderDefaultWaitingFooter(): boolean {
        return this.dataSourceHasFilterIDs() && this.isWaiting('dataSource');
      }

      renderDataSourceFooter({
        waiting = this.dataSourceShouldRenderDefaultWaitingFooter(),
        waitingGenericRowStyle,
        spinnerSize = 'large',
      }: FooterArguments = {}): ReactNode {
        if (!waiting && this.hideDataSourceLoadingPlaceholder()) return null;
        return (
          <GenericRow rowSelectable={false} style={this.style('loadingDataRow', waitingGenericRowStyle)}>
            <LoadingSpinner size={spinnerSize} hidden={!waiting} />
          </GenericRow>
        );
      }

      renderDataSourceEmptyList({ verbiage, icon, listStyle }: EmptyListArguments = {}): ReactNode {
        // Nobody knows yet whether there is something.
        const isLoading = this._dataSourceFetching && !this._dataSourceFetchesOnlyIDs;
        const failure = this.getState('_dataSourceFailure');
        return (
          <ContainerView
            key="data-source-empty-list"
            className={this.getClassName(null, 'dataSourceEmptyList')}
            style={this.style('dataSourceList', 'dataSourceEmptyList', listStyle)}
          >
            {icon && <Icon icon={icon} style={this.style('dataSourceEmptyListIcon')} />}
            {isLoading ? (
              <LoadingSpinner size="large" />
            ) : (
              <AdvancedText style={this.style('dataSourceEmptyListText')}>
                {failure ?? verbiage ?? langTerm('no_items_found')}
              </AdvancedText>
            )}
            {failure && (
              <Button
                type="link"
                caption={langTerm('try_again')}
                testID="reloadItems"
                onPress={this._refreshItems}
              />
            )}
          </ContainerView>
        );
      }

      /** The end of the list is reported once, so it must not be missed because ids are being asked for. */
      async _loadNextPage(): Promise<unknown> {
        if (this._dataSourceFetching && this._dataSourceFetchesOnlyIDs) {
          await this._dataSourceFetching.catch(() => {});
        }
        return this.dataSourceLoadItems({ loadType: 'load' });
      }

      _refreshItems(): Promise<unknown> {
        return this.dataSourceLoadItems({ loadType: 'refresh' });
      }

      renderDataSourceList({ items, refreshing, grouped, listStyle, listProps }: ListArguments): ReactNode {
        const { dataSourceGroupItems } = this as Grouping;
        const inSections = Boolean(grouped && dataSourceGroupItems);
        const data = inSections
          ? this.memoizeWithCacheID(
              '_dataSourceItemGrouping',
              (all: readonly unknown[]) => dataSourceGroupItems!.call(this, all),
              items,
            )
          : items;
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
              renderItem={({ item, index }) => {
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
              refreshing={refreshing}
              onEndReached={this._loadNextPage}
              itemHeight={this.props.itemHeight}
              stickySectionHeadersEnabled={this.props.stickyHeaders}
              {...listProps}
            />
          </>
        );
      }

      renderDataSource(): ReactNode {
        const items = this.getDataSourceFilteredItems();
        const refreshing = Boolean(this.getState('awaitingDataSource'));
        return items.length === 0
          ? this.renderDataSourceEmptyList({ verbiage: null, listStyle: null, items, refreshing })
          : this.renderDataSourceList({ listStyle: null, grouped: false, items, refreshing });
      }
    },
);
