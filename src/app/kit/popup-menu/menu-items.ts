import type { ReactNode } from 'react';
import type { StyleInput } from '@/framework';
import { noe } from '@/utils';

export interface MenuItem {
  caption?: ReactNode;
  /** A second text; the caption then stands above it as a header. */
  extendedDescription?: ReactNode;
  icon?: string;
  iconStyle?: StyleInput;
  iconContainerStyle?: StyleInput;
  captionStyle?: StyleInput;
  style?: StyleInput;
  disabled?: boolean;
  selected?: boolean;
  /** Items stand in ascending order. */
  order?: number;
  shouldShow?(item: MenuItem, index: number, menu: unknown): unknown;
  /** Runs first when the item is chosen; false keeps the menu open. */
  onPress?(event: unknown): unknown;
  renderItem?(item: MenuItem, index: number, selected: boolean): ReactNode;
  /** Draws a line below the item. */
  useSeparator?: boolean;
  testID?: string;
  /** Whatever the owner wants to find again in the chosen item. */
  [detail: string]: unknown;
}

/** True when a row shows another choice than before: by its id, its value or its words. */
export const toListEntries = (items: readonly MenuItem[]) =>
  items.map(({ id, value, caption }, index) => ({
    key: String([id, value, caption].find((name) => name != null && typeof name !== 'object') ?? index),
  }));

export type MenuItemEntry = MenuItem | null | undefined | false;

/** The items that show, in their order. */
export function arrangeItems(items: readonly MenuItemEntry[] | null | undefined, menu: unknown): MenuItem[] {
  return (items ?? [])
    .filter(
      (item, index): item is MenuItem =>
        Boolean(item) && (item as MenuItem).shouldShow?.(item as MenuItem, index, menu) !== false,
    )
    .sort((a, b) => (a.order ?? 0) - (b.order ?? 0));
}

/** The item that an arrow key leads to: the nearest one that isn't disabled. */
export function findNextIndex(
  items: readonly MenuItem[],
  current: number,
  direction: 1 | -1,
  passive = false,
): number {
  const least = passive ? -1 : 0;
  if (direction < 0 && current <= 0) return least;
  for (let index = current + direction; index >= 0 && index < items.length; index += direction)
    if (!items[index]!.disabled) return index;
  return Math.max(least, Math.min(current, items.length - 1));
}

/** "México" as "mexico". */
const toPlainLetters = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();

/**
 * The item that begins with the typed letters, from the top again after the last; -1 for none. A letter alone, or typed
 * again and again, leads on to the next one.
 */
export function findMatchingIndex(items: readonly MenuItem[], typed: string, current: number): number {
  const isOneLetter = new Set(typed).size === 1;
  const start = isOneLetter ? typed.charAt(0) : typed;
  const matches = ({ caption }: MenuItem) =>
    typeof caption === 'string' && toPlainLetters(caption).startsWith(start);
  const from = isOneLetter ? current + 1 : current;
  const next = items.findIndex((item, index) => index >= from && matches(item));
  return next < 0 ? items.findIndex(matches) : next;
}

/** "view my profile" as "viewMyProfileOption". */
export function getDefaultTestID(caption: unknown): string | undefined {
  if (typeof caption !== 'string' || noe(caption)) return undefined;
  const words = caption.replace(
    /(\W)([a-z])/g,
    (_, sign: string, letter: string) => sign + letter.toUpperCase(),
  );
  return `${words.replace(/\W/g, '')}Option`;
}
