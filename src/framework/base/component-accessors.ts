import moment from 'moment';
import * as language from '@/language';
import { isDesktop, isMobileBrowser } from '@/platform';
import type { Selectors, StoreState } from '@/store';
import { defineROProperty } from '@/utils';
import { Component, type ResolveContext as CoreResolveContext, findComponent } from '../core';
import {
  flattenStyle,
  inheritStyleSheet,
  type Style,
  type StyleHelper,
  type StyleInput,
  type StyleSheet,
  type StyleSheetBuilder,
  type Theme,
  type ThemeProps,
} from '../theme';
import type {
  ApplicationServices,
  ConfigManager,
  NavigationServices,
  NavigatorServices,
  Store,
  StoreContext,
} from './services';

type Bag = Record<string, unknown>;

/** What `resolveState` is given: the store's state with its selectors, and the properties. */
export interface ResolveContext<P = object> extends CoreResolveContext<P> {
  // With `id` the properties of any two components have a member in common, which `super.resolveState` needs.
  props: Readonly<P> & { readonly id?: string };
  _props: (Readonly<P> & { readonly id?: string }) | undefined;
  state: StoreState;
  selectors: Selectors;
  /** The value at a path of the store's state. */
  resolve: Store['resolve'];
  store: Store | undefined;
}

/**
 * What `resolveState` and `provideContext` say that they answer. Left to inference, their answers' types clash as
 * soon as a component has two mixins or parents that override them.
 */
export type Values = Record<string, unknown>;

interface RefreshOptions {
  storeUpdate?: boolean;
  /** Whether everything is to be drawn anew. */
  isFull?: boolean;
  newStoreState?: StoreState;
  oldStoreState?: StoreState;
  store?: Store;
}

let passing: Required<RefreshOptions> | undefined;

/** One record for all components that are told of the same change. */
function optionsOf(newStoreState: StoreState, oldStoreState: StoreState, store: Store): RefreshOptions {
  if (
    passing?.newStoreState !== newStoreState ||
    passing.oldStoreState !== oldStoreState ||
    passing.store !== store
  ) {
    const isFull = newStoreState.ui.forceFullUpdateCounter !== oldStoreState.ui.forceFullUpdateCounter;
    passing = { storeUpdate: true, isFull, newStoreState, oldStoreState, store };
  }
  return passing;
}

/** Component ids by the `id` property of their component. */
const idRegistry = new Map<string, string>();
const instantiationHooks = new Map<string, ((component: Component) => unknown)[]>();

const sheets = new WeakMap<object, StyleSheet | undefined>();

/** The style sheet of a class: its own over those of its parents. */
function styleSheetOf(Class: { styleSheet?: StyleSheet }): StyleSheet | undefined {
  if (!sheets.has(Class)) {
    const Parent = Object.getPrototypeOf(Class) as typeof Class | null;
    const inherited = Parent && Parent !== Function.prototype ? styleSheetOf(Parent) : undefined;
    sheets.set(
      Class,
      Object.hasOwn(Class, 'styleSheet') ? inheritStyleSheet(inherited, Class.styleSheet) : inherited,
    );
  }
  return sheets.get(Class);
}

/** Binds components to the store, the application, the theme and the language. */
export class ComponentAccessors<P = {}, S = {}> extends Component<P, S> {
  static styleSheet?: StyleSheet;

  static override getClassNamePrefix(): string {
    return 'rarezeApp';
  }

  declare readonly iPadSupport: boolean;
  declare readonly isMobilePlatform: boolean;
  declare readonly isMobileView: boolean;
  declare readonly isMobileBrowser: boolean;

  /** The last `ui.forceFullUpdateCounter` that this component has acted on. */
  declare _forceUpdateCounter?: number;
  declare _disconnectFromStore?: (() => void) | null;
  declare _cachedStyleHelper?: StyleHelper | null;
  /** Lets a component change the styles that its sheet names. */
  declare styleHelper?: StyleHelper;
  /** Runs on each notification of the store, with the states before and after it. */
  declare storeWillUpdateState?: (
    context: ResolveContext<P> & { componentState: Bag; [old: string]: unknown },
  ) => unknown;

  // ---------------------------------------------------------------- the application and its services

  getApp(): ApplicationServices | undefined;
  getApp<T>(fn: (this: ApplicationServices, context: { app: ApplicationServices }) => T): T | undefined;
  getApp(fn?: (this: ApplicationServices, context: { app: ApplicationServices }) => unknown): unknown {
    const props = this.props as { zoApplication?: ApplicationServices };
    const app = props.zoApplication ?? (this.context.application as ApplicationServices | undefined);
    return fn ? app && fn.call(app, { app }) : app;
  }

  getStore(): Store | undefined;
  getStore<T>(fn: (this: Store, context: StoreContext) => T): T | undefined;
  getStore(fn?: (this: Store, context: StoreContext) => unknown): unknown {
    const props = this.props as { zoStore?: Store };
    const store = props.zoStore ?? (this.context.store as Store | undefined) ?? this.getApp()?.getStore();
    return fn ? store?.storeOperation(fn) : store;
  }

  getAPI() {
    return this.getApp()?.getAPI();
  }

  getNavigationService(): NavigationServices | undefined {
    return this.getApp()?.getNavigationService();
  }

  getConfigManager(): ConfigManager | undefined {
    return this.getApp()?.getConfigManager();
  }

  getNavigator(): NavigatorServices | undefined {
    return this.context.navigator as NavigatorServices | undefined;
  }

  getParentPage(): Component | undefined {
    return this.context.page as Component | undefined;
  }

  getCurrentScene(): unknown {
    return this.getNavigator()?.currentScene;
  }

  getDeveloperSessionProp(name: string, fallback?: unknown): unknown {
    return this.getApp()?.getDeveloperSessionProp?.(name, fallback) ?? fallback;
  }

  toggleSideBar(...args: Parameters<ApplicationServices['toggleSideBar']>): unknown {
    return this.getApp()?.toggleSideBar(...args);
  }

  // ---------------------------------------------------------------- finding components

  getComponentOrder(): string {
    return this.getComponentID();
  }

  getComponentReference(): this {
    return this;
  }

  getComponentReferenceByID(id: string): Component | undefined {
    return findComponent(idRegistry.get(id));
  }

  /** Calls the function with the component of that id: now, or when it is made. */
  createReferenceInstantiationHook<T>(id: string, fn: (component: Component) => T): T | undefined {
    const component = this.getComponentReferenceByID(id);
    if (component) return fn.call(component, component);
    instantiationHooks.set(id, [...(instantiationHooks.get(id) ?? []), fn]);
    return undefined;
  }

  // ---------------------------------------------------------------- language

  getCurrentLocale(): string {
    return this.getApp()?.getLocale() ?? language.getLocale();
  }

  getDefaultLocale(): string {
    return language.DEFAULT_LOCALE;
  }

  getLanguages(): typeof language {
    return language;
  }

  getLocaleDateFormat(): string {
    return moment.localeData().longDateFormat('L');
  }

  getLocaleTimeFormat(): string {
    return moment.localeData().longDateFormat('LT');
  }

  langTerm<T extends language.TermParams>(
    key: language.TermKey | readonly language.TermKey[] | null | undefined,
    params?: T | string | null,
  ) {
    return language.langTerm(key, params);
  }

  /** As `langTerm`, for a key that is put together at run time or comes from the service. */
  computedTerm<T extends language.TermParams>(
    key: string | readonly string[] | null | undefined,
    params?: T | string | null,
  ) {
    return language.computedTerm(key, params);
  }

  tooltipTerm<T extends language.TermParams>(key: language.TermKey, params?: T) {
    return language.computedTerm([`${key}_tooltip`, key], params);
  }

  pluralLangTerm<T extends language.TermParams>(key: language.TermKey, plural: boolean, params?: T) {
    return language.computedTerm(plural ? `${key}_plural` : key, params);
  }

  splitLangTermOnWordCount(text: string, count?: number): string {
    if (!count) return text;
    const words = text.trim().split(/\s+/);
    const lines: string[] = [];
    for (let start = 0; start < words.length; start += count)
      lines.push(words.slice(start, start + count).join(' '));
    return lines.join('\n');
  }

  override formatTermProp(value: unknown): unknown {
    return language.formatVerbiageProp(value);
  }

  // ---------------------------------------------------------------- looks

  getTheme(): Theme | undefined;
  getTheme<T>(fn: (theme: Theme, properties: ThemeProps) => T): T | undefined;
  getTheme(fn?: (theme: Theme, properties: ThemeProps) => unknown): unknown {
    const theme = ((this.props as Bag).zoTheme ?? this.context.theme) as Theme | undefined;
    return fn ? theme && fn.call(theme, theme, theme.getThemeProperties()) : theme;
  }

  /** This class's styles for the present theme. */
  get styleSheet(): StyleSheetBuilder | undefined {
    const theme = this.getTheme();
    return theme && styleSheetOf(this.constructor as typeof ComponentAccessors)?.(theme);
  }

  style(...entries: StyleInput[]): Style | undefined {
    return this.styleSheet?.styleWithHelper(this._composeStyleHelper(), entries) ?? flattenStyle(entries);
  }

  /** As `style`, for reading single values of it. */
  rawStyle(...entries: StyleInput[]): Style {
    return flattenStyle(this.style(...entries));
  }

  styleProp<T>(name: string, fallback: T): T;
  styleProp<T = unknown>(name: string): T;
  styleProp(name: string, fallback?: unknown): unknown {
    const sheet = this.styleSheet;
    if (sheet) return sheet.styleProp(name, fallback);
    return this.getTheme((_, properties) => Reflect.get(properties, name)) ?? fallback;
  }

  /** The component's own helper, then that of the page or side bar around it. */
  _composeStyleHelper(): StyleHelper | null {
    if (this._cachedStyleHelper !== undefined) return this._cachedStyleHelper;
    type Surroundings = {
      childStyleHelper?: (component: Component, info: Parameters<StyleHelper>[0]) => StyleInput;
    };
    const around = (this.context.page ?? this.context.sidebar) as Surroundings | undefined;
    const own = this.styleHelper ?? null;
    const outer = around?.childStyleHelper?.bind(around);
    const helper: StyleHelper | null = outer
      ? (info) => {
          const style = own ? own(info) : info.style;
          return style && outer(this, { ...info, style: flattenStyle(style) });
        }
      : own;
    Object.defineProperty(this, '_cachedStyleHelper', { value: helper, writable: true });
    return helper;
  }

  // ---------------------------------------------------------------- lifecycle

  getInitialState<T, K extends keyof T>(
    this: Component & { state: T },
    defaults: { [Key in K]: NoInfer<T[Key]> | null | undefined },
  ): Pick<T, K> {
    return this.getState<T, K>(defaults);
  }

  /**
   * What `resolveState` answers: the parent's values with the component's own, which the compiler holds to the state.
   * Some count only at times, as in `initial && { date }`.
   */
  own<T, K extends keyof T, L extends keyof T = never>(
    this: { state: T },
    inherited: Bag,
    values: Pick<T, K> | false | undefined,
    more?: Pick<T, L> | false | undefined,
  ): Bag {
    return { ...inherited, ...more, ...values };
  }

  override resolveState(context: ResolveContext<P>): Bag {
    return super.resolveState(context);
  }

  override shouldClearInternalPropsCache({ isFull, newStoreState }: RefreshOptions = {}): boolean {
    if (isFull === false) return false;
    const state = newStoreState ?? this.getStore()?.getState();
    const counter = state?.ui.forceFullUpdateCounter ?? 0;
    if (counter === (this._forceUpdateCounter ?? 0)) return false;
    this._forceUpdateCounter = counter;
    return true;
  }

  override areUpdatesFrozen(): boolean {
    const navigator = this.getNavigator();
    if (navigator && this.context.page && navigator.stateUpdatesAreFrozen(this)) return true;
    return super.areUpdatesFrozen();
  }

  override _construct(): void {
    super._construct();
    const { id } = this.props as { id?: string };
    const hooks = (id && instantiationHooks.get(id)) || [];
    if (id) instantiationHooks.delete(id);
    for (const hook of hooks) hook.call(this, this);
  }

  override _invokeComponentWillMount(): void {
    this._forceUpdateCounter = this.getStore()?.getState().ui.forceFullUpdateCounter ?? 0;
    try {
      super._invokeComponentWillMount();
    } finally {
      // A component that failed on missing data recovers when the data arrives.
      this._connectToStore();
    }
  }

  override _resolveState(
    initial: boolean,
    props: Readonly<P>,
    previous: Readonly<P> | undefined,
    options: RefreshOptions = {},
  ): Bag {
    const { id } = props as { id?: string };
    // An id is claimed once: a page that is sliding out must not take it back from its successor.
    if (id && id !== (previous as { id?: string } | undefined)?.id) idRegistry.set(id, this.getComponentID());
    const store = options.store ?? this.getStore();
    const context = {
      initial,
      props,
      _props: previous,
      store,
      state: options.newStoreState ?? store?.getState(),
      resolve: store?.resolve ?? ((_path: string, fallback?: unknown) => fallback),
      selectors: store?.selectors ?? {},
    } as ResolveContext<P>;
    const componentState = this.resolveState(context);
    if (options.storeUpdate && this.storeWillUpdateState) {
      const before = { ...context, state: options.oldStoreState! };
      const _componentState = this.resolveState(before);
      this.storeWillUpdateState({
        ...context,
        _state: options.oldStoreState,
        componentState,
        _componentState,
      });
    }
    return componentState;
  }

  _connectToStore(): void {
    const disconnect = this.getStore()?.subscribe((newState, oldState, store) => {
      // React may have built this component and then never shown it.
      if (!this.isMounted()) this._disconnect();
      else this._refresh(optionsOf(newState, oldState, store));
    });
    Object.defineProperty(this, '_disconnectFromStore', { value: disconnect ?? null, writable: true });
  }

  _disconnect(): void {
    this._disconnectFromStore?.();
    this._disconnectFromStore = null;
  }

  override componentDidMount(): void {
    if (this._disconnectFromStore === null && this.getStore()) {
      this._connectToStore();
      this._mergeState(this._resolveState(false, this.props, this.props), false);
    }
    super.componentDidMount();
  }

  override componentWillUnmount(): void {
    super.componentWillUnmount();
    this._disconnect();
    // A new page may have taken over the id of the one that leaves.
    const { id } = this.props as { id?: string };
    if (id && idRegistry.get(id) === this.getComponentID()) idRegistry.delete(id);
  }
}

defineROProperty(ComponentAccessors.prototype, 'iPadSupport', undefined, function (this: ComponentAccessors) {
  return this.getApp()?.getState('iPadSupport') === true;
} as () => unknown);
defineROProperty(ComponentAccessors.prototype, 'isMobilePlatform', undefined, function (
  this: ComponentAccessors,
) {
  return !this.iPadSupport && !isDesktop();
} as () => unknown);
defineROProperty(ComponentAccessors.prototype, 'isMobileView', undefined, function (
  this: ComponentAccessors,
) {
  return !this.iPadSupport && (this.isMobilePlatform || this.getTheme()?.getPlatform() !== 'desktop');
} as () => unknown);
defineROProperty(ComponentAccessors.prototype, 'isMobileBrowser', undefined, function (
  this: ComponentAccessors,
) {
  return !this.iPadSupport && isMobileBrowser();
} as () => unknown);
