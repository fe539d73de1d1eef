const sameItems = (a: readonly unknown[], b: readonly unknown[]) =>
  a.length === b.length && a.every((item, index) => Object.is(item, b[index]));

interface Held {
  args: readonly unknown[];
  value: unknown;
}

/** Keeps the last result of each computation, while its arguments stay the same. */
export class Memo {
  private readonly byName = new Map<string, Held>();
  // The map is weak, since a function written in place is a new one at each call.
  private readonly byFunction = new WeakMap<object, Held>();

  get<A extends readonly unknown[], T>(id: string | object, compute: (...args: A) => T, args: A): T {
    const results = (typeof id === 'string' ? this.byName : this.byFunction) as Map<unknown, Held>;
    const held = results.get(id);
    if (held && sameItems(held.args, args)) return held.value as T;
    const value = compute(...args);
    results.set(id, { args, value });
    return value;
  }

  drop(id: string): void {
    this.byName.delete(id);
  }
}
