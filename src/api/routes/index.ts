import { exampleRoutes } from './example';

/** Every route of the main service, by the name that it is called by. */
export const mainRoutes = {
  ...exampleRoutes,
};
