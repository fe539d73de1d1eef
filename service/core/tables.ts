export type Fields = Record<string, unknown>;

export interface Stored extends Fields {
  id: number;
}

/** A record before it has its id. */
export type New<T> = { [K in keyof T as K extends 'id' ? never : K]: T[K] } & { id?: number };

/** Records of one kind in memory, by id. */
export class Table<T extends Stored> {
  #records = new Map<number, T>();
  #lastID: number;

  constructor(firstID = 1) {
    this.#lastID = firstID - 1;
  }

  add(record: New<T>): T {
    const id = record.id ?? this.#lastID + 1;
    this.#lastID = Math.max(this.#lastID, id);
    const stored = { ...record, id } as T;
    this.#records.set(id, stored);
    return stored;
  }

  /** Takes the id as a path or a body brings it. */
  get(id: unknown): T | undefined {
    return this.#records.get(typeof id === 'string' ? Number(id) : (id as number));
  }

  /** The records of these ids, in their order; unknown ids are passed over. */
  pick(ids: readonly unknown[]): T[] {
    return ids.flatMap((id) => this.get(id) ?? []);
  }

  remove(id: unknown): boolean {
    return this.#records.delete(id as number);
  }

  all(): T[] {
    return [...this.#records.values()];
  }

  where(test: (record: T) => boolean): T[] {
    return this.all().filter(test);
  }

  find(test: (record: T) => boolean): T | undefined {
    return this.all().find(test);
  }
}
