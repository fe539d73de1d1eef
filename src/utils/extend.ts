import { isPlainObject } from './values';

type Bag = Record<string, unknown>;
type Filter = (key: string, value: unknown) => boolean;

const DEEP = 1;
const FILTER = 2;

function copy(target: Bag, source: Bag, deep: boolean, filter: Filter | undefined): void {
  for (const key of Object.keys(source)) {
    const value = source[key];
    if (key === '__proto__' || value === undefined || (filter && !filter(key, value))) continue;
    if (deep && isPlainObject(value)) {
      const inner = target[key];
      target[key] = isPlainObject(inner) ? inner : {};
      copy(target[key] as Bag, value, deep, filter);
    } else {
      target[key] = deep && Array.isArray(value) ? value.map((item) => deepCopy(item, filter)) : value;
    }
  }
}

function deepCopy(value: unknown, filter: Filter | undefined): unknown {
  if (Array.isArray(value)) return value.map((item) => deepCopy(item, filter));
  if (!isPlainObject(value)) return value;
  const result: Bag = {};
  copy(result, value, true, filter);
  return result;
}

/**
 * Copies the members of each source into the target and answers it; later sources win, undefined members
 * are passed over. Starts with `true` or `extend.DEEP` to merge nested records and copy lists, with
 * `extend.FILTER` and a filter to copy only what that accepts; the two can be added.
 */
export function extend<T = Bag>(...args: unknown[]): T {
  const rest = [...args];
  let flags = 0;
  if (typeof rest[0] === 'boolean' || typeof rest[0] === 'number') flags = Number(rest.shift());
  if (rest[0] === FILTER) flags |= Number(rest.shift());
  const filter = flags & FILTER ? (rest.shift() as Filter) : undefined;
  const target = (rest.shift() ?? {}) as Bag;
  for (const source of rest) {
    if (source !== null && typeof source === 'object')
      copy(target, source as Bag, (flags & DEEP) !== 0, filter);
  }
  return target as T;
}
extend.DEEP = DEEP;
extend.FILTER = FILTER;

/** The records keyed by one of their fields. */
export function toLookup<T>(
  key: keyof T & string,
  records: readonly T[] | null | undefined,
): Record<string, T> {
  return Object.fromEntries((records ?? []).filter(Boolean).map((record) => [String(record[key]), record]));
}
