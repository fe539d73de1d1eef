import type { RecordEntry, RecordTable, Table } from './record-table';
import type { ID } from './template';

/** Names a record by its id or by the record itself. */
export type Reference<T> = T | ID | null | undefined;

/** The id that a value is or has, or what it has under the other key. */
export function getModelID(value: unknown, alternativeKey?: string): ID | undefined {
  if (typeof value === 'string' || typeof value === 'number') return value;
  const record = (value ?? {}) as Record<string, ID | undefined>;
  return record['id'] || (alternativeKey ? record[alternativeKey] : undefined) || undefined;
}

/** The record under a key, when there is one. */
export function recordAt<T>(table: RecordTable<T> | undefined, key: ID | null | undefined): T | undefined {
  return (key != null && table?.[key]?.data) || undefined;
}

/** The records of a table: numeric keys first, in ascending order, then the others as they came. */
export function mapToArray<T>(
  table: RecordTable<T> | null | undefined,
  filter?: (data: T, key: string, entry: RecordEntry<T>) => boolean,
): T[] {
  const records: T[] = [];
  for (const [key, entry] of Object.entries((table ?? {}) as Table<RecordEntry<T>>)) {
    if (entry?.data && (!filter || filter(entry.data, key, entry))) records.push(entry.data);
  }
  return records;
}
