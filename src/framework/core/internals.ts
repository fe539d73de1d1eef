/*
 * Keeps the framework's own data about a component in one record under a private symbol, apart
 * from its members. `of` makes the record at the first access, which is also when the component
 * gets its id, and later calls answer the same one. The comparisons at the end tell whether
 * records hold the same values.
 */
import type { ContextRecord } from './context';
import type { Delays } from './delays';
import { Memo } from './memo';
import { nextComponentID } from './registry';

export type Bag = Record<string, unknown>;

export interface Internals {
  id: string;
  raw: Bag;
  resolved: Bag | undefined;
  /** One record for the component's life: React compares it by identity. */
  readonly state: Bag;
  stage: 'new' | 'started' | 'mounted' | 'gone';
  rendered: boolean;
  stale: boolean;
  flags: number;
  provided: { from: ContextRecord; own: Bag; merged: ContextRecord } | undefined;
  // Made when first needed: a waiting room holds thousands of components.
  references?: Map<string, unknown>;
  captures?: Map<string, { capture(value: unknown): void; transform: unknown }>;
  delays?: Delays;
  memo?: Memo;
}

const OWN = Symbol('own');

/** What a component keeps beside its members. */
export function of(component: object): Internals {
  return (component as { [OWN]?: Internals })[OWN] ?? start(component);
}

function start(component: object): Internals {
  const value: Internals = {
    id: nextComponentID(),
    raw: {},
    resolved: undefined,
    state: {},
    stage: 'new',
    rendered: false,
    stale: false,
    flags: 0,
    provided: undefined,
  };
  // Defined this way the property is neither enumerable nor writable, so the record cannot be
  // swapped for another.
  Object.defineProperty(component, OWN, { value });
  return value;
}

export function memoOf(component: object): Memo {
  const own = of(component);
  own.memo ??= new Memo();
  return own.memo;
}

/**
 * Compares one level deep with `Object.is`. `hasOwn` tells `{ a: undefined }` from `{ b: undefined
 * }`, which have equally many keys.
 */
export function sameRecord(a: object | undefined, b: object | undefined): boolean {
  if (a === b) return true;
  if (!a || !b) return false;
  const keys = Object.keys(a);
  return (
    keys.length === Object.keys(b).length &&
    keys.every((key) => Object.hasOwn(b, key) && Object.is((a as Bag)[key], (b as Bag)[key]))
  );
}

/**
 * Only the keys in `values` count; an empty record gives true.
 */
export function hasValues(state: Bag, values: Readonly<Bag>): boolean {
  for (const key in values) if (state[key] !== values[key]) return false;
  return true;
}
