/*
 * Styles for a frame around the screen and the tab that hangs from its top edge. Frame and tab
 * share the theme's error colour, so they read as one shape.
 */
import { FILL, rarezeStyleFactory } from '@/framework';

/**
 * The tab rounds only its lower corners, since its upper edge meets the frame. The touch area
 * carries the 44 minimum height, which leaves the coloured label free to be much thinner.
 */
export const testModeOverlayStyles = rarezeStyleFactory((theme) => ({
  testModeOverlay: {
    ...FILL,
    flexDirection: 'column',
    alignItems: 'stretch',
  },
  testModeBorder: {
    flex: 1,
    borderWidth: 2,
    borderColor: theme.ERROR_COLOR,
    borderRadius: theme.DEFAULT_SCREEN_CORNER_RADIUS,
  },
  // Larger than the tab that is seen, so that a thumb finds it.
  testModeTouchArea: {
    position: 'absolute',
    top: theme.DEFAULT_TOP_PADDING,
    alignSelf: 'center',
    minHeight: 44,
    browser: { cursor: 'pointer' },
  },
  testModeLabelContainer: {
    flex: 0,
    alignItems: 'center',
    backgroundColor: theme.ERROR_COLOR,
    borderBottomLeftRadius: theme.DEFAULT_BORDER_RADIUS,
    borderBottomRightRadius: theme.DEFAULT_BORDER_RADIUS,
    paddingVertical: theme.DEFAULT_PADDING * 0.08,
    paddingHorizontal: theme.DEFAULT_PADDING,
  },
  testModeLabel: {
    ...theme.FONT_SEMIBOLD,
    fontSize: theme.FONT_SIZE_XTINY,
    fontWeight: '800',
    color: theme.textColor(theme.ERROR_COLOR),
    userSelect: 'none',
    browser: { fontSize: theme.FONT_SIZE_TINY },
  },
}));
