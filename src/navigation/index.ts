export type { NavigationApplication, ShownRoute } from './application';
export { BasePages, registerPage } from './route-table';
export * from './route-types';
