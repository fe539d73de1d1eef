import type { ReactNode } from 'react';
import type { AnchorPosition, Handler, StyleInput } from '@/framework';
import type { ID } from '@/store';

/** A person or a visit type. What is typed but not yet chosen has no id. */
export interface PickedRecord {
  id?: ID;
  full_name?: string | null;
  name?: string | null;
}

export interface PageRequest {
  search: string;
  offset: number;
  limit: number;
}

export interface PickerPage<R extends PickedRecord = PickedRecord> {
  items: readonly R[];
  /** How many there are without the search, and how many fit it. */
  total?: number;
  totalInSet: number;
}

export interface PickerProps {
  /** The list starts with an entry whose id is "all", and an empty value becomes that entry. */
  optionAll?: boolean;
  pageSize?: number;
  /** What is typed isn't yet a value, and can be cleared. True unless the view is a phone's. */
  responsive?: boolean;
  /** The list always shows, under the input. */
  forcePopupVisible?: boolean;
  popupInline?: boolean;
  hidePopupOnBlur?: boolean;
  popupPosition?: AnchorPosition;
  minimumPopupWidth?: number;
  itemHeight?: number;
  showSearchIcon?: boolean;
  emptyMessage?: string | (() => ReactNode);
  renderLoadingSpinner?(args: object): ReactNode;
  /** Told of the search text once typing has paused. */
  onTextChange?: Handler<[text: string, userInitiated: boolean]>;
  /** Gets the answer of every load, and nothing for one that failed. */
  onLoadEnd?: Handler<[page: PickerPage | undefined]>;
  popupItemContainerStyle?: StyleInput;
  contentContainerStyle?: StyleInput;
  textFieldWrapperStyle?: StyleInput;
  loadingSpinnerStyle?: StyleInput;
}

export interface PickerState {
  /** Those loaded so far, in the order in which they came. */
  records: readonly PickedRecord[];
  /** What the next list is loaded for. */
  searchTerm: string;
  /** Stands in the input in place of the value's name; null once something is chosen. */
  typedText: string | null;
  isLoading: boolean;
}
