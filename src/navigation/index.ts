// The route table, the navigation service and the page factory.

export { AppNavigationService, LOGIN_ROUTE, PRACTICE_ALERT_ROUTE } from './app-navigation-service';
export type { NavigationApplication, ShownRoute } from './application';
export { getHeldRoute, HELD_ROUTE, holdRoute } from './held-route';
export { CANCELLED, NavigationService } from './navigation-service';
export * from './page-factory';
export type { WalkEntry } from './route-captions';
export type { FlowName, PageName } from './route-names';
export type { AlwaysMount } from './route-service';
export { BasePages, registerPage } from './route-table';
export * from './route-types';
