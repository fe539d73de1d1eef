// The route table, the navigation service and the page factory.
export { AppNavigationService, LOGIN_ROUTE } from './app-navigation-service';
export type { NavigationApplication, ShownRoute } from './application';
export { getHeldRoute, HELD_ROUTE, holdRoute } from './held-route';
export { NavigationService } from './navigation-service';
export * from './page-factory';
export type { FlowName, PageName } from './route-names';
export { BasePages, registerPage } from './route-table';
export * from './route-types';
