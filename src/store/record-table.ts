import { actionTime } from './action-time';
import { enterInTime, hear, mergeInTime, nextMoment, passHearsay } from './record-dates';
import { createReducer, type ID, type ReducerLeaf } from './template';

/** Fields of a record: the service may leave any of them out or send null. */
export type Fields<T> = { [K in keyof T]?: T[K] | null };

export interface RecordEntry<T> {
  /** Time of the last write, in milliseconds since the epoch. */
  ts: number;
  /** True while only the id is known. */
  awaitingData: boolean;
  data: T | null;
}

export type Table<E> = { [key: string]: E | undefined };
export type RecordTable<T> = Table<RecordEntry<T>>;

/** A record with only some of its fields, or the bare id of one that is still to be loaded. */
type RecordInput<T> = Partial<T> | ID | null | undefined;

/**
 * What a table's actions take: one record or a list, and whether to remove them. "ifKnown" changes only records that
 * the table has. It keeps in mind what was told of others, for an answer that was asked for before.
 */
export type TableArgs<T> = [records?: RecordInput<T> | readonly RecordInput<T>[], how?: boolean | 'ifKnown'];

type Key = ID | null | undefined;
type KeySpec<T> = (keyof T & string) | ((record: T, index: number) => Key);

/**
 * A record table. Its update action merges records into the table, or removes them when its second argument
 * is true. A record with several keys has an entry under each, and all of them always hold the same record.
 */
export function mapPayloadToKeys<T extends object, E = RecordEntry<T>>(
  keySpecs: KeySpec<T> | readonly KeySpec<T>[],
  buildEntry?: (record: T, key: string, index: number, ts: number) => E,
  merge: (stored: T, incoming: T) => T = (stored, incoming) => ({ ...stored, ...incoming }),
): ReducerLeaf<Table<E>, TableArgs<T>> {
  const specs = [keySpecs].flat() as KeySpec<T>[];
  const readers = specs.map((spec) =>
    typeof spec === 'function' ? spec : (record: T) => record[spec] as Key,
  );

  const storedAt = (table: Table<E>, key: ID) => (table[key] as { data?: T | null } | undefined)?.data;
  const [readID] = readers as [(typeof readers)[0]];

  /** An obfuscated id made of digits may be another record's id: the two must never mix. */
  function isAnother(stored: T, record: T): boolean {
    const [a, b] = [readID(stored, 0), readID(record, 0)];
    return a != null && b != null && String(a) !== String(b);
  }

  /** Adds the keys that the record has and the table's records under them, until no new key turns up. */
  function collect(table: Table<E>, incoming: T, index: number, now: number) {
    const keys: string[] = [];
    const merged = [incoming];
    let record = incoming;
    let found: number;
    do {
      found = keys.length;
      for (const read of readers) {
        const key = read(record, index);
        if (key == null || key === '' || keys.includes(String(key))) continue;
        const stored = storedAt(table, key);
        const taken = stored != null && isAnother(stored, record);
        if (taken && read !== readID) continue;
        keys.push(String(key));
        if (!stored || taken || merged.includes(stored)) continue;
        merged.push(stored);
        record = mergeInTime(stored, record, now, merge);
      }
    } while (readers.length > 1 && keys.length > found);
    return { record, keys, isKnown: merged.length > 1 };
  }

  function update(this: Table<E>, ...[records, how]: TableArgs<T>): Table<E> {
    const table = { ...this };
    passHearsay(this, table);
    const ts = actionTime();
    const now = nextMoment();
    const list = (Array.isArray(records) ? records : [records]) as RecordInput<T>[];
    list.forEach((input, index) => {
      if (!input) return;
      if (typeof input !== 'object') {
        const placeholder = { ts, awaitingData: true, data: null } as E;
        const stored = storedAt(table, input);
        table[input] = placeholder;
        if (stored) for (const key of collect(table, stored, index, now).keys) table[key] = placeholder;
        return;
      }
      const { record: merged, keys, isKnown } = collect(table, input as T, index, now);
      const [name] = keys;
      if (name === undefined) return;
      if (how === true) for (const key of keys) delete table[key];
      if (how === true || (how === 'ifKnown' && !isKnown)) {
        hear(table, name, how === true ? null : merged, now, merge);
        return;
      }
      const record = isKnown ? merged : enterInTime(table, name, merged, now, merge);
      if (!record) return;
      const shared = buildEntry ? undefined : (recordEntry(record, ts) as E);
      for (const key of keys) table[key] = buildEntry ? buildEntry(record, key, index, ts) : shared;
    });
    return table;
  }

  return createReducer(update, {});
}

export function recordEntry<T extends object>(record: T, ts: number): RecordEntry<T> {
  return { ts, awaitingData: Boolean((record as { awaitingData?: unknown }).awaitingData), data: record };
}

/** A record table keyed by `id`. */
export const mapPayloadToID = <T extends { id: ID }>() => mapPayloadToKeys<T>('id');
