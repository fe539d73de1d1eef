/*
 * Holds the sizes and layers of the drawer, computed from the theme. Position and visibility are
 * kept in separate styles that the component combines, such as container with overlayContainer or
 * bottomSheet, and hidden on top to take the drawer out of the layout.
 */
import { FILL, rarezeStyleFactory } from '@/framework';

export const drawerStyles = rarezeStyleFactory((theme) => {
  // An upright phone 400 wide gets a drawer of 320, while a landscape or tablet width of 1000 gets
  // 350.
  const DRAWER_WIDTH = theme.APP_WIDTH * (theme.LANDSCAPE || theme.IS_TABLET ? 0.35 : 0.8);
  const CLOSE_BUTTON_WIDTH = theme.FONT_SIZE_MEGA;
  return {
    DRAWER_WIDTH,
    CLOSE_BUTTON_WIDTH,
    INACTIVE_COLOR: theme.contrastColor(theme.MAIN_COLOR),

    fullView: { ...FILL, zIndex: 300, overflow: 'hidden', outlineStyle: 'none' as 'solid' },
    hidden: { display: 'none' },
    dim: { ...FILL, backgroundColor: theme.DRAWER_OVERLAY_COLOR },
    dimPressArea: { flex: 1, browser: { cursor: 'auto' } },

    container: { flexGrow: 1, flexShrink: 1, flexDirection: 'column', alignItems: 'stretch' },
    overlayContainer: { position: 'absolute', top: 0, right: 0, bottom: 0, width: DRAWER_WIDTH },
    fullScreenContainer: { width: '100%' },
    bottomSheet: { position: 'absolute', right: 0, bottom: 0, left: 0, zIndex: 300 },
    drawer: { flex: 1, flexDirection: 'column', mobile: { backgroundColor: theme.MAIN_COLOR } },

    closeButtonContainer: { position: 'absolute', top: theme.DEFAULT_TOP_PADDING, left: 0 },
    fullScreenCloseButtonContainer: { top: theme.DEFAULT_TOP_PADDING / 2 },
    closeButton: { width: CLOSE_BUTTON_WIDTH, height: CLOSE_BUTTON_WIDTH },
  };
});
