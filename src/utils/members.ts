function define(
  object: object,
  name: string,
  value: unknown,
  getter: (() => unknown) | undefined,
  writable: boolean,
) {
  Object.defineProperty(
    object,
    name,
    getter
      ? { get: getter, enumerable: false, configurable: true }
      : { value, writable, enumerable: false, configurable: true },
  );
}

/** A hidden member that can't be written; a getter computes it. */
export function defineROProperty(
  object: object,
  name: string,
  value?: unknown,
  getter?: () => unknown,
): void {
  define(object, name, value, getter, false);
}

/** A hidden member that can be written. */
export function defineRWProperty(
  object: object,
  name: string,
  value?: unknown,
  getter?: () => unknown,
): void {
  define(object, name, value, getter, true);
}

const metas = new WeakMap<object, Record<string, unknown>>();

/** Attaches a value that is no member of the record: neither listed, copied nor written as JSON. */
export function setMeta<T extends object>(object: T, key: string, value: unknown): T {
  const meta = metas.get(object) ?? Object.create(null);
  meta[key] = value;
  metas.set(object, meta);
  return object;
}

export function getMeta<T = unknown>(object: unknown, key: string): T | undefined {
  if (object === null || typeof object !== 'object') return undefined;
  return metas.get(object)?.[key] as T | undefined;
}
