import { get } from './paths';

type Place<T> = string | readonly T[] | null | undefined;

const listOf = <T>(value: unknown) => (value === undefined ? [] : [value].flat()) as T[];

/** Picks lists of records out of a nested answer: `select` or `join`, some steps, `value`. */
export class TranslatorEngine {
  constructor(private readonly source?: unknown) {}

  /** The items at a path of the source, or those of a list. */
  select<T>(place: Place<T>): TranslatorChain<T> {
    return this.join(place);
  }

  /** The items at several paths or of several lists, one after the other. */
  join<T>(...places: Place<T>[]): TranslatorChain<T> {
    const items = places.flatMap((place) =>
      listOf<T>(typeof place === 'string' ? get(this.source, place) : (place ?? [])),
    );
    return new TranslatorChain(items);
  }
}

export class TranslatorChain<T> {
  constructor(private readonly items: readonly T[]) {}

  /** Without a test, drops what is missing. */
  filter(test: (item: T) => unknown = (item) => item != null): TranslatorChain<NonNullable<T>> {
    return new TranslatorChain(this.items.filter(test) as NonNullable<T>[]);
  }

  map<R>(change: (item: T) => R): TranslatorChain<R> {
    return new TranslatorChain(this.items.map(change));
  }

  /**
   * One item for each value of a member, at the place of the first; what later ones say is laid over it.
   * Items without the member stay.
   */
  collapse(
    name: string,
    merge: (earlier: T, later: T) => T = (earlier, later) => ({ ...earlier, ...later }),
  ): TranslatorChain<T> {
    const places = new Map<unknown, number>();
    const items: T[] = [];
    for (const item of this.items) {
      const key = get(item, name);
      const place = key == null ? undefined : places.get(key);
      if (place === undefined) places.set(key, items.push(item) - 1);
      else if (items[place] !== item) items[place] = merge(items[place]!, item);
    }
    return new TranslatorChain(items);
  }

  value(): T[] {
    return [...this.items];
  }
}
