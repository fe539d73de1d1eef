/** The names under which `instanceOf` knows the plain kinds of value. */
export type TypeName = 'string' | 'number' | 'boolean' | 'function' | 'array' | 'object' | 'promise' | 'date';

/**
 * Parameters of type `never[]` let constructors with any signature fit, and `abstract` admits
 * abstract classes, which `instanceof` handles too.
 */
type Class = abstract new (...args: never[]) => unknown;

export function isPlainObject(value: unknown): value is Record<string, unknown> {
  if (value === null || typeof value !== 'object') return false;
  const prototype = Object.getPrototypeOf(value);
  // The last test accepts plain objects of another realm, such as a frame: their
  // `Object.prototype` isn't this one, but it has no parent either. Arrays, dates and class
  // instances fail, since their prototype has a parent.
  return prototype === null || prototype === Object.prototype || Object.getPrototypeOf(prototype) === null;
}

export function isPromise(value: unknown): value is Promise<unknown> {
  return value != null && typeof (value as { then?: unknown }).then === 'function';
}

const KINDS: Record<TypeName, (value: unknown) => boolean> = {
  string: (value) => typeof value === 'string',
  // NaN is no number here, in line with `toNumber`, which gives the fallback for it.
  number: (value) => typeof value === 'number' && !Number.isNaN(value),
  boolean: (value) => typeof value === 'boolean',
  function: (value) => typeof value === 'function',
  array: Array.isArray,
  object: isPlainObject,
  promise: isPromise,
  date: (value) => value instanceof Date,
};

/**
 * One match is enough, and without types the answer is false.
 */
export function instanceOf(value: unknown, ...types: (TypeName | Class)[]): boolean {
  return types.some((type) => (typeof type === 'string' ? KINDS[type](value) : value instanceof type));
}

function isEmpty(value: unknown): boolean {
  if (value == null || value === '' || Number.isNaN(value)) return true;
  if (Array.isArray(value)) return value.length === 0;
  // Only plain objects are judged by their keys, so a Map or a Date counts as a value even when a
  // Map has no entries.
  return isPlainObject(value) && Object.keys(value).length === 0;
}

/** "Null or empty": true when any of the values is. 0, false and blanks are values. */
export function noe(...values: unknown[]): boolean {
  return values.length === 0 || values.some(isEmpty);
}

export function firstOf<T>(list: readonly T[] | T | null | undefined, fallback?: T): T | undefined {
  // An empty list, or one that begins with null, gives the fallback. A value that isn't an array
  // stands for itself.
  return (Array.isArray(list) ? list[0] : list) ?? fallback;
}

export function lastOf<T>(list: readonly T[] | T | null | undefined, fallback?: T): T | undefined {
  return (Array.isArray(list) ? list[list.length - 1] : list) ?? fallback;
}

export function sizeOf(value: unknown): number {
  if (value == null) return 0;
  if (typeof value === 'string' || Array.isArray(value)) return value.length;
  if (value instanceof Map || value instanceof Set) return value.size;
  return typeof value === 'object' ? Object.keys(value).length : 0;
}

export function toNumber(value: unknown): number | undefined;
export function toNumber<F>(value: unknown, fallback: F): number | F;
export function toNumber(value: unknown, fallback?: unknown): unknown {
  if (typeof value === 'number') return Number.isNaN(value) ? fallback : value;
  // Blank text must be caught here, because `Number('')` is 0 and not NaN.
  if (typeof value !== 'string' || value.trim() === '') return fallback;
  // Commas are dropped wherever they stand: "1,234.5" becomes 1234.5.
  const number = Number(value.replace(/,/g, ''));
  return Number.isNaN(number) ? fallback : number;
}

/** The first value that is not missing. */
export function selectFirst<T>(...values: (T | null | undefined)[]): T | undefined {
  return values.find((value) => value != null) ?? undefined;
}

export function guessBooleanFromString(value: unknown): boolean {
  // The number 1 and " Yes " are true; null becomes empty text and is false.
  return /^(true|t|yes|y|on|1|ok)$/i.test(String(value ?? '').trim());
}

export const now = () => Date.now();

/** Throws when one of the named arguments is missing. */
export function checkRequiredArguments(
  operation: string,
  names: readonly string[],
  args: Record<string, unknown> | null | undefined,
): void {
  // Only the first missing name is reported. 0 and false pass, but an empty list or object counts
  // as missing, and without `args` every name does.
  const missing = names.find((name) => noe(args?.[name]));
  if (missing) throw new TypeError(`${operation}: "${missing}" is required`);
}
