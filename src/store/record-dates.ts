// How old the members of a stored record are. An answer is as old as its question: it leaves alone what has changed
// since that was asked.

let moment = 0;

/** Numbers questions and changes as they happen. A clock can be set back, and two of them can share a millisecond. */
export function nextMoment(): number {
  moment += 1;
  return moment;
}

/** The moment that each record of an answer tells of. Any other record was written here, and tells of now. */
const dates = new WeakMap<object, number>();

interface Ages {
  /** When the record came. */
  since: number;
  /** When single members have changed after that. */
  later: Readonly<Record<string, number>>;
}

const ages = new WeakMap<object, Ages>();

/** Notes of which moment a record tells, unless that is known. */
export function dateRecord<T extends object>(record: T, at = nextMoment()): T {
  if (!dates.has(record)) dates.set(record, at);
  return record;
}

/** Notes when the records of an answer were asked for. */
export function dateAnswer(answer: unknown, at: number): void {
  if (!answer || typeof answer !== 'object') return;
  const { data, ...others } = answer as { data?: object };
  for (const value of Object.values({ ...others, ...data })) {
    for (const record of Array.isArray(value) ? value : [value])
      if (record && typeof record === 'object') dateRecord(record, at);
  }
}

/** What is made of several records is as old as the oldest. */
export function dateLike<T extends object>(record: T, ...sources: readonly object[]): T {
  const known = sources.flatMap((source) => dates.get(source) ?? []);
  return known.length > 0 ? dateRecord(record, Math.min(...known)) : record;
}

type Merge<T> = (stored: T, incoming: T) => T;

/** Notes the age of a record that has none to be merged with. */
function begin(record: object, now: number): void {
  if (!dates.has(record)) ages.set(record, { since: now, later: {} });
}

/** Lays a record over the stored one, without what is older than the stored members. */
export function mergeInTime<T extends object>(stored: T, incoming: T, now: number, merge: Merge<T>): T {
  const date = dates.get(incoming);
  const at = date ?? now;
  const known = ages.get(stored);
  const since = known?.since ?? dates.get(stored) ?? 0;
  const later: Record<string, number> = { ...known?.later };
  let news = incoming;
  for (const key of Object.keys(incoming) as (keyof T & string)[]) {
    const age = later[key] ?? (key in stored ? since : 0);
    if (age > at) {
      if (news === incoming) news = { ...incoming };
      delete news[key];
    } else if (date !== undefined || incoming[key] !== stored[key]) {
      // What is written here is often a copy of the stored record, and tells only what it changes.
      later[key] = at;
    }
  }
  const record = merge(stored, news);
  ages.set(record, { since, later });
  return record;
}

/** What was told of records that a table doesn't have: an answer on its way may still bring them as they were. */
type Hearsay = ReadonlyMap<string, { at: number; record: object | null }>;

const hearsay = new WeakMap<object, Hearsay>();

/** More records than events tell of while one answer is on its way. */
const LONGEST_HEARSAY = 500;

/** Hands on what a table has heard to its next state. */
export function passHearsay(table: object, next: object): void {
  const heard = hearsay.get(table);
  if (heard) hearsay.set(next, heard);
}

/** Notes what was told of a record that the table doesn't have; null when it was removed. */
export function hear<T extends object>(
  table: object,
  key: string,
  record: T | null,
  now: number,
  merge: Merge<T>,
): void {
  if (record) begin(record, now);
  const heard = new Map(hearsay.get(table));
  const before = heard.get(key)?.record as T | null | undefined;
  heard.delete(key);
  heard.set(key, { at: now, record: before && record ? mergeInTime(before, record, now, merge) : record });
  if (heard.size > LONGEST_HEARSAY) heard.delete(heard.keys().next().value!);
  hearsay.set(table, heard);
}

/** A record that is new to the table as it enters: with what was told of it since, or not at all. */
export function enterInTime<T extends object>(
  table: object,
  key: string,
  incoming: T,
  now: number,
  merge: Merge<T>,
): T | undefined {
  begin(incoming, now);
  const told = hearsay.get(table)?.get(key);
  if (!told || told.at <= (dates.get(incoming) ?? now)) return incoming;
  return told.record ? mergeInTime(told.record as T, incoming, now, merge) : undefined;
}
