import type { ID } from './template';

/** The one empty list: a fresh one each time would look like a change. */
export const NONE: readonly never[] = [];

/**
 * Looks up the records that share a value. Each list is made once: asking again, for whomever, gives the same
 * one until the records change.
 */
export function groupRecords<T>(
  records: readonly T[],
  keyOf: (record: T) => ID | null | undefined,
): (key: ID | null | undefined) => readonly T[] {
  const groups = new Map<ID, T[]>();
  for (const record of records) {
    const key = keyOf(record);
    if (key == null) continue;
    const group = groups.get(key);
    if (group) group.push(record);
    else groups.set(key, [record]);
  }
  return (key) => (key != null && groups.get(key)) || NONE;
}
