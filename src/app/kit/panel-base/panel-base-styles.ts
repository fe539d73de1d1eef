/*
 * Styles a panel's box, its title, the spinner's cover and a line between list rows. The title's
 * tint is reckoned from the same contrast colour that fills the cover, so both follow the theme's
 * main colour.
 */
import { FILL, rarezeStyleFactory } from '@/framework';

export const panelBaseStyles = rarezeStyleFactory((theme) => ({
  container: {
    overflow: 'hidden',
    paddingHorizontal: theme.DEFAULT_PADDING * 0.75,
    flexGrow: 1,
    flexShrink: 0,
  },
  titleText: {
    ...theme.FONT_LIGHT,
    fontSize: theme.FONT_SIZE_XLARGE,
    color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6),
    paddingTop: theme.DEFAULT_PADDING / 2,
  },
  // Hides the content, which may still be that of another record.
  loadingSpinnerContainer: {
    ...FILL,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.contrastColor(theme.MAIN_COLOR),
    zIndex: 10,
  },
  listRowSeparator: { height: 1, backgroundColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
}));
