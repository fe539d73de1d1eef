/*
 * Styles the sections, titles and captions of the catalogue and the wrapping row its live examples
 * stand in, with spacing, type and colours drawn from the theme.
 */
import { rarezeStyleFactory } from '@/framework';

export const catalogueStyles = rarezeStyleFactory((theme) => ({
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
