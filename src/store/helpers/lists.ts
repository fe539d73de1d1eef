import { isPlainObject } from '@/utils';

/** The distinct items, in the order of their first appearance. */
export const filterToUnique = <T>(list: readonly T[] | null | undefined): T[] =>
  Array.isArray(list) ? [...new Set(list)] : [];

/** The items of the second list that the first has too; 1 and "1" count as the same. */
export function arrayUnion<T>(
  first: readonly unknown[] | null | undefined,
  second: readonly T[] | null | undefined,
): T[] {
  const known = new Set((first ?? []).map(String));
  return (second ?? []).filter((item) => known.has(String(item)));
}

/** { address: { city } } as { address_city }. Members that begin with "_" are left out. */
export function flattenObject(object: unknown, prefix = ''): Record<string, unknown> {
  const flat: Record<string, unknown> = {};
  for (const [key, value] of Object.entries(object ?? {})) {
    if (key.startsWith('_')) continue;
    const name = prefix ? `${prefix}_${key}` : key;
    if (isPlainObject(value) || Array.isArray(value)) Object.assign(flat, flattenObject(value, name));
    // A date counts by its time: two of the same moment are equal.
    else flat[name] = value?.valueOf() ?? value;
  }
  return flat;
}

/** A list without lists in it; anything else as it is. */
export const flattenArray = (list: unknown): unknown =>
  Array.isArray(list) ? list.flat(Number.POSITIVE_INFINITY) : list;

export function shuffleArray<T>(list: readonly T[]): T[] {
  const shuffled = [...list];
  for (let i = shuffled.length - 1; i > 0; i--) {
    const j = Math.floor(Math.random() * (i + 1));
    [shuffled[i], shuffled[j]] = [shuffled[j]!, shuffled[i]!];
  }
  return shuffled;
}

/** The items that are present, ordered by one of their members. */
export function sortItemsByKey<T extends object>(
  key: keyof T & string,
  items: readonly (T | null | undefined | false | 0 | '')[] | null | undefined,
  descending = false,
): T[] {
  const present = (items ?? []).filter(Boolean) as T[];
  return present.sort((a, b) => {
    // biome-ignore lint/suspicious/noDoubleEquals: 1 and "1" are equal here
    if (a[key] == b[key]) return 0;
    // Whatever has no place comes last.
    if (a[key] == null || b[key] == null) return a[key] == null ? 1 : -1;
    return (a[key] < b[key] ? -1 : 1) * (descending ? -1 : 1);
  });
}
