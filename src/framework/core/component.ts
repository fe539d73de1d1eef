import { createElement, type ReactNode } from 'react';
import { get, instanceOf, isPlainObject, messageOf } from '@/utils';
import { bindMethods } from './bind-methods';
import { ComponentTools } from './component-tools';
import { type ContextRecord, ZOContext } from './context';
import { type Bag, hasValues, of, sameRecord } from './internals';
import type { StateChanges } from './prop-types';
import './quiet-react';
import {
  getFocussedComponent,
  registerComponent,
  removeEventActions,
  setFocussedComponent,
  unregisterComponent,
} from './registry';

/** What `resolveState` is given. */
export interface ResolveContext<P = object> {
  /** True for the first resolution, before anything is drawn. */
  initial: boolean;
  props: Readonly<P>;
  /** The properties before this change. */
  _props: Readonly<P> | undefined;
}

// One empty record for all, because every component resolves its state on every change of the store.
const NOTHING: Bag = {};

/** Components whose drawing is held back while updates are frozen, such as during a page's transition. */
export const pendingChanges = new Set<Component>();

/** Draws what was held back, as far as it is no longer frozen. */
export function releasePendingChanges(): void {
  for (const component of [...pendingChanges]) {
    pendingChanges.delete(component);
    component._redraw();
  }
}

const reported = new Set<string>();

/**
 * Stands outside the constructor: a function made in there would share its scope, and with it the instance, with the
 * getters of the bound methods, which the build puts there too. They stay for as long as the application runs.
 */
function renderSafely(this: Component): ReactNode {
  return this._render();
}

/**
 * The class under every component. React draws it, but it keeps its own state and resolved properties:
 * a change is seen at once by `getState`, and its hooks have run before `setState` returns.
 */
export class Component<P = {}, S = {}> extends ComponentTools<P, S> {
  static override contextType = ZOContext;
  /** Properties that may be given as a function of the component, or as a term. */
  static resolvableProps: readonly string[] = [];

  declare context: ContextRecord;
  /** The component itself, as its mixins see it: with what they have asked of it (`Parent<Props, State, Host>`). */
  declare readonly host: unknown;

  constructor(props: P) {
    super(props);
    // Methods are bound with a class's first instance: most classes are never used in a run.
    bindMethods(Object.getPrototypeOf(this), Component.prototype);
    // React calls the outermost `render`; this own member stands before it, and `super.render` stays free.
    Object.defineProperty(this, 'render', { value: renderSafely, writable: true });
  }

  // ---------------------------------------------------------------- hooks for subclasses

  construct(): void {}

  /** The properties as the component reads them. */
  resolveProps(_props?: Readonly<P>, _previous?: Readonly<P>): this['props'] {
    const { raw } = of(this);
    const resolvable = (this.constructor as typeof Component).resolvableProps;
    const result: Bag = {};
    for (const name of Object.keys(raw)) {
      let value = raw[name];
      if (resolvable.includes(name)) {
        if (typeof value === 'function') value = value.call(this, { ref: this, refProps: raw });
        value = this.formatTermProp(value);
      }
      result[name] = this.formatPropValue(name, value);
    }
    return result as this['props'];
  }

  formatPropValue(_name: string, value: unknown): unknown {
    return value;
  }

  resolveState(_context: ResolveContext<P>): Bag {
    return NOTHING;
  }

  componentMounting(): void {}
  componentMounted(): void {}
  componentUnmounting(): void {}

  onPropsUpdated(_props: Readonly<P>, _previous: Readonly<P> | undefined, _initial: boolean): void {}

  /** What everything below this component finds in its context. */
  provideContext(): Bag | undefined {
    return undefined;
  }

  override render(children?: ReactNode): ReactNode {
    return children;
  }

  // ---------------------------------------------------------------- state

  getState(): this['state'];
  getState<T, K extends keyof T>(this: { state: T }, key: K): T[K] | undefined;
  getState<T, K extends keyof T>(this: { state: T }, key: K, fallback: NonNullable<T[K]>): NonNullable<T[K]>;
  getState<T, K extends keyof T, F>(this: { state: T }, key: K, fallback: F): NonNullable<T[K]> | F;
  /** The values of the record's keys, each with its default. */
  getState<T, K extends keyof T>(
    this: { state: T },
    defaults: { [Key in K]: NoInfer<T[Key]> | null | undefined },
  ): Pick<T, K>;
  getState(key?: unknown, fallback?: unknown): unknown {
    const { state } = of(this);
    if (key === undefined) return state;
    if (!isPlainObject(key)) return get(state, String(key), fallback);
    return Object.fromEntries(Object.entries(key).map(([name, value]) => [name, state[name] ?? value]));
  }

  /** The state's value at a key or path that is put together at run time, and that the compiler can't check. */
  getComputedState(path: string, fallback?: unknown): unknown {
    return get(of(this).state, path, fallback);
  }

  /** Takes over the values, runs their hooks, and draws. */
  override setState(changes: never): void;
  override setState<T>(this: { state: T }, changes: StateChanges<NoInfer<T>>): void;
  override setState(changes: Bag): void {
    this._mergeState(changes, false);
    this._redraw();
  }

  /** As `setState`, without drawing. */
  setStatePassive<T>(this: { state: T }, changes: StateChanges<NoInfer<T>>): void;
  setStatePassive(changes: Bag): void {
    this._mergeState(changes, false);
  }

  /** As `setState`, for a key that is put together at run time. */
  setComputedState(key: string, value: unknown): void {
    this._mergeState({ [key]: value }, false);
    this._redraw();
  }

  override forceUpdate(): void {
    this._redraw(true);
  }

  canUpdateState(): boolean {
    const { stage } = of(this);
    return stage === 'mounted' || stage === 'started';
  }

  /** True while nothing may be drawn anew. */
  areUpdatesFrozen(): boolean {
    return false;
  }

  /** True once after something outside the properties changed what they resolve to. */
  shouldClearInternalPropsCache(_options?: object): boolean {
    return false;
  }

  isMounted(): boolean {
    return of(this).stage === 'mounted';
  }

  hasRendered(): boolean {
    return of(this).rendered;
  }

  // ---------------------------------------------------------------- the steps below the hooks

  _construct(): void {
    this.construct();
  }

  /** First properties and state, the hooks' first calls, and what comes before the first drawing. */
  _invokeComponentWillMount(): void {
    const own = of(this);
    own.stage = 'started';
    this._construct();
    own.resolved = this.resolveProps(own.raw as Readonly<P>, undefined) as Bag;
    this.updateComponentFlagsFromProps(own.resolved);
    const state = this._resolveState(true, own.resolved as Readonly<P>, undefined);
    this._mergeState(state, true);
    this._announceProps(own.resolved, undefined);
    this.componentMounting();
  }

  _resolveState(
    initial: boolean,
    props: Readonly<P>,
    previous: Readonly<P> | undefined,
    _options?: object,
  ): Bag {
    return this.resolveState({ initial, props, _props: previous });
  }

  /** Resolves the state again, and draws when that changed it. Each component does so at each change of the store. */
  _refresh(options?: object): void {
    const own = of(this);
    if (own.stage !== 'started' && own.stage !== 'mounted') return;
    const isForced = this.shouldClearInternalPropsCache(options);
    if (isForced) this._takeProps(own.raw, true);
    const props = (own.resolved ?? own.raw) as Readonly<P>;
    const changes = this._resolveState(false, props, props, options);
    if (isForced || !hasValues(own.state, changes)) {
      if (this._mergeState(changes, false) || isForced) this._redraw();
    }
  }

  /** Takes over new raw properties; answers whether anything has to be drawn. */
  _takeProps(raw: Bag, forced = false): boolean {
    const own = of(this);
    if (!forced && sameRecord(raw, own.raw)) return false;
    // What was computed may hold texts of the old language or colours of the old theme.
    if (forced) own.memo = undefined;
    own.raw = raw;
    const previous = own.resolved;
    const resolved = this.resolveProps(raw as Readonly<P>, previous as Readonly<P> | undefined) as Bag;
    if (!forced && sameRecord(resolved, previous)) return false;
    own.resolved = resolved;
    // A control is no longer disabled when its owner has stopped saying so.
    this.updateComponentFlagsFromProps(previous?.disabled ? { disabled: false, ...resolved } : resolved);
    this._mergeState(this._resolveState(false, resolved as Readonly<P>, previous as Readonly<P>), false);
    this._announceProps(resolved, previous);
    return true;
  }

  _announceProps(props: Bag, previous: Bag | undefined): void {
    this.onPropsUpdated(props as Readonly<P>, previous as Readonly<P> | undefined, !previous);
    for (const name of new Set([...Object.keys(props), ...Object.keys(previous ?? {})])) {
      if (previous && Object.is(props[name], previous[name])) continue;
      this._callHook(`onPropUpdated_${name}`, props[name], previous?.[name], !previous);
    }
  }

  _mergeState(changes: Readonly<Bag>, initial: boolean): boolean {
    const { state } = of(this);
    let previous: Bag | undefined;
    for (const key in changes) {
      if (Object.is(changes[key], state[key]) && (!initial || key in state)) continue;
      previous ??= {};
      previous[key] = state[key];
      state[key] = changes[key];
    }
    if (!previous) return false;
    for (const key in previous) this._callHook(`onStateUpdated_${key}`, state[key], previous[key], initial);
    return true;
  }

  _callHook(name: string, ...args: unknown[]): void {
    const hook = Reflect.get(this, name);
    if (typeof hook === 'function') hook.call(this, ...args);
  }

  /** Draws anew, or as soon as updates are no longer frozen. */
  _redraw(evenFrozen = false): void {
    const own = of(this);
    if (own.stage !== 'mounted') {
      // A child that was mounted first may change this component before it is mounted itself.
      own.stale = own.rendered && own.stage === 'started';
      return;
    }
    if (!evenFrozen && this.areUpdatesFrozen()) {
      pendingChanges.add(this);
      return;
    }
    super.forceUpdate();
  }

  _render(): ReactNode {
    const own = of(this);
    own.rendered = true;
    own.stale = false;
    pendingChanges.delete(this);
    try {
      // The subclass's own `render`, which the member of the same name on the instance hides from React.
      const render = Object.getPrototypeOf(this).render as Component['render'];
      const drawn = render.call(this, this.getChildren());
      const provided = this.provideContext();
      return provided
        ? createElement(ZOContext.Provider, { value: this._mergeContext(provided) }, drawn)
        : drawn;
    } catch (error) {
      this._reportFault(error);
      return null;
    }
  }

  /** One record for all below, kept while nothing in it changed: a new one draws every component anew. */
  _mergeContext(own: Bag): ContextRecord {
    const held = of(this).provided;
    if (held && held.from === this.context && sameRecord(held.own, own)) return held.merged;
    const merged = { ...this.context, ...own };
    of(this).provided = { from: this.context, own, merged };
    return merged;
  }

  /** A component that fails goes blank alone; each kind of fault is reported once. */
  _reportFault(error: unknown): void {
    const kind = `${this.getComponentName()}: ${messageOf(error)}`;
    if (reported.has(kind)) return;
    reported.add(kind);
    // What stands in the console as an error is reported from there.
    if (!this.componentDidCatch) console.error(`${kind}\n`, error);
    else console.log(`${kind}\n`, error);
    this.componentDidCatch?.(instanceOf(error, Error) ? (error as Error) : new Error(String(error)), {
      componentStack: this.getComponentName(),
    });
  }

  // ---------------------------------------------------------------- what React calls

  override UNSAFE_componentWillMount(): void {
    if (of(this).stage !== 'new') return;
    try {
      this._invokeComponentWillMount();
    } catch (error) {
      this._reportFault(error);
    }
  }

  override componentDidMount(): void {
    of(this).stage = 'mounted';
    registerComponent(this);
    if (of(this).stale) this._redraw();
    this.componentMounted();
  }

  override UNSAFE_componentWillReceiveProps(props: Readonly<P>, context: unknown): void {
    const own = of(this);
    const moved = context !== this.context;
    this.context = context as ContextRecord;
    const changed = this._takeProps(props as Bag, this.shouldClearInternalPropsCache());
    if (moved && !changed) this._mergeState(this._resolveState(false, this.props, this.props), false);
    if (moved || changed) own.stale = true;
  }

  override shouldComponentUpdate(): boolean {
    if (!of(this).stale) return false;
    if (!this.areUpdatesFrozen()) return true;
    pendingChanges.add(this);
    return false;
  }

  override componentWillUnmount(): void {
    const own = of(this);
    try {
      this.componentUnmounting();
    } catch (error) {
      this._reportFault(error);
    }
    own.stage = 'gone';
    own.delays?.clearAll();
    own.references?.clear();
    pendingChanges.delete(this);
    removeEventActions(this);
    unregisterComponent(this);
    if (getFocussedComponent() === this) setFocussedComponent(null);
  }
}

// React writes the raw properties and a state that it never changes; readers get the component's own.
Object.defineProperties(Component.prototype, {
  host: {
    get(this: object) {
      return this;
    },
  },
  props: {
    configurable: true,
    get(this: object) {
      const own = of(this);
      return own.resolved ?? own.raw;
    },
    set(this: object, raw: Bag) {
      const own = of(this);
      if (!own.resolved) own.raw = raw ?? {};
    },
  },
  state: {
    configurable: true,
    get(this: object) {
      return of(this).state;
    },
    set() {},
  },
});
