import { get } from './paths';
import { isPlainObject } from './values';

type Merge<T> = (earlier: T, later: T) => T;

const listOf = <T>(value: unknown) => (value === undefined ? [] : [value].flat()) as T[];

const overlay = <T>(earlier: T, later: T): T => ({ ...earlier, ...later });

/** Picks records out of a nested answer, step by step: `select` or `join`, some changes, `value`. */
export class TranslatorEngine {
  constructor(private readonly source: unknown) {}

  /** The items at a path of the source, those of a list, or one record. */
  select<T>(items: string | readonly T[] | null | undefined): ListChain<T>;
  select<T extends object>(record: T): RecordChain<T>;
  select(what: unknown): unknown {
    return isPlainObject(what) ? new RecordChain(what) : this.join(what as string);
  }

  /** The items at several paths or of several lists, one after the other. */
  join<T>(...places: (string | readonly T[] | null | undefined)[]): ListChain<T> {
    return new ListChain<T>(
      places.flatMap((place) =>
        listOf<T>(typeof place === 'string' ? get(this.source, place) : (place ?? [])),
      ),
    );
  }
}

export class ListChain<T> {
  constructor(private readonly items: readonly T[]) {}

  join(...lists: (readonly T[] | null | undefined)[]): ListChain<T> {
    return new ListChain([...this.items, ...lists.flatMap((list) => list ?? [])]);
  }

  /** Without a test, drops what is missing. */
  filter(test?: (item: T) => unknown): ListChain<NonNullable<T>> {
    return new ListChain(this.items.filter(test ?? ((item) => item != null)) as NonNullable<T>[]);
  }

  map<R>(change: (item: T) => R): ListChain<R> {
    return new ListChain(this.items.map(change));
  }

  reduce<R>(fold: (folded: R, item: T) => R, initial: R): ListChain<R extends readonly (infer I)[] ? I : R> {
    return new ListChain(listOf(this.items.reduce(fold, initial)));
  }

  /** The values of one member. */
  extract<K extends keyof T>(name: K): ListChain<T[K]> {
    return this.map((item) => item[name]);
  }

  /**
   * One item for each value of a member, in the order of first appearance; later items are laid over
   * earlier ones. Items that are lists are taken apart first, and items without the member stay.
   */
  collapse<I = T extends readonly (infer E)[] ? E : T>(
    name: string,
    merge: Merge<I> = overlay,
  ): ListChain<I> {
    const places = new Map<unknown, number>();
    const items: I[] = [];
    for (const item of this.items.flat() as I[]) {
      const key = get(item, name);
      const place = places.get(key);
      if (key == null || place === undefined) {
        places.set(key, items.length);
        items.push(item);
      } else if (items[place] !== item) items[place] = merge(items[place]!, item);
    }
    return new ListChain(items);
  }

  value(): T[] {
    return [...this.items];
  }
}

export class RecordChain<T extends object> {
  constructor(private readonly record: T) {}

  /** Sets a member to what the function makes of it, or of another one. */
  mutate<K extends keyof T, N extends string, R>(
    source: K,
    target: N,
    change: (value: T[K]) => R,
  ): RecordChain<Omit<T, N> & Record<N, R>> {
    return new RecordChain({ ...this.record, [target]: change(this.record[source]) } as Omit<T, N> &
      Record<N, R>);
  }

  /** Drops the members whose name passes the test. */
  stripKeys(test: (name: string) => boolean): RecordChain<T> {
    return this.strip(([name]) => test(name));
  }

  /** Drops the members whose value passes the test. */
  stripValues(test: (value: unknown) => boolean): RecordChain<T> {
    return this.strip(([, value]) => test(value));
  }

  private strip(test: (entry: [string, unknown]) => boolean): RecordChain<T> {
    return new RecordChain(
      Object.fromEntries(Object.entries(this.record).filter((entry) => !test(entry))) as T,
    );
  }

  value(): T {
    return this.record;
  }
}
