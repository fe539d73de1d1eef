/*
 * Works out the texts and menu flags shown around a page, and walks a flow to build its list of
 * steps. Requests are first resolved to a route by the base class, and titles may come from hooks
 * that are run on the spot. The step list rests on the flow walk, which asks the pages' skip and
 * next hooks with navigation set to false.
 */
import { formatVerbiageProp } from '@/language';
import { noe } from '@/utils';
import { RouteService, walkOn } from './route-service';
import { mergeRouteData } from './route-table';
import type { Caption, FlowStep, HookOptions, RouteInfo, RouteRequest } from './route-types';

type Request = RouteRequest | null | undefined;

export interface WalkEntry {
  route: RouteInfo;
  index: number;
  /** The page that is shown, or one of the same step. */
  active: boolean;
  caption: string | undefined;
  /** False for a page that wants to be skipped. */
  shouldMount: boolean;
}

/** Pages that are printed at most: a flow may go round in circles. */
const MAX_PRINTED = 64;

/**
 * Empty text becomes undefined, so that the callers' ?? goes on to their fallback.
 */
const textOf = (caption: Caption | false | null | undefined) =>
  (formatVerbiageProp(caption) || undefined) as string | undefined;

/**
 * Captions given as objects are compared by their term, so two separate objects with one term
 * count as the same step.
 */
const termOf = (route: RouteInfo | null | undefined) => {
  const caption = route?.step?.caption;
  return typeof caption === 'object' ? String(caption.term) : caption;
};

/** What the chrome around a page shows about it and its flow. */
export abstract class RouteCaptions extends RouteService {
  getPageCaption(request: Request): string | undefined {
    const route = this.getRouteInfo(request);
    if (!route) return undefined;
    const title = typeof route.title === 'function' ? this.callHook(route.title) : route.title;
    // A title hook that yields nothing also falls back to the step's caption, since the check
    // comes after the call.
    return textOf(noe(title) ? route.step?.caption : title);
  }

  currentPageCaption(): string | undefined {
    return this.getPageCaption(this.currentRoute);
  }

  getRouteHeadTitle(): string | undefined {
    const title = this.currentRoute?.headTitle;
    return textOf(typeof title === 'function' ? this.callHook(title) : title) ?? this.currentPageCaption();
  }

  getHeadTitle(title?: string): string {
    const { wholeHeadTitle } = this.currentRoute ?? {};
    // A title passed in, even an empty one, bypasses this hook: "Visits" gives "Rareze | Visits",
    // and "" gives plain "Rareze".
    if (title === undefined && wholeHeadTitle) return this.callHook(wholeHeadTitle);
    title ??= this.getRouteHeadTitle();
    return title ? `Rareze | ${title}` : 'Rareze';
  }

  pageHasSideMenu(request: Request): boolean {
    const route = this.getRouteInfo(request);
    if (!route) return false;
    const { hasSideMenu } = route;
    // A hook must return something truthy to show the menu, while a plain setting hides it only
    // when it is false; left unset, the menu shows.
    return typeof hasSideMenu === 'function'
      ? Boolean(this.callHook(hasSideMenu, { route }))
      : hasSideMenu !== false;
  }

  currentPageHasSideMenu(): boolean {
    return this.pageHasSideMenu(this.currentRoute);
  }

  pageHasStatusBar(request: Request): boolean {
    return !noe(this.getPageCaption(request));
  }

  currentPageHasStatusBar(): boolean {
    return this.pageHasStatusBar(this.currentRoute);
  }

  /** Visits the pages of a flow in order, without going anywhere. */
  async iterateFlow<T>(
    visitor: (this: this, entry: WalkEntry) => T | PromiseLike<T>,
    flow = this.currentRoute?.flow,
  ): Promise<T[]> {
    const results: T[] = [];
    const options: HookOptions = { navigation: false };
    const passed: string[] = [];
    const currentTerm = termOf(this.currentRoute);
    let route = this.getFirstRouteOfFlow(flow);
    while (route && route.flow === flow && walkOn(passed, route)) {
      const shouldMount = await this.routeShouldMount(route, options);
      // Set only after the page's own check, so that shouldMount reads the answer for the page
      // before it; on the first page it is still undefined.
      options.previousRouteMounted = shouldMount;
      const active =
        route.page === this.currentRoute?.page || (!noe(currentTerm) && termOf(route) === currentTerm);
      const caption = this.getPageCaption(route);
      results.push(await visitor.call(this, { route, index: results.length, active, caption, shouldMount }));
      route = mergeRouteData(this.getNext(route, options), route);
    }
    return results;
  }

  /** The steps of the route's flow, or of the current one. Pages with the same caption share a step. */
  async getFlowSteps(request?: Request): Promise<FlowStep[]> {
    const steps: FlowStep[] = [];
    let activeSeen = false;
    // The walk awaits this visitor before it moves on, so steps and activeSeen change in page
    // order.
    await this.iterateFlow(async ({ route: { step }, active, shouldMount }) => {
      if (!step) return;
      const { icon, visible = shouldMount } = step;
      const shown =
        typeof visible === 'function'
          ? await this.callHook(visible, { direction: 'stepVisibilityCheck' })
          : visible;
      if (!shown) return;
      const caption = textOf(step.caption) ?? '';
      let entry = steps.find(({ key }) => key === caption);
      if (!entry) {
        // The number is taken before the push, so it starts at 1, and hidden steps leave no gap.
        entry = { key: caption, caption, icon, number: steps.length + 1, complete: false };
        steps.push(entry);
      }
      if (active) entry.active = true;
      activeSeen ||= active;
      // Each shown page of a step overwrites this, after activeSeen is updated. With steps A, B
      // and C and the current page in B, A ends complete, while B and C don't.
      entry.complete = !activeSeen;
    }, this.getRouteInfo(request)?.flow);
    return steps;
  }

  /** For developers: prints the way from a page on. */
  async displayFullRouteFlow(request?: Request): Promise<void> {
    const first = this.getRouteInfo(request ?? this.getCurrentPlace());
    if (!first) {
      console.error('No such route found: ', request);
      return;
    }
    const options: HookOptions = { navigation: false };
    const routes = [first];
    // The flow is checked only after a page is listed, so the first page of another flow is still
    // printed, and the walk ends there.
    for (let last = first; routes.length < MAX_PRINTED && last.flow === first.flow; ) {
      const next = mergeRouteData(this.getNext(last, options), last);
      if (!next) break;
      routes.push(next);
      last = next;
    }
    const mounted = await Promise.all(
      routes.map(async (route) => {
        options.previousRouteMounted = await this.routeShouldMount(route, options);
        return options.previousRouteMounted;
      }),
    );
    const lines = routes.map(({ flow, page }, index) => `${flow}/${page}[conditional = ${mounted[index]}]`);
    console.log(`Full flow: \n${lines.join(' -> \n')}`);
  }
}
