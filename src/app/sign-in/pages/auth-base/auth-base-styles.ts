/*
 * Builds the style sheet of the sign-in pages from the theme, on top of basePageStyles. One
 * background colour, the theme's contrast to its main colour, fills the plain page background and
 * the cards of wide views. Wide views also get a picture with a dark shade, and a row with white
 * welcome text beside the form's card. The sheet of the page that enables biometrics builds on
 * this one, so a renamed key or a changed value here can affect it as well.
 */
import { basePageStyles } from '@/app/chrome';
import { FILL, rarezeStyleFactory, type StyleRules } from '@/framework';

export const authBasePageStyles = rarezeStyleFactory(
  (theme) => {
    // messageText passes this same colour to textColor, so a change here moves that text's colour
    // along with the surfaces.
    const background = theme.contrastColor(theme.MAIN_COLOR);
    // Gaps and insets scale with this one value. With 16, areaContainer has a gap of 8, and its
    // side padding grows at 7.5% until it stops at 48 pixels.
    const padding = theme.DEFAULT_PADDING;
    // Shared by mainContextRoot and formCard, which differ in width. Both spread it after their
    // own width, so a width added here would override theirs.
    const card: StyleRules = {
      padding,
      borderRadius: theme.DEFAULT_BORDER_RADIUS * 2,
      backgroundColor: background,
      boxShadow: '0 12px 40px rgba(13, 37, 76, 0.35)',
    };
    return {
      // Wide views are dark here, so a page's content is a card.
      mainColumn: { desktop: { justifyContent: 'center' } },
      mainContextRoot: { desktop: { flexGrow: 0, width: 450, ...card } },
      accountPage: { mobile: { alignSelf: 'stretch' } },
      pageBackground: { ...FILL, backgroundColor: background },
      pageBackgroundImage: { ...FILL, width: '100%', height: '100%' },
      pageBackgroundWide: { backgroundColor: '#4A73B4' },
      pageBackgroundShade: {
        ...FILL,
        browser: {
          backgroundImage: 'linear-gradient(to bottom, rgba(13, 37, 76, 0.45), rgba(13, 37, 76, 0.9))',
        },
      },

      // On wide views: what the practice says, and the card with the form.
      areaContainer: {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        flexGrow: 1,
        alignSelf: 'center',
        width: '100%',
        maxWidth: 1405,
        gap: padding / 2,
        paddingHorizontal: `clamp(0px, 7.5%, ${padding * 3}px)`,
        paddingVertical: padding,
        backgroundColor: 'transparent',
        boxShadow: 'none',
      },
      welcomeColumn: { width: 500, flexShrink: 1, justifyContent: 'center' },
      welcomeText: {
        ...theme.FONT_LIGHT,
        fontSize: theme.FONT_SIZE_XMEGA,
        lineHeight: theme.FONT_SIZE_XMEGA * theme.FONT_HEIGHT_RATIO,
        textAlign: 'left',
        color: '#FFFFFF',
      },
      formCard: { width: 350, ...card },
      errorText: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_SMALL,
        textAlign: 'center',
        color: theme.ERROR_COLOR,
        paddingBottom: padding * 0.5,
      },
      successText: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_SMALL,
        textAlign: 'center',
        color: theme.SUCCESS_COLOR,
        paddingTop: padding * 0.5,
      },
      messageText: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_SMALL,
        textAlign: 'center',
        color: theme.textColor(background, 4),
      },

      // Keeps room for a message, so that the fields stay under the finger when one comes.
      messageContainer: { minHeight: 48, justifyContent: 'flex-end', paddingHorizontal: padding },
      buttons: { paddingVertical: padding, desktop: { paddingTop: padding * 0.5, paddingBottom: 0 } },
      button: { alignSelf: 'stretch' },
      switchCaption: { fontSize: theme.FONT_SIZE_XSMALL },
      rememberMeRow: {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        minHeight: theme.DEFAULT_FIELD_HEIGHT,
      },
    };
  },
  [basePageStyles],
);
