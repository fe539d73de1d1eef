/*
 * Styles for showing and editing one health list. The factory derives each length from the theme's
 * default padding, and questions and change lines share one small text style, so a change to
 * either reaches all its users.
 */
import { rarezeStyleFactory } from '@/framework';

export const medicalChartFragmentStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // The added and removed styles spread this first and set color after it, which is why their own
  // color wins.
  const text = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY06_COLOR };
  return {
    container: { alignSelf: 'stretch' },
    suggestionsLink: {
      alignSelf: 'flex-start',
      paddingVertical: padding / 2,
      mobile: { paddingHorizontal: padding },
    },
    spinner: { padding },
    question: { ...text, paddingBottom: padding / 2 },
    added: { ...text, color: theme.SUCCESS_COLOR },
    removed: { ...text, color: theme.ERROR_COLOR },
    lastUpdated: {
      ...theme.FONT_ITALIC,
      fontSize: theme.FONT_SIZE_TINY,
      color: theme.GREY04_COLOR,
      textAlign: 'center',
      paddingVertical: padding / 2,
    },
  };
});
