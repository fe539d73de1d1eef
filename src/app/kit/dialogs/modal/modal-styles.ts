import { rarezeStyleFactory } from '@/framework';
import { slateStyles } from '../../slate/slate-styles';

/** In pixels, with a little space beside it. */
const WIDEST = 840;

export const modalStyles = rarezeStyleFactory((theme) => {
  const background = theme.contrastColor(theme.MAIN_COLOR);
  const MINIMUM_MODAL_WIDTH = theme.SCREEN_WIDTH * (theme.IS_MOBILE ? 0.5 : 0.2);
  const MINIMUM_MODAL_HEIGHT = theme.SCREEN_HEIGHT * 0.05;
  return {
    MODAL_BUTTON_HORIZONTAL_SPACING: theme.IS_MOBILE ? 1 : Math.round(theme.DEFAULT_PADDING * 0.5),
    MINIMUM_MODAL_WIDTH,
    MINIMUM_MODAL_HEIGHT,

    // A modal shrinks when the on-screen keyboard leaves less room: its content scrolls, its buttons stay.
    pageContainer: { flexGrow: 0, flexShrink: 1, maxHeight: '100%' },
    container: {
      flexGrow: 0,
      flexShrink: 1,
      flexDirection: 'column',
      alignItems: 'stretch',
      justifyContent: 'flex-start',
      overflow: 'hidden',
      outlineStyle: 'none' as 'solid',
      backgroundColor: background,
      borderRadius: theme.DEFAULT_BORDER_RADIUS * 2,
      zIndex: 1,
    },
    containerBorder: {
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
      borderWidth: 1,
      borderStyle: 'solid',
      borderColor: theme.blendColors(background, theme.transparentColor(theme.GREY02_COLOR)),
    },
    defaultConstraints: {
      minWidth: MINIMUM_MODAL_WIDTH,
      minHeight: MINIMUM_MODAL_HEIGHT,
      maxWidth: theme.SCREEN_WIDTH,
      maxHeight: theme.SCREEN_HEIGHT,
    },
    /** In the middle of the page and not of the window, as far as that leaves room for the widest. */
    besideSideBar: {
      marginRight: Math.max(0, Math.min(theme.DEFAULT_SIDE_BAR_WIDTH, theme.SCREEN_WIDTH - WIDEST)),
    },
    /** Over the content of its owner, up to the line on its right. */
    contentArea: { position: 'absolute', top: 0, right: 1, bottom: 0, left: 0 },
    contentAreaContainer: { right: 0 },
    standAlone: { flex: 1, alignItems: 'center', justifyContent: 'center' },

    FULL_SCREEN_MODAL_STYLES: { container: { flex: 1, maxWidth: theme.SCREEN_WIDTH } },
    BOTTOM_MODAL_STYLES: {
      container: { borderRadius: 0, maxWidth: theme.SCREEN_WIDTH },
      containerBorder: { borderRadius: 0, borderWidth: 0, borderColor: 'transparent' },
      defaultConstraints: { maxWidth: theme.SCREEN_WIDTH },
    },
  };
}, slateStyles);
