/*
 * Styles the list row and its selected look, which has its own background and a z-index one above
 * the drawer's, with separate values for mobile and desktop.
 */
import { rarezeStyleFactory } from '@/framework';

export const genericRowStyles = rarezeStyleFactory((theme) => ({
  rowContainer: {
    flex: 0,
    flexDirection: 'column',
    alignItems: 'stretch',
    justifyContent: 'flex-start',
    overflow: 'hidden',
    mobile: { paddingVertical: theme.DEFAULT_PADDING * 0.6666666 },
  },
  rowContainerSelected: {
    backgroundColor: theme.contrastColor(theme.MAIN_COLOR),
    zIndex: theme.DRAWER_ZINDEX + 1,
    desktop: { backgroundColor: theme.fadedColor(theme.MAIN_COLOR, 0.08) },
  },
}));
