/*
 * Derives the insurance form's styles from the theme, so padding, colours and font sizes follow
 * it; the form looks them up by key, and SMALL_PRINT goes to the verbiage view as page rules.
 */
import { rarezeStyleFactory } from '@/framework';

export const insuranceFormStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 5);
  return {
    SMALL_PRINT: { fontSize: theme.FONT_SIZE_XSMALL, color },

    container: { flexGrow: 0, flexShrink: 0, alignSelf: 'stretch' },
    description: { paddingHorizontal: theme.DEFAULT_FIELD_PADDING, paddingBottom: padding * 0.5 },
    checkBox: { paddingVertical: padding * 0.5 },
    consentText: { fontSize: theme.FONT_SIZE_XSMALL, color },
    status: { paddingTop: padding * 0.5, paddingHorizontal: theme.DEFAULT_FIELD_PADDING },
    formableWaitingSpinnerContainer: { padding: padding * 2 },
  };
});
