/*
 * Derives the gallery's styles from the theme, so that colours, fonts and spacing follow it.
 * Spacing is in multiples of `DEFAULT_PADDING`: with a padding of 20, a section ends with 40 and a
 * caption with 5.
 */
import { rarezeStyleFactory } from '@/framework';

export const galleryStyles = rarezeStyleFactory((theme) => ({
  page: { flex: 1, backgroundColor: theme.contrastColor(theme.MAIN_COLOR) },
  content: { padding: theme.DEFAULT_PADDING },
  section: { paddingBottom: theme.DEFAULT_PADDING * 2 },
  title: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_XXLARGE, color: theme.MAIN_COLOR },
  example: { paddingTop: theme.DEFAULT_PADDING },
  caption: {
    fontSize: theme.FONT_SIZE_XSMALL,
    color: theme.GREY05_COLOR,
    paddingBottom: theme.DEFAULT_PADDING * 0.25,
  },
  stage: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: theme.DEFAULT_PADDING * 0.5,
    alignItems: 'center',
  },
}));
