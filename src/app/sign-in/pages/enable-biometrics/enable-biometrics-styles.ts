/*
 * Styles the icon, headline and description of the page that offers biometric sign-in, on top of
 * the shared sign-in sheet.
 */
import { rarezeStyleFactory } from '@/framework';
import { authBasePageStyles } from '../auth-base/auth-base-styles';

export const enableBiometricsPageStyles = rarezeStyleFactory(
  (theme) => {
    // Derived from the same background that the shared sheet gives its cards, so both must change
    // together.
    const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6);
    // The const assertion keeps textAlign as the literal 'center' instead of a plain string.
    const centred = { paddingHorizontal: theme.DEFAULT_PADDING, textAlign: 'center' } as const;
    return {
      content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center' },
      sensorIcon: { fontSize: theme.ICON_SIZE_XLARGE, color: theme.MAIN_COLOR },
      headline: {
        ...theme.FONT_LIGHT,
        ...centred,
        fontSize: theme.FONT_SIZE_LARGE,
        color,
        paddingTop: theme.DEFAULT_PADDING,
      },
      description: {
        ...theme.FONT_REGULAR,
        ...centred,
        fontSize: theme.FONT_SIZE_SMALL,
        color,
        paddingTop: theme.DEFAULT_PADDING * 0.25,
      },
    };
  },
  [authBasePageStyles],
);
