import type { RouteHook } from '@/navigation';

/** A `willMount` for a page whose form the desktop view shows in the sign-in page's card. */
export const showInCard =
  (areaMode: string, areaSubMode: string | null = null): RouteHook<unknown> =>
  ({ isMobileView }) =>
    isMobileView || { flow: 'auth', page: 'LoginPage', props: { areaMode, areaSubMode } };
