/*
 * Turns the theme into the style sheet of the sign-in page, for both the narrow view and the
 * desktop card. The sheet is built on top of the shared styles of the sign-in pages, and values
 * under `mobile` or `desktop` hold for that view only.
 */
import { rarezeStyleFactory } from '@/framework';
import { authBasePageStyles } from '../auth-base/auth-base-styles';

export const loginPageStyles = rarezeStyleFactory(
  (theme) => {
    // Gaps are parts of this one value, so they scale with the theme: a padding of 20 leaves 10
    // under the card's title and 20 under its logo.
    const padding = theme.DEFAULT_PADDING;
    // One colour for both the card's title and the support text, so the two stay alike.
    const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 4);
    return {
      pageStyle: { mobile: { alignSelf: 'stretch', flexGrow: 1 }, desktop: { height: 640 } },
      cardTitle: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_MEDIUM,
        textAlign: 'center',
        color,
        paddingBottom: padding * 0.5,
      },
      cardText: { paddingBottom: padding * 0.5 },
      cardIcon: { fontSize: 45, color: theme.MAIN_COLOR, paddingBottom: padding * 0.5 },
      cardLogo: { height: 'auto', paddingBottom: padding },
      forgotPassword: { desktop: { justifyContent: 'flex-end', paddingHorizontal: 0 } },
      poweredBy: { width: 154, height: 27.874, alignSelf: 'center', marginTop: padding * 0.5 },

      supportContainer: {
        flexGrow: 1,
        alignItems: 'center',
        justifyContent: 'flex-end',
        paddingHorizontal: padding,
        paddingBottom: padding,
        desktop: { flexGrow: 0, paddingBottom: 0, paddingTop: padding },
      },
      supportText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, textAlign: 'center', color },
      supportNumber: {
        fontSize: theme.FONT_SIZE_XSMALL,
        color: theme.MAIN_COLOR,
        textDecorationLine: 'underline',
      },
    };
  },
  [authBasePageStyles],
);
