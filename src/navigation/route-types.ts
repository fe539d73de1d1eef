import type { ReactElement } from 'react';
import type { ComponentClass, NavigationServices, Toast } from '@/framework';
import type { TermReference } from '@/language';
import type { IntentParams, Resolve, Selectors, Store, StoreState } from '@/store';
import type { NavigationApplication } from './application';
import type { FlowName, PageName } from './route-names';
import type { Subject } from './subject';

export type PageProps = Record<string, unknown>;
export type Caption = TermReference | string;

/** Returned by a `willMount` to go on to the page that follows. */
export const NEXT_ROUTE = Object.freeze({ nextRoute: true });

/** Where to go, and how. A missing flow is the one a person is in, a missing page the flow's first. */
export interface RouteTarget {
  flow?: FlowName;
  page?: PageName;
  /** Leaves nothing to go back to. */
  reset?: boolean;
  /** Shows the page whatever its own hooks say, and without a sign-in. */
  force?: boolean;
  /** The request came from outside, in a link: `force` does not lift the sign-in then. */
  fromLink?: boolean;
  props?: PageProps;
  /** Parameters that travel with the route, such as those of a link. They are dropped once the page is shown. */
  urlParams?: IntentParams;
  /** An error or a warning, shown when the page has slid in. */
  toast?: Toast;
  /** Called once, when the page has slid in (false) or was left before that (true). */
  afterNavigate?(cancelled: boolean): unknown;
  /**
   * The page comes by itself, from an event, a timer or an answer. It doesn't ask before typed text is lost: what was
   * lost is told.
   */
  unasked?: boolean;
  /** Decides on which side the page comes in, whatever the order of the flow. */
  direction?: 'back' | 'forward';
}

/** "flow", "flow/page", or the parts. */
export type RouteRequest = FlowName | `${FlowName}/${PageName}` | RouteTarget;

type ComputedTarget = Omit<RouteTarget, 'flow' | 'page'> & { flow?: string; page?: string };

/** A route whose names are put together at run time or come from outside. Going there fails when there is none. */
export function computedRoute(route: ComputedTarget): RouteTarget;
export function computedRoute(route: ComputedTarget | string): RouteRequest;
export function computedRoute(route: ComputedTarget | string) {
  return route;
}

/** How a page takes the place of another: "none" stays on the page, "reset" empties the stack. */
export type ChangeType = 'forward' | 'back' | 'reset' | 'none';

export interface HookOptions {
  /** False while a flow is only looked through. */
  navigation?: boolean;
  /** True while the search goes on from a page that was skipped. */
  navigationAborted?: boolean;
  direction?: ChangeType | 'stepVisibilityCheck';
  route?: RouteInfo | null;
  nextRoute?: RouteInfo;
  skipped?: boolean;
  previousRouteMounted?: boolean;
  /** Of a `willMount`: true once the person has chosen another page, and that one is shown. */
  isOvertaken?(): boolean;
}

/** What every hook of a route is given. */
export interface RouteHookArguments extends HookOptions {
  app: NavigationApplication | undefined;
  isMobileView: boolean;
  isMobileBrowser: boolean;
  navigation: boolean;
  navigationAborted: boolean;
  direction: NonNullable<HookOptions['direction']>;
  /** The current route, or the one that the hook is asked about. */
  route: RouteInfo | null;
  navigationService: NavigationServices;
  store: Store;
  state: StoreState;
  selectors: Selectors;
  resolve: Resolve;
  /** Where to return to once the person has signed in. */
  redirectBack: RouteTarget | null;
  clearRedirectBack(): Promise<void>;
  useRedirectBackRoute(): RouteTarget | undefined;
  NEXT_ROUTE: typeof NEXT_ROUTE;
}

export type RouteHook<T> = (this: NavigationServices, args: RouteHookArguments) => T;
type Nothing = false | null | undefined;

interface RouteStep {
  caption: Caption;
  icon?: string;
  /** Absent: as long as the page itself is not skipped. */
  visible?: boolean | RouteHook<boolean | Promise<boolean>>;
}

export interface SideMenuItem {
  order: number;
  icon: string;
  title?: Caption;
}

/** What the side menu tells a page that decides about its own item. */
export interface SideMenuArguments {
  isPatient: boolean;
  isProvider: boolean;
  isScheduler: boolean;
  isOwner: boolean;
  isAdvocate: boolean;
  /** Whether the person is in that flow, or in one whose name matches. */
  isFlow(flow: FlowName | RegExp): boolean;
  resolve: Resolve;
  state: StoreState;
  selectors: Selectors;
  app: NavigationApplication | undefined;
}

/** What a page declares for one flow. */
export interface RouteDeclaration {
  /** The page that a request for the flow alone leads to. */
  firstInFlow?: boolean;
  next?: RouteTarget | true | Nothing | RouteHook<RouteTarget | true | Nothing>;
  /** False refuses the page, a route leads there instead; anything else lets it come. */
  willMount?: RouteHook<unknown>;
  /** False skips the page. */
  shouldMount?: RouteHook<unknown>;
  /** The page is left, or skipped. */
  willUnmount?(args: RouteHookArguments): unknown;
  /** Runs on the page that is shown, before it is settled which one follows. */
  beforeNavigateFrom?(args: RouteHookArguments): unknown;
  afterNavigate?(cancelled: boolean): unknown;
  /** A session that is limited to certain scopes shows the page only when it lists one of them. */
  scopes?: readonly string[];
  /** False shows the page to anybody; with "auth" it is shown, too, when signing in by the cookie failed. */
  authorizationRequired?: boolean | 'auth';
  title?: Caption | Nothing | RouteHook<Caption | Nothing>;
  /** Of the browser's window. */
  headTitle?: Caption | RouteHook<Caption>;
  /** Of the window, too: all of it, for a page that bears another name than the application's. */
  wholeHeadTitle?: RouteHook<string>;
  step?: RouteStep;
  /** False hides the flow's steps on this page. */
  steps?: boolean;
  hasSideMenu?: boolean | RouteHook<boolean>;
  sideMenuItem?: SideMenuItem | false | ((args: SideMenuArguments) => SideMenuItem | Nothing);
  icon?: string;
  /** The part of the application that the page belongs to, such as "account". */
  area?: string;
  props?: PageProps;
  /** Which base page the page stands on; otherwise its flow decides. */
  pageType?: string;
  parentPage?: string | ComponentClass;
}

export type RouteDeclarations = { readonly [Flow in FlowName]?: RouteDeclaration };

/** One page in one flow, with the settings of the request that led to it. */
export interface RouteInfo extends RouteDeclaration, RouteTarget {
  /** The navigator calls this with the route when its page has slid in (false), and when it has gone (true). */
  afterNavigate?(shown: RouteInfo | boolean, cancelled?: boolean): unknown;
  flow: FlowName;
  page: PageName;
  /** "Page/flow/page". */
  id: string;
  componentName: string;
  /** Settles when the page has slid in; fails when it was left before that. */
  finalizePromise?: Promise<unknown>;
  /** On the way back: whom the page was about. */
  subject?: Subject;
  getPageComponent(): ComponentClass;
  /** Replaces the component in every flow of its class. */
  setPageComponent(component: ComponentClass): ComponentClass;
  createPage(props: PageProps, route: RouteInfo): ReactElement<PageProps>;
}

/** Flow, then page. */
export type RouteTable = Record<string, Record<string, RouteInfo>>;

/** One step of a flow as the header bar shows it. */
export interface FlowStep {
  key: string;
  caption: string;
  icon?: string;
  number: number;
  active?: boolean;
  complete: boolean;
}
