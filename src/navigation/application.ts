import type { ApplicationServices, ComponentBase } from '@/framework';
import type { RouteInfo } from './route-types';

/** The current route as the application keeps it to draw its page. */
export type ShownRoute = RouteInfo & {
  /** The page comes in from the left, as on the way back. */
  right: boolean;
};

/** What the hooks of routes do with the application before their page exists. */
type HookWork = Pick<
  ComponentBase,
  | 'rarezeAPI'
  | 'vozezaAPI'
  | 'getHealthDocument'
  | 'updateHealthDocument'
  | 'loadVisitIntoSession'
  | 'mayLeave'
  | 'hasLeft'
  | 'getApp'
  | 'showToastError'
  | 'attempt'
  | 'waitOn'
  | 'switchToNuv'
  | 'getErrorMessage'
>;

/** What moving between pages needs of the application core. */
export interface NavigationApplication extends ApplicationServices, HookWork {
  readonly isMobileView: boolean;
  readonly isMobileBrowser: boolean;
  delay(): PromiseLike<unknown>;
  getCurrentlyFocussedComponent(): object | null;
}
