/*
 * Styles for a row with icon and message: shared rules for each part, and variants whose names
 * begin with the alert's type. The message has a variant for errors alone.
 */
import { rarezeStyleFactory, type StyleRules } from '@/framework';

export const alertRowStyles = rarezeStyleFactory((theme) => {
  // Mixes white with a see-through form of the type's colour, the same colour that its icon shows
  // in full.
  const tint = (color: string): StyleRules => ({
    backgroundColor: theme.blendColors(theme.WHITE_COLOR, theme.transparentColor(color, 0.25)),
  });
  return {
    container: {
      flexDirection: 'row',
      alignItems: 'center',
      width: '100%',
      padding: theme.DEFAULT_PADDING * 0.25,
    },
    errorContainer: tint(theme.ERROR_COLOR),
    warningContainer: tint(theme.ISSUE_COLOR),
    successContainer: tint(theme.SUCCESS_COLOR),
    // All icons have one width, so that the texts of several rows stand in line.
    icon: {
      width: theme.ICON_SIZE_XSMALL + theme.DEFAULT_PADDING * 0.5,
      paddingRight: theme.DEFAULT_PADDING * 0.5,
    },
    errorIcon: { color: theme.ERROR_COLOR },
    warningIcon: { color: theme.ISSUE_COLOR },
    successIcon: { color: theme.SUCCESS_COLOR },
    message: { flexShrink: 1 },
    errorMessage: { color: theme.ERROR_COLOR },
  };
});
