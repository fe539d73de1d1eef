import type { ReactNode } from 'react';
import type { StyleInput } from '@/framework';
import type { ListProps, ListSection } from '../list/list';
import type { LoadingSpinnerProps } from '../loading-spinner/loading-spinner';

type LoadType = 'initial' | 'refresh' | 'load';

/** An item's id; it may be missing while the item isn't known yet. */
export type ItemID = string | number | null | undefined;

export interface LoadOptions {
  /** "initial" and "refresh" begin anew, "load" asks for the next page. */
  loadType?: LoadType;
  /** Asks only which records belong to the list. */
  onlyIDs?: boolean;
  awaitingState?: string;
  /** The first place of a page to read; by default the next one. */
  offset?: number;
  /** False hands a failure to the caller, true hides it; otherwise the person is told. */
  silent?: boolean;
  /** Handed on to the loader. */
  [option: string]: unknown;
}

export interface LoadRequest<Item = unknown> extends LoadOptions {
  loadType: LoadType;
  onlyIDs: boolean;
  /** The items that show now. */
  items: readonly Item[];
  pageSize: number;
  page: number;
  offset: number;
  limit: number;
}

export interface LoadAnswer<Item = unknown> {
  items: readonly Item[];
  /** How many there are without the list's filter. */
  total?: number;
  /** How many match the filter. */
  totalInSet?: number;
}

export interface DataSourceProps {
  dataSourceDefaultItemTotal?: number;
  dataSourceDefaultSetTotal?: number;
  dataSourceDefaultItemFilterIDs?: readonly ItemID[];
  /** Shown at once: nothing is loaded at first. */
  dataSourceDefaultItems?: readonly unknown[];
  itemHeight?: number;
  stickyHeaders?: boolean;
  onDataSourceItemsUpdated?(change: {
    items: readonly unknown[];
    itemCount: number;
    total?: number;
    totalInSet?: number;
  }): unknown;
}

/** A row, separator or header that a component draws. */
export interface RowRenderArguments<Item = unknown> {
  item: Item;
  index: number;
  key: string;
}

export interface SectionHeaderArguments {
  key: string;
  title: string;
  index?: number;
  empty?: boolean;
  extraStyle?: StyleInput;
}

export interface FooterArguments {
  waiting?: boolean;
  waitingGenericRowStyle?: StyleInput;
  spinnerSize?: LoadingSpinnerProps['size'];
}

export interface EmptyListArguments {
  verbiage?: ReactNode;
  icon?: string;
  listStyle?: StyleInput;
  items?: readonly unknown[];
}

export interface ListArguments {
  items: readonly unknown[];
  /** Gives the items in sections, when the component defines `dataSourceGroupItems`. */
  grouped?: boolean;
  listStyle?: StyleInput;
  /** Laid over everything that the list is given. */
  listProps?: Partial<ListProps>;
}

/** What a component may define beside the mixin. */
export interface Grouping {
  dataSourceGroupItems?(items: readonly unknown[]): readonly ListSection[];
}
