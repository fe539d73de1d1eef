import { isPlainObject } from './values';

type Bag = Record<string, unknown>;

/** Whether two records or lists have the same members, compared by identity. */
export function areObjectsEqualShallow(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (a === null || b === null || typeof a !== 'object' || typeof b !== 'object') return false;
  const keys = Object.keys(a);
  return (
    keys.length === Object.keys(b).length &&
    keys.every((key) => Object.hasOwn(b, key) && Object.is((a as Bag)[key], (b as Bag)[key]))
  );
}

/** What changed from one record to the other, by member, as [before, after]; nothing when they are equal. */
export function calculateObjectDifferences(
  before: unknown,
  after: unknown,
): Record<string, [before: unknown, after: unknown]> | undefined {
  const [a, b] = [(before ?? {}) as Bag, (after ?? {}) as Bag];
  const changed = Object.keys({ ...a, ...b }).filter((key) => !isSame(a[key], b[key]));
  return changed.length > 0 ? Object.fromEntries(changed.map((key) => [key, [a[key], b[key]]])) : undefined;
}

function isSame(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  const comparable = (Array.isArray(a) && Array.isArray(b)) || (isPlainObject(a) && isPlainObject(b));
  return comparable && calculateObjectDifferences(a, b) === undefined;
}
