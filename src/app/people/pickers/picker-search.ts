import { type LoadAnswer, type LoadRequest, PopupField, type PopupMenu } from '@/app/kit';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { PageRequest, PickedRecord, PickerPage, PickerProps, PickerState } from './picker-types';

export const ALL_ID = 'all';

/** Reloads that are asked for within so many milliseconds are one. */
const REFRESH_DELAY = 50;

/** The rows of a picker: loaded page by page for its search term, as the menu asks for them. */
export const PickerSearch = mixinFactory(
  'PickerSearch',
  ({ Parent }) =>
    class PickerSearch extends Parent<PickerProps, PickerState> {
      /** Stands for the newest load: the answers to others are dropped. */
      declare _load?: object;
      /** The term that the rows were found for; further pages go on with it. */
      declare _listedTerm?: string;
      declare _totalInSet?: number;

      override resolveState(context: ResolveContext): Values {
        const state = super.resolveState(context);
        if (!context.initial) return state;
        return { ...state, records: [], searchTerm: '', typedText: null, isLoading: true, loadFailure: null };
      }

      /** Each picker asks the service for its own kind of record. */
      async fetchPage(_request: PageRequest): Promise<PickerPage> {
        return { items: [], totalInSet: 0 };
      }

      getAllEntry(): PickedRecord {
        return this.memoizeWithCacheID('allEntry', () => ({ id: ALL_ID, full_name: this.langTerm('all') }));
      }

      getMenu(): PopupMenu | undefined {
        return this.getReference<PopupMenu>('popupMenu');
      }

      /** Loads the list anew from its first page. A closed list does so when it opens. */
      refreshDataSource(): void {
        if (!this.getMenu()) return;
        this._load = undefined;
        this.setState({ isLoading: true });
        const reload = () =>
          this.getMenu()?.dataSourceLoadItems({ loadType: 'refresh', awaitingState: 'data' });
        this.delay(reload, REFRESH_DELAY, 'refreshDataSource');
      }

      async loadRecords({ loadType, onlyIDs, limit }: LoadRequest): Promise<LoadAnswer | undefined> {
        // No store can change the rows, so the service needn't say which of them still belong.
        if (onlyIDs) return { items: this.state.records, totalInSet: this._totalInSet };
        const isFirstPage = loadType !== 'load';
        if (!isFirstPage && this.state.isLoading) return undefined;
        const search = isFirstPage ? this.state.searchTerm : (this._listedTerm ?? '');
        const lead = this.props.optionAll && !search ? [this.getAllEntry()] : [];
        const before = isFirstPage ? lead : this.state.records;
        const load = {};
        this._load = load;
        if (isFirstPage) this.setState({ isLoading: true });

        let page: PickerPage | undefined;
        let loadFailure: string | null = null;
        try {
          page = await this.fetchPage({ search, offset: before.length - lead.length, limit });
        } catch (error) {
          loadFailure = this.getErrorMessage(error);
          console.error('Error', loadFailure);
        }
        this.callProvidedCallback('onLoadEnd', [page]);
        if (this._load !== load || (!page && !isFirstPage)) return undefined;

        const records = [...before, ...(page?.items ?? [])];
        this._listedTerm = search;
        this._totalInSet = (page?.totalInSet ?? 0) + lead.length;
        this.setState({ records, isLoading: false, loadFailure });
        return { items: records, total: page?.total, totalInSet: this._totalInSet };
      }
    },
  { parent: PopupField },
);
