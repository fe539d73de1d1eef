/*
 * Derives the styles of the patient form from the theme: its container, a suggestion in the error
 * colour, the texts that introduce the metrics, and the footer.
 */
import { rarezeStyleFactory } from '@/framework';

export const createPatientFormStyles = rarezeStyleFactory((theme) => {
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6);
  // The footer takes fractions of it: a padding of 16 would give 12 above and a gap of 4.
  const padding = theme.DEFAULT_PADDING;
  return {
    container: { alignSelf: 'stretch' },
    suggestion: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_TINY,
      color: theme.ERROR_COLOR,
      paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
      paddingVertical: theme.DEFAULT_UNIT_SIZE,
    },
    metricsTitle: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_SMALL, color },
    metricsTitleName: theme.FONT_SEMIBOLD,
    metricsPurpose: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_STORM },
    footer: {
      paddingTop: padding * 0.75,
      paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
      gap: padding * 0.25,
    },
  };
});
