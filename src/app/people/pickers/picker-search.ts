import { type LoadAnswer, type LoadRequest, PopupField, type PopupMenu } from '@/app/kit';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import { newestOnly } from '@/utils';
import type { PageRequest, PickedRecord, PickerPage, PickerProps, PickerState } from './picker-types';

export const ALL_ID = 'all';

/** Reloads that are asked for within so many milliseconds are one. */
const REFRESH_DELAY = 50;

/** The rows of a picker: loaded page by page for its search term, as the menu asks for them. */
export const PickerSearch = mixinFactory(
  'PickerSearch',
  ({ Parent }) =>
    class PickerSearch extends Parent<PickerProps, PickerState> {
      readonly _beginLoad = newestOnly();
      /** The term that the rows were found for; further pages go on with it. */
      declare _listedTerm?: string;

      override resolveState(context: ResolveContext): Values {
        const state = super.resolveState(context);
        if (!context.initial) return state;
        return { ...state, records: [], searchTerm: '', typedText: null, isLoading: true };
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
        this._beginLoad();
        this.setState({ isLoading: true });
        this.delay(() => this.getMenu()?.restartDataSource(), REFRESH_DELAY, 'refreshDataSource');
      }

      async loadRecords({ loadType, offset, limit }: LoadRequest): Promise<LoadAnswer | undefined> {
        const isFirstPage = loadType !== 'load';
        if (isFirstPage) {
          this._listedTerm = this.state.searchTerm;
          this.setState({ isLoading: true });
        }
        const search = this._listedTerm ?? '';
        const before = isFirstPage ? [] : this.state.records;
        const lead = isFirstPage && this.props.optionAll && !search ? [this.getAllEntry()] : [];
        const isNewest = this._beginLoad();
        let page: PickerPage | undefined;
        try {
          page = await this.fetchPage({ search, offset, limit });
        } finally {
          this.callProvidedCallback('onLoadEnd', [page]);
          if (isNewest())
            this.setState({ records: [...before, ...lead, ...(page?.items ?? [])], isLoading: false });
        }
        return { ...page, items: [...lead, ...page.items] };
      }
    },
  { parent: PopupField },
);
