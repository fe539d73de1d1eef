import type { Routes } from './core/calls';
import { practiceRoutes } from './resources/practices';
import { sessionRoutes } from './resources/sessions';
import { visitTypeRoutes } from './resources/visit-types';
import { visitRoutes } from './resources/visits';

/** Every route of the service; a path that two patterns fit belongs to the one that stands first. */
export const ROUTES: Routes = {
  ...sessionRoutes,
  ...practiceRoutes,
  ...visitRoutes,
  ...visitTypeRoutes,
};
