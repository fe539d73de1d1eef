/*
 * Styles for a questionnaire: a small, lighter question above each answer. Given and missing
 * answers share size and color and differ in the font alone, italic marking the missing one.
 */
import { rarezeStyleFactory } from '@/framework';

export const miscQuestionsFormStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // Spread after the font in both styles, so this size and color win.
  const answer = { fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY06_COLOR };
  return {
    container: { alignSelf: 'stretch' },
    spinner: { padding },
    entry: { paddingTop: padding * 0.75, mobile: { paddingHorizontal: padding } },
    question: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
    answer: { ...theme.FONT_REGULAR, ...answer },
    noAnswer: { ...theme.FONT_ITALIC, ...answer },
    lastUpdated: {
      ...theme.FONT_ITALIC,
      fontSize: theme.FONT_SIZE_TINY,
      color: theme.GREY04_COLOR,
      textAlign: 'center',
    },
  };
});
