import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { DataSourceProps, ItemID, LoadAnswer, LoadOptions, LoadRequest } from './data-source-types';
import { AwaitedItem, addPage, differsFrom, type ListOrder, listRows, startOrder } from './list-order';

export interface ListLoadingState {
  /** How many records there are without the list's filter. */
  _dataSourceItemTotal: number;
  /** How many match the filter. */
  _dataSourceSetTotal: number;
  /** Null until the service has said who belongs to the list. */
  _dataSourceOrder: ListOrder | null;
  _dataSourceItems: readonly unknown[];
  /** Why the last load failed. */
  _dataSourceFailure: string | null;
  awaitingInitial: unknown;
  awaitingDataSource: unknown;
}

const NONE: readonly never[] = Object.freeze([]);

/** Milliseconds until a list that could not learn who belongs to it asks again. Each next time it takes twice as long. */
const RETRY_MS = 10_000;

/** Whether a load asks who belongs to the list. Others read the records of a page. */
const asksForOrder = ({ loadType = 'load', onlyIDs }: LoadOptions) => onlyIDs || loadType !== 'load';

/**
 * Decides when a list asks the service for what. Who belongs to it, and in which order, only the service says. It is
 * asked again when records come, leave or change (`dataSourceShouldInvalidateItemCache`), one question at a time.
 */
export const ListLoading = mixinFactory(
  'ListLoading',
  ({ Parent }) =>
    class ListLoading extends Parent<DataSourceProps, ListLoadingState> {
      /** Number of the newest load that began anew: what was asked before it no longer counts. */
      declare _currentDataLoadingFrame: number;
      declare _dataSourceFetching?: Promise<unknown>;
      /** The items of the moment when the service was last asked who belongs to the list. */
      declare _dataSourceItemCache: readonly unknown[];
      declare _isOrderOld: boolean;
      /** How many pages in a row didn't fit into the order. */
      declare _misfits: number;
      declare _failedLoad?: LoadOptions;
      /** Milliseconds from a failure to read the order to the list's own next try. */
      declare _retryPause: number;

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

      /** True: the service says which of the component's items show. Otherwise all of them do. */
      dataSourceIsResponsive(): boolean {
        return false;
      }

      /** Whether the service can be asked for ids alone; false for a list whose items change only by its own loads. */
      dataSourceHasFilterIDs(): boolean {
        return this.dataSourceIsResponsive() && this.getDataSourceItemFilterIDs() !== null;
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

      // ------------------------------------------------------------ lifecycle

      override construct() {
        super.construct();
        this._currentDataLoadingFrame = 1;
        this._dataSourceItemCache = NONE;
        this._isOrderOld = false;
        this._misfits = 0;
        this._retryPause = RETRY_MS;
      }

      override resolveState(context: ResolveContext<DataSourceProps>): Values {
        const { props } = context;
        const ids =
          props.dataSourceDefaultItemFilterIDs ??
          (props.dataSourceDefaultItems && this.getDataSourceItemIDs(props.dataSourceDefaultItems));
        return this.own(
          super.resolveState(context),
          this.getState({
            _dataSourceItemTotal: props.dataSourceDefaultItemTotal ?? 0,
            _dataSourceSetTotal: props.dataSourceDefaultSetTotal ?? 0,
            _dataSourceOrder: ids ? startOrder({ offset: 0, limit: ids.length, ids }) : null,
            _dataSourceItems: props.dataSourceDefaultItems ?? NONE,
            _dataSourceFailure: null,
            awaitingInitial: true,
            awaitingDataSource: false,
          }),
        );
      }

      override componentMounting() {
        super.componentMounting();
        const { dataSourceDefaultItems } = this.props;
        if (dataSourceDefaultItems) this._dataSourceItemCache = dataSourceDefaultItems;
        else void this.dataSourceLoadItems({ loadType: 'initial', awaitingState: 'initial' });
      }

      override componentDidUpdate() {
        this._followItems();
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

      /**
       * Answers what was loaded, or nothing when that wasn't needed, was overtaken or failed. A load that begins anew
       * waits for the one that is under way. Any other is dropped then: after an answer the list looks again at what
       * it needs.
       */
      async dataSourceLoadItems(options: LoadOptions = {}): Promise<LoadAnswer | undefined> {
        const { loadType = 'load', onlyIDs = false } = options;
        // Looking up the order again shows no spinner.
        const { awaitingState = onlyIDs ? 'itemIDs' : 'dataSource' } = options;
        const beginsAnew = !onlyIDs && loadType !== 'load';
        const running = this._dataSourceFetching;
        if (running && !beginsAnew) return undefined;
        if (!asksForOrder(options) && options.offset === undefined && !this._hasMore()) return undefined;
        if (beginsAnew) this._currentDataLoadingFrame += 1;
        const frame = this._currentDataLoadingFrame;
        const isOvertaken = () => frame !== this._currentDataLoadingFrame;
        const fetching = this.waitOn(awaitingState, async () => {
          await running?.catch(() => {});
          if (isOvertaken()) return undefined;
          const request = this._makeLoadRequest(options);
          if (asksForOrder(options)) {
            this._dataSourceItemCache = this.getDataSourceItems() ?? NONE;
            this._isOrderOld = false;
          }
          const answer = await this.onDataSourceLoadItems(request);
          // What the loader put into the store reaches this component before the answer does.
          await this.getStore()?.finalizeDispatch();
          if (isOvertaken() || !answer) return undefined;
          this._takeLoadAnswer(answer, request);
          return answer;
        });
        this._dataSourceFetching = fetching;
        try {
          return await fetching;
        } catch (error) {
          console.warn(`Error loading DataSource items for ${this.getComponentName()}: `, error);
          if (options.silent === false) throw error;
          if (!isOvertaken()) this._takeLoadFailure(error, options);
          return undefined;
        } finally {
          if (this._dataSourceFetching === fetching) {
            this._dataSourceFetching = undefined;
            this._followItems();
          }
        }
      }

      /** For another question, such as a changed filter: no row of the former one stays, not even after a failure. */
      restartDataSource(awaitingState = 'data'): Promise<LoadAnswer | undefined> {
        this.setStatePassive({ _dataSourceOrder: null });
        return this.dataSourceLoadItems({ loadType: 'refresh', awaitingState });
      }

      /** How many places are known; without the service's order, as many as there are items. */
      _getReach(): number {
        const { _dataSourceOrder: order } = this.state;
        return order?.reach ?? (this.dataSourceIsResponsive() ? 0 : (this.getDataSourceItems()?.length ?? 0));
      }

      _isOrderUnknown(): boolean {
        return this.dataSourceIsResponsive() && this.state._dataSourceOrder === null;
      }

      _hasMore(): boolean {
        return !this._isOrderUnknown() && this._getReach() < this.getDataSourceSetTotal();
      }

      _refreshItems(): Promise<unknown> {
        return this.dataSourceLoadItems({ loadType: 'refresh' });
      }

      _loadNextPage(): Promise<unknown> {
        return this.dataSourceLoadItems();
      }

      _loadPlace(place: number): Promise<unknown> {
        const pageSize = this.getDataSourcePageSize();
        return this.dataSourceLoadItems({ offset: Math.floor(place / pageSize) * pageSize });
      }

      _makeLoadRequest(options: LoadOptions): LoadRequest {
        const pageSize = this.getDataSourcePageSize();
        const reach = this._getReach();
        const offset =
          options.offset ?? (asksForOrder(options) ? 0 : Math.floor(reach / pageSize) * pageSize);
        return {
          items: this.getDataSourceFilteredItems(),
          pageSize,
          page: offset / pageSize + 1,
          limit: options.onlyIDs ? Math.max(reach, pageSize) : pageSize,
          ...options,
          offset,
          loadType: options.loadType ?? 'load',
          onlyIDs: options.onlyIDs ?? false,
        };
      }

      _takeLoadAnswer({ items, total, totalInSet }: LoadAnswer, request: LoadRequest): void {
        const isWhole = asksForOrder(request);
        this._retryPause = RETRY_MS;
        // After a failure to read the order, a page that could be read doesn't make that good.
        if (isWhole || !asksForOrder(this._failedLoad ?? {})) {
          this._failedLoad = undefined;
          this.clearDelay('_dataSourceRetry');
          this.setState({ _dataSourceFailure: null });
        }
        if (!this.dataSourceIsResponsive()) return;
        const formerTotal = this.getDataSourceSetTotal();
        const setTotal = totalInSet ?? (isWhole && items.length === 0 ? 0 : formerTotal);
        const page = { ...request, ids: this.getDataSourceItemIDs(items) };
        const { _dataSourceOrder: known } = this.state;
        if (isWhole || !known) {
          const stored = request.onlyIDs && {
            ...this.getDataSourceItemIDs(this._dataSourceItemCache, true),
            ...this.getDataSourceItemIDs(undefined, true),
          };
          this.setState({ _dataSourceOrder: startOrder(page, stored || undefined) });
        } else {
          const { order, fits } = addPage(known, page);
          const isMisfit = !fits || setTotal !== formerTotal;
          this._isOrderOld ||= isMisfit;
          this._misfits = isMisfit ? this._misfits + 1 : 0;
          this.setState({ _dataSourceOrder: order });
        }
        this.setState({
          _dataSourceSetTotal: setTotal,
          _dataSourceItemTotal: total ?? this.getDataSourceItemTotal(),
        });
        if (!isWhole) return;
        this.callProvidedCallback('onDataSourceItemsUpdated', {
          items,
          itemCount: items.length,
          total,
          totalInSet,
        });
      }

      _takeLoadFailure(error: unknown, options: LoadOptions): void {
        if (!this.canUpdateState()) return;
        this._failedLoad = options;
        this.setState({ _dataSourceFailure: this.getErrorMessage(error) });
        if (!asksForOrder(options)) return;
        this.delay(this._askAgain, this._retryPause, '_dataSourceRetry');
        this._retryPause *= 2;
      }

      /** Reads the list anew, which may lack people who have come since. */
      _askAgain(): void {
        this._isOrderOld = true;
        this._followItems();
      }

      _repeatFailedLoad(): Promise<unknown> {
        const { loadType, ...options } = this._failedLoad ?? {};
        // Repeated presses don't put off the list's own next try.
        this._retryPause = RETRY_MS;
        return this.dataSourceLoadItems({
          ...options,
          loadType: loadType === 'initial' ? 'refresh' : loadType,
          silent: undefined,
        });
      }

      /** Asks who belongs to the list when that may have changed. */
      _followItems(): void {
        const hasIDs = this.dataSourceHasFilterIDs();
        if (this._dataSourceFetching || !(hasIDs || this._isOrderOld)) return;
        const items = this.getDataSourceItems() ?? NONE;
        const known = this._dataSourceItemCache;
        this._dataSourceItemCache = items;
        if (!this._isOrderOld && (items === known || !this.dataSourceItemsDiffer(items, known))) return;
        // A service that names them in one order and sends them in another is asked for both at once.
        const isTorn = this._misfits > 1 || !hasIDs;
        this._misfits = isTorn ? 0 : this._misfits;
        const limit = Math.max(this._getReach(), this.getDataSourcePageSize());
        void this.dataSourceLoadItems(isTorn ? { loadType: 'refresh', limit } : { onlyIDs: true });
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

      /** The ids of those who belong to the list, as far as they are known; null before the service was asked. */
      getDataSourceItemFilterIDs(): readonly ItemID[] | null {
        return this.getState('_dataSourceOrder')?.ids ?? null;
      }

      setDataSourceItemFilterIDs(ids: readonly ItemID[] | null): void {
        this.setState({
          _dataSourceOrder: ids && startOrder({ offset: 0, limit: ids.length, ids }),
        });
      }

      clearDataSourceItemFilterIDs(): void {
        this.setDataSourceItemFilterIDs(null);
      }

      // ------------------------------------------------------------ items

      /** The ids of the items; as a map, the items by their ids. */
      getDataSourceItemIDs(items?: readonly unknown[] | null, asMap?: false): ItemID[];
      getDataSourceItemIDs(
        items: readonly unknown[] | null | undefined,
        asMap: true,
      ): Record<string, unknown>;
      getDataSourceItemIDs(
        items: readonly unknown[] | null = this.getDataSourceItems() ?? NONE,
        asMap = false,
      ) {
        const entries = (items ?? NONE)
          .map((item) => [this.getDataSourceItemID(item), item] as const)
          .filter(([id]) => id != null && id !== '');
        return asMap ? Object.fromEntries(entries) : entries.map(([id]) => id);
      }

      /** True when items have come or gone since the service named them, or may stand in another order. */
      dataSourceItemsDiffer(newItems: readonly unknown[], oldItems: readonly unknown[]): boolean {
        return differsFrom(
          this.getDataSourceItemFilterIDs() ?? NONE,
          this.getDataSourceItemIDs(oldItems, true),
          this.getDataSourceItemIDs(newItems, true),
          this.dataSourceShouldInvalidateItemCache,
        );
      }

      /** The rows: items, and places that are kept for those whose records are still to be read. */
      _getRows(): readonly unknown[] {
        const items = this.getDataSourceItems() ?? NONE;
        if (!this.dataSourceIsResponsive()) return items;
        return this.memoizeWithCacheID(
          '_dataSourceRows',
          (order, all) => (order ? listRows(order, this.getDataSourceItemIDs(all, true)) : NONE),
          this.state._dataSourceOrder,
          items,
        );
      }

      /** The items that show. */
      getDataSourceFilteredItems(): readonly unknown[] {
        return this._getRows().filter((row) => !(row instanceof AwaitedItem));
      }
    },
);
