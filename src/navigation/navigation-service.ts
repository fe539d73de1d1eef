import type { ReactElement } from 'react';
import type { NavigationServices } from '@/framework';
import { isVisitOver } from '@/store';
import { areObjectsEqualShallow, createResolvable } from '@/utils';
import { RouteCaptions } from './route-captions';
import type { FlowName, PageName } from './route-names';
import { matches } from './route-service';
import { copyRoute, mergeRouteData } from './route-table';
import {
  type ChangeType,
  type HookOptions,
  NEXT_ROUTE,
  type PageProps,
  type RouteInfo,
  type RouteRequest,
  type RouteTarget,
} from './route-types';
import { getSubject, type Subject } from './subject';

type Request = RouteRequest | null | undefined;

/** What a navigation fails with when its page was left before it had slid in. */
export const CANCELLED = 'cancelled';

const MAX_HISTORY = 50;
/** More pages than any wizard has. */
const MAX_REDIRECTS = 30;

/** One navigation on its way to its page. */
export interface Journey {
  /** Later ones have higher numbers. */
  readonly number: number;
  /** The pages that stay under the new one, where that is settled already. */
  under?: readonly RouteInfo[];
  /** On the way back: whom the page was about. */
  subject?: Subject;
}

interface Scene {
  element: ReactElement<PageProps>;
  route: RouteInfo;
  /** The page has slid in: the navigator tells of that only once. */
  entered: boolean;
  outdated?: boolean;
}

/** All that may be logged of a route: properties and parameters carry names, addresses and tokens. */
export const placeOf = ({ flow, page, area }: RouteInfo) => ({ flow, page, area });

const samePage = (a: RouteInfo) => (b: RouteInfo) => a.flow === b.flow && a.page === b.page;

/** The route as the way back keeps it: without what was meant for that one visit. */
const forTheWayBack = (shown: RouteInfo) => {
  const { toast, afterNavigate, urlParams, direction, reset, unasked, ...route } = shown;
  return route;
};

/** The same page once more adds nothing to the way back, but may have come for another patient. */
function putOn(stack: readonly RouteInfo[], entry: RouteInfo): RouteInfo[] {
  const top = stack.at(-1);
  return [...(top && samePage(entry)(top) ? stack.slice(0, -1) : stack), entry];
}

/** Moves from one page to another. */
export class NavigationService extends RouteCaptions implements NavigationServices {
  history: { flow: string; page: string }[] = [];
  /** Changes whose page has not slid in yet. */
  #awaited: RouteInfo[] = [];
  #scene: Scene | null = null;
  #journeys = 0;
  #lastArrival = 0;

  protected asServices(): NavigationServices {
    return this;
  }

  // ---------------------------------------------------------------- what is shown

  getCurrentRoute(): RouteInfo | null {
    return this.currentRoute;
  }

  getCurrentFlow(): FlowName | undefined {
    return this.currentRoute?.flow;
  }

  getCurrentPage(): PageName | undefined {
    return this.currentRoute?.page;
  }

  getCurrentArea(): string | undefined {
    return this.currentRoute?.area;
  }

  getCurrentRoutes(): RouteInfo[] {
    return this.stack;
  }

  canNavigateBack(): boolean {
    return this.stack.length > 1;
  }

  getLastRoute<T>(fallback?: T | (() => T)): RouteInfo | T | undefined {
    const last = this.stack.at(-1);
    if (last && last.page !== this.getCurrentPage()) return last;
    return typeof fallback === 'function' ? (fallback as () => T).call(this) : fallback;
  }

  setInitialRoute(request: RouteRequest): void {
    const route = this.getRouteInfo(request);
    if (route) this.stack = [route];
  }

  resetState(): void {
    this.currentRoute = null;
    this.forgetWay();
  }

  getNavigationService(): NavigationServices | undefined {
    return this.getApp()?.getNavigationService();
  }

  // ---------------------------------------------------------------- history

  resetHistory(): void {
    this.history = [];
  }

  /** Forgets the pages behind this one, which were opened as another person or for another practice. */
  forgetWay(): void {
    this.stack = [];
    this.resetHistory();
  }

  addToHistory({ flow, page }: RouteInfo): void {
    this.history = [...this.history, { flow, page }].slice(-MAX_HISTORY);
  }

  getHistory(): { flow: string; page: string }[] {
    return this.history;
  }

  /** Whether such a page was shown since the history began. */
  hasRouteBeenVisited(query: { flow?: string | RegExp; page?: string | RegExp } | null | undefined): boolean {
    if (!query?.flow && !query?.page) return false;
    return this.history.some(({ flow, page }) => matches(query.flow, flow) && matches(query.page, page));
  }

  // ---------------------------------------------------------------- the page's element

  getRoutePageProps(request: Request): (PageProps & { routeInfo: RouteInfo }) | null {
    const route = this.getRouteInfo(request);
    if (!route) return null;
    const { id, afterNavigate } = route;
    route.afterNavigate = (shown: RouteInfo, cancelled: boolean) => {
      if (!cancelled && this.#scene?.route.id === id) this.#scene.entered = true;
      // The same page may have been asked for again while it was sliding in.
      const answered = this.#awaited.filter((change) =>
        cancelled ? change.afterNavigate === afterNavigate : change.id === id,
      );
      for (const change of answered) change.afterNavigate?.(shown, cancelled);
    };
    return { ...route.props, pageID: id, id, routeInfo: route };
  }

  /** The page as an element: the same one as long as the page stays the same. */
  getNavigationScene(request: Request): ReactElement<PageProps> | null {
    const props = this.getRoutePageProps(request);
    if (!props) return null;
    const { routeInfo: route } = props;
    const scene = this.#scene;
    const isSamePage = scene?.route.id === route.id;
    // Another patient on the same page is another page.
    const hasSameProps = areObjectsEqualShallow(route.props ?? {}, scene?.route.props ?? {});
    if (scene && isSamePage && hasSameProps && !scene.outdated) return scene.element;
    const element = route.createPage(props, route);
    this.#scene = { element, route, entered: isSamePage && scene!.entered };
    return element;
  }

  // ---------------------------------------------------------------- changing the page

  /** Numbers a navigation as it begins, so that it can tell when a later one was quicker. */
  beginJourney(): Journey {
    this.#journeys += 1;
    return { number: this.#journeys };
  }

  #isOvertaken({ number }: Journey): boolean {
    return this.#lastArrival > number;
  }

  watchArrivals(): () => boolean {
    const now = { number: this.#journeys };
    return () => this.#isOvertaken(now);
  }

  /** Makes the route current. Moving to its page is `changeRoute`. */
  updateCurrentPage(request: Request, _changeType?: ChangeType, finalizePromise?: Promise<unknown>): unknown {
    const route = this.getRouteInfo(request);
    if (route) this.currentRoute = { ...route, finalizePromise };
    return this.currentRoute;
  }

  stackPush(request: RouteRequest, { updatePage = true }: { updatePage?: boolean } = {}): boolean {
    const route = this.getRouteInfo(request);
    const top = this.stack.at(-1);
    if (!route || (top && samePage(top)(route))) return false;
    this.stack = [...this.stack, forTheWayBack(route)];
    if (updatePage) this.updateCurrentPage(route, 'forward');
    return true;
  }

  /** Settles when the route's `afterNavigate` is called: with the route that was shown, or as cancelled. */
  createAfterNavigatePromise(route: RouteInfo): Promise<RouteInfo> {
    const shown = createResolvable<RouteInfo>();
    const previous = route.afterNavigate;
    const { toast } = route;
    const app = this.getApp();
    route.afterNavigate = function (this: unknown, page: RouteInfo, cancelled: boolean) {
      if (!shown.pending) return;
      if (cancelled) shown.reject(CANCELLED);
      else shown.resolve(page);
      if (toast) app?.pushToast(toast);
      try {
        previous?.call(this, cancelled);
      } catch (error) {
        // The page is there all the same.
        console.error('What should follow a navigation failed:', error);
      }
    };
    this.#awaited.push(route);
    const forget = () => {
      this.#awaited = this.#awaited.filter((change) => change !== route);
    };
    shown.then(forget, forget);
    return shown;
  }

  /** The page that is really shown in place of the wanted one, as its hooks decide; nothing when they refuse. */
  async selectFinalRoute(
    route: RouteInfo | undefined,
    changeType: ChangeType,
    journey = this.beginJourney(),
    redirects = 0,
  ): Promise<RouteInfo | undefined> {
    if (!route) return undefined;
    if (redirects > MAX_REDIRECTS) throw new Error(`Pages send on in a circle: ${route.flow}/${route.page}`);
    if (!this.isValidSessionScope(route)) {
      const instead = this.getPageOfLimitedSession();
      return instead && this.selectFinalRoute(this.getRouteInfo(instead), changeType, journey, redirects + 1);
    }
    // The hooks would prepare the session for a page that won't come any more.
    if (!route.willMount || this.#isOvertaken(journey)) return route;
    const isOvertaken = () => this.#isOvertaken(journey);
    const answer = await this.callHook(route.willMount, { direction: changeType, route, isOvertaken });
    if (route.force) return route;
    if (answer === false) {
      console.log('Navigation aborted by: ', placeOf(route));
      return undefined;
    }
    if (answer === null || typeof answer !== 'object') return route;
    const next =
      answer === NEXT_ROUTE
        ? await this.getNextRoute(route, { navigation: true })
        : this.getRouteInfo(answer as RouteTarget, route.flow);
    const target = mergeRouteData(next, route, { skipParams: false });
    if (!target || samePage(route)(target)) return target;
    await this.callRouteWillUnmount(route, { direction: changeType, nextRoute: target, skipped: true });
    return this.selectFinalRoute(await this.getNavigateToRoute(target), changeType, journey, redirects + 1);
  }

  async _changeRoute(
    route: RouteInfo | undefined,
    wanted?: ChangeType,
    journey = this.beginJourney(),
  ): Promise<RouteInfo | undefined> {
    if (!route) return undefined;
    let changeType = wanted && wanted !== 'forward' ? wanted : this.getNavigationChangeType(route);
    const { reset, ...kept } = route;
    await this.callBeforeNavigateFrom(this.currentRoute, { direction: 'forward', route: this.currentRoute });
    await this.#leaveField();
    const before = this.stack;
    const final = await this.selectFinalRoute(kept, changeType, journey);
    if (!final) return undefined;
    if (!samePage(route)(final)) changeType = this.getNavigationChangeType(final);
    // A reset keeps the way back that the hooks have just laid for their page.
    const laid = this.stack.filter((entry) => !before.includes(entry) && entry.id !== this.currentRoute?.id);
    return this.changeRoute(final, changeType, { ...journey, ...(reset && { under: laid }) });
  }

  async #leaveField(): Promise<void> {
    const app = this.getApp();
    const focussed = app?.getCurrentlyFocussedComponent() as { blur?(): unknown } | null | undefined;
    if (!focussed) return;
    focussed.blur?.();
    await app?.delay();
  }

  /** Shows the page. Settles when it has slid in. */
  async changeRoute(
    route: RouteInfo,
    changeType: ChangeType,
    journey: Journey = this.beginJourney(),
  ): Promise<RouteInfo | undefined> {
    if (changeType !== 'none') {
      await this.callRouteWillUnmount(this.currentRoute, {
        direction: changeType,
        nextRoute: this.getRouteInfo(route),
        skipped: false,
      });
    }
    const shown = this.createAfterNavigatePromise(route);
    if (this.#isOvertaken(journey)) {
      // What the person chose last is already there.
      route.afterNavigate?.(route, true);
      return shown;
    }
    this.#lastArrival = journey.number;
    for (const change of this.#awaited) if (change.id !== route.id) change.afterNavigate?.(change, true);
    this.followPerson(route, changeType, journey.subject);
    this.updateCurrentPage(route, changeType, shown);
    this.#arrive(route, changeType, journey.under);
    return shown;
  }

  /** Before the page comes: settles whom the person acts for there. On the way back, the page was about the subject. */
  protected followPerson(_route: RouteInfo, _changeType: ChangeType, _subject?: Subject): void {}

  /** Stack, history and event, in one step. */
  #arrive(route: RouteInfo, changeType: ChangeType, under?: readonly RouteInfo[]): void {
    const before = this.stack;
    this.stack = this.#getStackWith(route, changeType, under);
    if (changeType === 'none') {
      console.log('NAVIGATOR: Not navigating, staying on current page: ', placeOf(route));
      if (this.#scene) this.#scene.outdated = true;
      route.afterNavigate?.(route, false);
      this.emit('staying', route);
      return;
    }
    this.addToHistory(route);
    if (changeType === 'back') {
      console.log('NAVIGATOR: Popping to route (pop): ', placeOf(route));
      this.emit('pop', route, before);
    } else if (changeType === 'forward') {
      console.log('NAVIGATOR: Moving to route (push): ', placeOf(route));
      this.emit('push', route, this.stack);
    } else {
      console.log('NAVIGATOR: Resetting to route (reset): ', placeOf(route));
      this.emit('reset', route);
    }
    // The page stands there already and will not slide in again.
    if (this.#scene?.entered && this.#scene.route.id === route.id) route.afterNavigate?.(route, false);
  }

  #getStackWith(route: RouteInfo, changeType: ChangeType, under?: readonly RouteInfo[]): RouteInfo[] {
    const { stack } = this;
    const entry = { ...forTheWayBack(route), subject: getSubject(this.store.getState()) };
    if (under) return putOn(under, entry);
    if (changeType === 'reset') return [entry];
    if (changeType === 'back') {
      const index = stack.findLastIndex(samePage(route));
      // An earlier page that was never visited (-1) stands in for the one that is left.
      return [...stack.slice(0, index), entry];
    }
    const after = putOn(stack, entry);
    return changeType === 'none' && stack.length > 0 && after.length > stack.length ? stack : after;
  }

  // ---------------------------------------------------------------- where to go

  async getNavigateToRoute(request: Request): Promise<RouteInfo | undefined> {
    const route = this.getRouteInfo(request);
    if (!route) return undefined;
    console.log('Navigating to: ', placeOf(route));
    if (route.force || (await this.routeShouldMount(route))) return route;
    const options: HookOptions = { navigation: true, navigationAborted: true, direction: 'forward' };
    const next = await this.getNextRoute(route, { ...options, previousRouteMounted: false });
    const found = mergeRouteData(next, route, { skipParams: false });
    await this.callRouteWillUnmount(route, { direction: 'forward', nextRoute: found, skipped: true });
    return found;
  }

  /** The nearest page on the way back that doesn't want to be skipped. */
  async getBackRoute(options?: HookOptions): Promise<RouteInfo | undefined> {
    return (await this.#lookBack(options))?.route;
  }

  async #lookBack(
    options: HookOptions = {},
  ): Promise<{ route: RouteInfo; under: readonly RouteInfo[] } | undefined> {
    options.direction = 'back';
    const under = this.stack.slice(0, -1);
    let route = this.getRouteInfo(under.pop());
    while (route && !(await this.routeShouldMount(route, options))) {
      const skipped = route;
      options.previousRouteMounted = false;
      route = this.getRouteInfo(under.pop());
      if (route && options.navigation) {
        await this.callRouteWillUnmount(skipped, { direction: 'back', nextRoute: route, skipped: true });
      }
    }
    return route && { route, under };
  }

  async _navigateTo(route: RouteInfo | undefined, journey?: Journey): Promise<RouteInfo | undefined> {
    if (!route) return undefined;
    const changeType = this.getNavigationChangeType(route);
    const visited = changeType === 'back' ? this.stack.findLast(samePage(route)) : undefined;
    // So the page gets back the properties that it had.
    return this._changeRoute(visited ? copyRoute(visited, route) : route, changeType, journey);
  }

  async navigateTo(request: Request, journey = this.beginJourney()): Promise<RouteInfo | undefined> {
    if (!request) return undefined;
    const route = await this.getNavigateToRoute(request);
    if (route) return this._navigateTo(route, journey);
    this.emit('aborted', request, this.stack);
    return undefined;
  }

  async navigateBack(options?: RouteTarget): Promise<RouteInfo | undefined> {
    const journey = this.beginJourney();
    const back = await this.#lookBack({ navigation: true });
    if (!back) {
      this.emit('popLimit', undefined, this.stack);
      return undefined;
    }
    const { under } = back;
    const { subject, ...route } = back.route;
    const { flow, page } = route;
    const found = copyRoute(route, options, { flow, page });
    return this._changeRoute(found, 'back', { ...journey, under, subject });
  }

  async navigateNext(options?: RouteTarget): Promise<RouteInfo | undefined> {
    const journey = this.beginJourney();
    const next = await this.getNextRoute(null, { navigation: true, direction: 'forward' });
    console.log('Next route: ', next && placeOf(next));
    if (next) return this._navigateTo(mergeRouteData(next, options), journey);
    this.emit('pushLimit', undefined, this.stack);
    return undefined;
  }

  // ---------------------------------------------------------------- limited sessions

  /**
   * The page for a patient without a password, whom a link has signed in for one visit: that visit until it
   * is over, and then the guests' thanks.
   */
  getPageOfLimitedSession(): RouteTarget | undefined {
    const visit = this.store.selectors.getCurrentVisit(this.store.getState());
    if (!visit || isVisitOver(visit)) return { flow: 'attendee', page: 'AttendeeThanksPage', reset: true };
    return this.currentRoute ? undefined : { flow: 'visit', reset: true };
  }

  isValidSessionScope(request: Request): boolean {
    const allowed = this.store.selectors.getCurrentSessionScopes(this.store.getState()) ?? [];
    if (allowed.length === 0) return true;
    const route = this.getRouteInfo(request);
    const matching = (route?.scopes ?? []).filter((scope) => (allowed as readonly string[]).includes(scope));
    if (matching.length > 0) return true;
    console.log('Session scope not allowed:', route && placeOf(route), matching);
    return false;
  }
}
