import type { AnalyticsEvent, ApplicationServices } from '@/framework';
import type { RouteInfo, RouteRequest } from './route-types';

/** The current route as the application keeps it to draw its page. */
export type ShownRoute = RouteInfo & {
  /** The page comes in from the left, as on the way back. */
  right: boolean;
};

/** What moving between pages needs of the application core. */
export interface NavigationApplication extends ApplicationServices {
  readonly isMobileView: boolean;
  readonly isMobileBrowser: boolean;
  /** The component that shows the pages, once it is ready. */
  readonly navigator?: unknown;
  delay(): PromiseLike<unknown>;
  getCurrentlyFocussedComponent(): object | null;
  /** Until this has settled, the route table holds the sign-in page alone. */
  loadPages(): Promise<void>;
  isCBA(): boolean;
  isBrowserUnsupported(): boolean;
  login(
    credentials: { withCookie: true },
    options: {
      resetSession: boolean;
      navigate: boolean;
      authorizationRequired?: boolean | 'auth';
      skipAirbrake: boolean;
    },
  ): Promise<{ nextRoute?: RouteRequest | null } | null | undefined>;
  /** The update of the practice's branding that is due. */
  readonly _brandingUpdatePromise?: PromiseLike<unknown> | null;
  /** Settles with the next update of the practice's branding, at the latest after that time. */
  getBrandingUpdateNotice(milliseconds: number): PromiseLike<unknown>;
  toggleSideMenu(open: boolean): unknown;
  triggerAnalyticsEvent(event: AnalyticsEvent): unknown;
  updateAppConfig(records: { navigation: Pick<RouteInfo, 'flow' | 'page' | 'area'> }): unknown;
  setState(changes: { currentRoute: ShownRoute }): unknown;
}
