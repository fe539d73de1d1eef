/** An entry of a health list: a text, or a record that another client wrote. */
export type ListItem = string | { label?: string | null };

export interface ItemSection {
  title: string;
  data: readonly ListItem[];
}

export const labelOf = (item: ListItem): string => (typeof item === 'string' ? item : (item.label ?? ''));

export const includesItem = (items: readonly ListItem[], item: ListItem) =>
  labelOf(item) !== '' && items.some((other) => labelOf(other).toLowerCase() === labelOf(item).toLowerCase());

/** The first of each text, without absent items. */
export function filterToUnique(
  items: readonly (ListItem | null | undefined)[],
  textOf = labelOf,
): ListItem[] {
  const byText = new Map<string, ListItem>();
  for (const item of items) if (item != null && !byText.has(textOf(item))) byText.set(textOf(item), item);
  return [...byText.values()];
}

/** A section for each first letter. */
export function groupByLetter(items: readonly ListItem[], textOf = labelOf): ItemSection[] {
  const letterOf = (item: ListItem) => textOf(item).charAt(0).toUpperCase();
  const sorted = items.toSorted((a, b) => (textOf(a) < textOf(b) ? -1 : Number(textOf(a) > textOf(b))));
  return [...new Set(items.map(letterOf))]
    .sort()
    .map((title) => ({ title, data: sorted.filter((item) => letterOf(item) === title) }));
}

/** "peanut butter" as "peanutButter". */
export const getTestID = (text: string) =>
  text.replace(/\W([a-z])/g, (_, letter: string) => letter.toUpperCase()).replace(/\W/g, '');
