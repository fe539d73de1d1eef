/** The pages on screen that draw the drawers. */
export const drawerHosts = new Set<{ onGeolocationDrawerResult?: unknown }>();

/** False when no page on screen shows the location drawer and acts on its answer. */
export const pageAnswersGeolocationDrawer = () =>
  [...drawerHosts].some((host) => host.onGeolocationDrawerResult);
