/** The pages on screen that draw the drawers. */
export const drawerHosts = new Set<{ onGeolocationDrawerResult?: unknown }>();

/** False where the location drawer would not show, or where nobody would act on its answer. */
export const pageAnswersGeolocationDrawer = () =>
  [...drawerHosts].some((host) => host.onGeolocationDrawerResult);
