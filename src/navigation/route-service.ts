import type { NavigationServices } from '@/framework';
import { langTerm } from '@/language';
import type { Store, StoreContext } from '@/store';
import { isPlainObject } from '@/utils';
import type { NavigationApplication } from './application';
import { RouteEvents } from './route-events';
import type { FlowName, PageName } from './route-names';
import {
  copyRoute,
  getRoutes,
  mergeRouteData,
  modifyRoutes,
  pagesOf,
  routeOf,
  splitRoute,
  validateRoutes,
} from './route-table';
import {
  type ChangeType,
  computedRoute,
  type HookOptions,
  NEXT_ROUTE,
  type RouteHook,
  type RouteHookArguments,
  type RouteInfo,
  type RouteRequest,
  type RouteTable,
  type RouteTarget,
} from './route-types';

/** Overrides what the pages say about being skipped: for all, for those that match, or by "flow/page" or page. */
export type AlwaysMount = boolean | RegExp | Readonly<Record<string, boolean | undefined>>;

type Request = RouteRequest | null | undefined;

/** Finds routes, asks their hooks, and follows flows. */
export abstract class RouteService extends RouteEvents {
  static getRoutes = getRoutes;
  static modifyRoutes = modifyRoutes;
  static mergeRouteData = mergeRouteData;

  application: NavigationApplication | undefined;
  store: Store;
  /** Where "back" leads; the last one is the page that is shown. */
  stack: RouteInfo[] = [];
  currentRoute: RouteInfo | null = null;
  routesShouldAlwaysMount: AlwaysMount = false;

  constructor(application: NavigationApplication | undefined, store: Store) {
    super();
    this.application = application;
    this.store = store;
  }

  getApp(): NavigationApplication | undefined;
  getApp<T>(fn: (this: NavigationApplication, context: { app: NavigationApplication }) => T): T | undefined;
  getApp(fn?: (this: NavigationApplication, context: { app: NavigationApplication }) => unknown): unknown {
    const app = this.application;
    return fn ? app && fn.call(app, { app }) : app;
  }

  setApp(application: NavigationApplication): this {
    this.application = application;
    return this;
  }

  getStore(): Store;
  getStore<T>(fn: (this: Store, context: StoreContext) => T): T;
  getStore(fn?: (this: Store, context: StoreContext) => unknown): unknown {
    return fn ? this.store.storeOperation(fn) : this.store;
  }

  setStore(store: Store): this {
    this.store = store;
    return this;
  }

  langTerm = langTerm;

  // ---------------------------------------------------------------- finding routes

  getRoutes(): RouteTable {
    return getRoutes();
  }

  mergeRouteData = mergeRouteData;
  validateRoutes = validateRoutes;

  isFlowName(name: string): name is FlowName {
    return Object.hasOwn(getRoutes(), name);
  }

  isPageName(name: string): name is PageName {
    return /^[A-Z]/.test(name) && Object.values(getRoutes()).some((pages) => Object.hasOwn(pages, name));
  }

  getFirstRouteOfFlow(flow: string | undefined = this.currentRoute?.flow): RouteInfo | undefined {
    return Object.values(pagesOf(flow)).find(({ firstInFlow }) => firstInFlow);
  }

  getFirstPageOfFlow(flow?: string): string | undefined {
    console.warn('Deprecated since 04/26/2020: getFirstPageOfFlow. Please use getFirstRouteOfFlow instead');
    return this.getFirstRouteOfFlow(flow)?.page;
  }

  decomposeRoute(request: Request): RouteTarget | null | undefined {
    const value = request?.valueOf() as Request;
    if (typeof value !== 'string') return value;
    const [flow, page] = splitRoute(value);
    if (!flow) return undefined;
    return computedRoute(page ? { flow, page } : { flow });
  }

  /** The route with the request's own settings, or nothing for an empty request. Throws for an unknown page. */
  getRouteInfo(request: Request, defaultFlow?: string): RouteInfo | undefined {
    const target = this.decomposeRoute(request);
    if (!target) return undefined;
    const flow = target.flow ?? defaultFlow ?? this.currentRoute?.flow;
    const page = target.page ?? this.getFirstRouteOfFlow(flow)?.page;
    const route = routeOf(flow, page);
    return copyRoute(route, target, { flow: route.flow, page: route.page });
  }

  // ---------------------------------------------------------------- hooks

  /** What a hook is told. Options that serve several hooks keep the direction that is written into them here. */
  getHookArguments(options: HookOptions = {}): RouteHookArguments {
    options.direction ??= 'forward';
    const { application: app, store } = this;
    const clearRedirectBack = async () => {
      const pending = store.resolve('ui.redirectBack');
      if (!pending) return;
      await store.multiDispatchSet({ ui: { intentParams: pending.urlParams ?? {}, redirectBack: null } });
    };
    const redirectBack = (store.resolve('ui.redirectBack') ?? null) as RouteTarget | null;
    return {
      app,
      isMobileView: app?.isMobileView ?? false,
      isMobileBrowser: app?.isMobileBrowser ?? false,
      navigation: true,
      navigationAborted: false,
      navigationService: this.asServices(),
      route: this.currentRoute,
      store,
      state: store.getState(),
      selectors: store.selectors,
      resolve: store.resolve,
      redirectBack,
      clearRedirectBack,
      useRedirectBackRoute() {
        if (!redirectBack) return undefined;
        void clearRedirectBack();
        return { ...redirectBack, reset: true };
      },
      ...options,
      direction: options.direction,
      NEXT_ROUTE,
    };
  }

  /** The whole service, of which this class is the lowest part: hooks may ask it anything. */
  protected abstract asServices(): NavigationServices;

  callHook<T>(hook: RouteHook<T>, options?: HookOptions): T {
    return hook.call(this.asServices(), this.getHookArguments(options));
  }

  shouldAlwaysMount(override: AlwaysMount): void {
    this.routesShouldAlwaysMount = override;
  }

  /** False when the page wants to be skipped. */
  async routeShouldMount(request: Request, options?: HookOptions): Promise<boolean> {
    const route = this.getRouteInfo(request);
    if (!route?.shouldMount) return true;
    const override = this.routesShouldAlwaysMount;
    const key = `${route.flow}/${route.page}`;
    if (override instanceof RegExp) {
      if (matches(override, key)) return true;
    } else if (typeof override === 'object') {
      const decided = override[key] ?? override[route.page];
      if (typeof decided === 'boolean') return decided;
    } else if (override) return true;
    return (await this.callHook(route.shouldMount, options)) !== false;
  }

  async callRouteWillUnmount(
    request: Request,
    { direction, nextRoute, skipped }: Pick<HookOptions, 'direction' | 'nextRoute' | 'skipped'>,
  ): Promise<void> {
    const { willUnmount } = this.getRouteInfo(request) ?? {};
    await willUnmount?.(this.getHookArguments({ direction, nextRoute, skipped: Boolean(skipped) }));
  }

  async callBeforeNavigateFrom(request: Request, options?: HookOptions): Promise<void> {
    const { beforeNavigateFrom } = this.getRouteInfo(request) ?? {};
    await beforeNavigateFrom?.(this.getHookArguments({ ...options }));
  }

  // ---------------------------------------------------------------- following a flow

  /** The page after this one, whether or not it wants to be skipped. */
  getNext(request: Request, options?: HookOptions): RouteInfo | undefined {
    const route = this.getRouteInfo(request);
    const next = typeof route?.next === 'function' ? this.callHook(route.next, options) : route?.next;
    if (!next) return undefined;
    return this.getRouteInfo(isPlainObject(next) ? (next as RouteTarget) : {}, route?.flow);
  }

  /** The current page by its names alone, without what was asked of the request that led to it. */
  getCurrentPlace(): RouteTarget | undefined {
    return this.currentRoute ? { flow: this.currentRoute.flow, page: this.currentRoute.page } : undefined;
  }

  /** The next page that doesn't want to be skipped, seen from the given or the current one. */
  async getNextRoute(request?: Request, options: HookOptions = {}): Promise<RouteInfo | undefined> {
    const from = this.getRouteInfo(request ?? this.getCurrentPlace());
    let candidate = mergeRouteData(this.getNext(from, options), from);
    let reset = candidate?.reset;
    const passed: string[] = [];
    while (candidate && !(await this.routeShouldMount(candidate, options))) {
      const skipped: RouteInfo = { ...candidate, reset: undefined, force: undefined };
      options.previousRouteMounted = false;
      candidate = mergeRouteData(this.getNext(skipped, { ...options, navigationAborted: true }), skipped);
      reset ||= candidate?.reset;
      if (options.navigation) {
        const { direction } = options;
        await this.callRouteWillUnmount(skipped, { direction, nextRoute: candidate, skipped: true });
      }
      if (candidate && !walkOn(passed, candidate)) return undefined;
    }
    return candidate && reset ? { ...candidate, reset } : candidate;
  }

  /** -1 when the first comes before the second in their flow, 0 for the same page, else 1. */
  isPageBefore(first: Request, second: Request): -1 | 0 | 1 | undefined {
    const a = this.getRouteInfo(first);
    const b = this.getRouteInfo(second);
    if (!a || !b) return undefined;
    if (a.flow !== b.flow) return 1;
    if (a.page === b.page) return 0;
    const [before, after] = [this.#placeInFlow(a), this.#placeInFlow(b)];
    return before !== undefined && after !== undefined && before < after ? -1 : 1;
  }

  #placeInFlow({ flow, page }: RouteInfo): number | undefined {
    const passed: string[] = [];
    let route = this.getFirstRouteOfFlow(flow);
    while (route?.flow === flow && walkOn(passed, route)) {
      if (route.page === page) return passed.length;
      route = this.getNext(route);
    }
    return undefined;
  }

  getNavigationDirection(request: Request): -1 | 0 | 1 | undefined {
    const direction = this.decomposeRoute(request)?.direction;
    if (direction) return direction === 'back' ? -1 : 1;
    return this.isPageBefore(request, this.currentRoute);
  }

  getNavigationChangeType(request: Request): ChangeType {
    const target = this.decomposeRoute(request);
    if (!target) return 'none';
    if (target.reset) return 'reset';
    const direction = this.getNavigationDirection(target);
    if (direction === 0) return 'none';
    return direction === -1 ? 'back' : 'forward';
  }
}

/** Notes the page. A flow must not come back to one that it has passed; the demo does, and ends there (false). */
export function walkOn(passed: string[], { flow, page }: RouteInfo): boolean {
  const key = `${flow}/${page}`;
  const start = passed.indexOf(key);
  if (start === -1) {
    passed.push(key);
    return true;
  }
  if (flow === 'demo') return false;
  const circle = [...passed.slice(start), key].join(' -> ');
  throw new Error(`Cyclic page flow detected for page: ${circle}`);
}

/** Whether the name is that one, or matches it. Nothing asked for matches all. */
export function matches(wanted: string | RegExp | undefined, name: string): boolean {
  if (!(wanted instanceof RegExp)) return wanted === undefined || wanted === name;
  // A pattern with the flag "g" goes on from its last match.
  wanted.lastIndex = 0;
  return wanted.test(name);
}
