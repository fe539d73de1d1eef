import { Children, Component as ReactComponent, type ReactNode } from 'react';
import { capitalize, isPlainObject } from '@/utils';
import type { Component } from './component';
import { type Delay, Delays } from './delays';
import { BASE_FLAGS, type FlagSet, flagName, generateStyleNames } from './flags';
import { type Bag, memoOf, of } from './internals';
import type { CallbackAnswer, CallbackName, Resolved } from './prop-types';
import {
  addEventAction,
  type EventAction,
  getFocussedComponent,
  removeEventActions,
  setFocussedComponent,
} from './registry';

/** What every component can do besides keeping its state and drawing itself. */
export abstract class ComponentTools<P = {}, S = {}> extends ReactComponent<P, S> {
  static componentName = 'Component';

  static getClassNamePrefix(): string {
    return 'rareze';
  }

  /** Draws anew, or as soon as updates are no longer frozen. */
  abstract _redraw(evenFrozen?: boolean): void;

  // ---------------------------------------------------------------- identity, flags, class names

  getComponentID(): string {
    return of(this).id;
  }

  getComponentName(): string {
    return (this.constructor as typeof ComponentTools).componentName;
  }

  getClassName(componentName?: string | null, ...parts: unknown[]): string {
    const Class = this.constructor as typeof ComponentTools;
    const name = componentName ?? Class.componentName;
    const words = parts.flat(2).filter((part) => part && typeof part !== 'object');
    return (
      Class.getClassNamePrefix() + capitalize(name) + words.map((word) => capitalize(String(word))).join('')
    );
  }

  getRootClassName(componentName?: string | null, ...parts: unknown[]): string {
    const root = this.getClassName(componentName);
    return parts.flat(2).some(Boolean) ? `${root} ${this.getClassName(componentName, ...parts)}` : root;
  }

  getFlags(): FlagSet {
    return BASE_FLAGS;
  }

  isComponentFlag(name: string): boolean {
    const { flags } = of(this);
    return Object.entries(this.getFlags()).some(
      ([key, bit]) => flagName(key) === name && (flags & bit) !== 0,
    );
  }

  isFlagDisabled(): boolean {
    return this.isComponentFlag('disabled');
  }

  isFlagFocussed(): boolean {
    return this.isComponentFlag('focussed');
  }

  isFlagError(): boolean {
    return this.isComponentFlag('error');
  }

  getComponentFlags(): Record<string, boolean> {
    return Object.fromEntries(this.getComponentFlagsAsArray().map((name) => [name, true]));
  }

  getComponentFlagsAsArray(): string[] {
    const { flags } = of(this);
    return Object.entries(this.getFlags()).flatMap(([key, bit]) => (flags & bit ? [flagName(key)] : []));
  }

  /** Sets and clears the named flags in one drawing. */
  setComponentFlagsFromObject(values: Readonly<Bag>): void {
    const own = of(this);
    let { flags } = own;
    for (const [key, bit] of Object.entries(this.getFlags())) {
      const name = flagName(key);
      if (name in values) flags = values[name] ? flags | bit : flags & ~bit;
    }
    if (flags === own.flags) return;
    own.flags = flags;
    this._redraw();
  }

  /** Keeps the flags in step with the boolean properties of the same names. */
  updateComponentFlagsFromProps(props: Readonly<Bag> = this.props as Bag): void {
    const names = Object.keys(this.getFlags()).map(flagName);
    this.setComponentFlagsFromObject(
      Object.fromEntries(names.flatMap((name) => (name in props ? [[name, props[name]]] : []))),
    );
  }

  generateStyleNames(...args: Parameters<typeof generateStyleNames>): readonly string[] {
    return generateStyleNames(...args);
  }

  // ---------------------------------------------------------------- references and callbacks

  /** A reference callback that keeps the mounted child, or what the transform makes of it, under the name. */
  captureReference<T = unknown>(
    name: string,
    transform?: (value: T | null) => unknown,
  ): (value: T | null) => void {
    const own = of(this);
    own.captures ??= new Map();
    const { captures } = own;
    let entry = captures.get(name);
    if (!entry) {
      const made = {
        transform: transform as unknown,
        capture: (value: unknown) => {
          const change = made.transform as ((value: unknown) => unknown) | undefined;
          this.setReference(name, change ? change.call(this, value) : value);
        },
      };
      captures.set(name, made);
      entry = made;
    }
    entry.transform = transform;
    return entry.capture;
  }

  getReference<T = unknown>(name: string): T | undefined {
    return (of(this).references?.get(name) ?? undefined) as T | undefined;
  }

  setReference(name: string, value: unknown): void {
    const own = of(this);
    own.references ??= new Map();
    own.references.set(name, value);
  }

  hasProvidedCallback<T>(this: { props: T }, name: CallbackName<T>): boolean {
    return typeof this.props[name] === 'function';
  }

  /**
   * Calls the property of that name, and answers the fallback when there is none. A list of arguments is spread; a
   * record also gets this component and its properties, as `ref` and `refProps`. Once this component has gone, its
   * callbacks are not called.
   */
  callProvidedCallback<T, K extends CallbackName<T>, F = undefined>(
    this: { props: T },
    name: K,
    args?: unknown,
    fallback?: F,
  ): CallbackAnswer<T[K]> | F;
  callProvidedCallback(name: string, args?: unknown, fallback?: unknown): unknown {
    return of(this).stage === 'gone' ? fallback : this.callComputedCallback(name, args, fallback);
  }

  /** As `callProvidedCallback`, for a name that is only known at run time. */
  callComputedCallback(name: string, args?: unknown, fallback?: unknown): unknown {
    const callback = (this.props as Bag)[name];
    if (typeof callback !== 'function') return fallback;
    if (Array.isArray(args)) return callback.call(this, ...args);
    return callback.call(this, isPlainObject(args) ? { ...args, ref: this, refProps: this.props } : args);
  }

  // ---------------------------------------------------------------- computing and waiting

  /** The last result of the function, until an argument changes. Give it a method or a function kept elsewhere. */
  memoize<A extends readonly unknown[], T>(compute: (...args: A) => T, ...args: A): T {
    return memoOf(this).get(compute, compute, args);
  }

  /** As `memoize`, for a function written in place: the id tells which it is. */
  memoizeWithCacheID<A extends readonly unknown[], T>(id: string, compute: (...args: A) => T, ...args: A): T {
    return memoOf(this).get(id, compute, args);
  }

  /** Computes anew when one of the named state values or of the arguments changes. */
  memoizeState<T>(
    compute: (state: this['state'], ...args: unknown[]) => T,
    keys: readonly (keyof this['state'] & string)[],
    args: unknown[] = [],
  ): T {
    const state = this.state as Bag;
    const inputs = [...keys.map((key) => state[key]), ...args];
    return memoOf(this).get<unknown[], T>(compute, () => compute(state as this['state'], ...args), inputs);
  }

  invalidateMemoizeCache(id: string): void {
    of(this).memo?.drop(id);
  }

  delay<T>(fn?: (() => T | PromiseLike<T>) | null, milliseconds = 0, id?: string): Delay<T> {
    const own = of(this);
    own.delays ??= new Delays();
    return own.delays.start(fn && (() => fn.call(this)), milliseconds, id);
  }

  clearDelay(id: string): void {
    of(this).delays?.clear(id);
  }

  // ---------------------------------------------------------------- properties and children

  /** A property of `resolvableProps` with the type that it has once it is resolved. */
  getResolvedProp<T, K extends keyof T>(this: { props: T }, name: K): Resolved<T[K]> {
    return this.props[name] as Resolved<T[K]>;
  }

  /** The properties without those whose names match, and with the extra ones. */
  filterProps<T extends object>(
    pattern: RegExp | readonly string[] | ((name: string, value: unknown) => boolean),
    props: T = this.props as T,
    extra?: object,
  ): Partial<T> & Bag {
    const drops =
      pattern instanceof RegExp
        ? (name: string) => pattern.test(name)
        : typeof pattern === 'function'
          ? pattern
          : (name: string) => pattern.includes(name);
    const kept = Object.entries(props).filter(([name, value]) => !drops(name, value));
    return { ...Object.fromEntries(kept), ...extra } as Partial<T> & Bag;
  }

  /** The component's own properties for handing on to a child, under the given ones. */
  passProps(...sources: (object | null | undefined)[]): Bag {
    return Object.assign(this.filterProps(/^(children|key|ref|id)$/), ...sources);
  }

  /** The children, by default this component's own; as a list, without the empty ones. */
  getChildren(children?: ReactNode): ReactNode;
  getChildren(children: ReactNode, asList: true): ReactNode[];
  getChildren(children: ReactNode = (this.props as Bag).children as ReactNode, asList = false): ReactNode {
    if (!asList) return children;
    const list: ReactNode[] = [];
    Children.forEach(children, (child) => {
      if (child != null && typeof child !== 'boolean') list.push(child);
    });
    return list;
  }

  /** A term reference ({ term, … }) as its text; anything else as it is. */
  formatTermProp(value: unknown): unknown {
    return value;
  }

  getAnimationDuration(milliseconds: number): number {
    return milliseconds;
  }

  // ---------------------------------------------------------------- focus and document events

  getCurrentlyFocussedComponent(): Component | null {
    return getFocussedComponent() as Component | null;
  }

  setCurrentlyFocussedComponent(component: Component | null, _fromRequest?: boolean): void {
    setFocussedComponent(component);
  }

  /** Has the application's frame call the function for document events of that type. */
  registerDefaultEventAction(type: string, callback: EventAction['callback']): void {
    addEventAction(this, type, callback);
  }

  unregisterDefaultEventActions(): void {
    removeEventActions(this);
  }

  /** The first element that this component has drawn in the page. */
  getHostNode(): Element | null {
    type Fiber = { stateNode?: unknown; child?: Fiber | null; sibling?: Fiber | null };
    const find = (fiber: Fiber | null | undefined): Element | null => {
      for (let next = fiber; next; next = next.sibling) {
        if (typeof Element !== 'undefined' && next.stateNode instanceof Element) return next.stateNode;
        const inner = find(next.child);
        if (inner) return inner;
      }
      return null;
    };
    return find((Reflect.get(this, '_reactInternals') as Fiber | undefined)?.child);
  }
}
