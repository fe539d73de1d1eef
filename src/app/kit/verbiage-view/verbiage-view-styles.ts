/*
 * Holds two groups of styles: the first few entries dress the view's own containers and its plain
 * text, the others are looked up by name when the CSS of the page inside is made. Titles,
 * descriptions and buttons are copied from the sheets of the page header, the modal and the
 * button, so a change there also reaches practice texts.
 */
import { rarezeStyleFactory } from '@/framework';
import { buttonStyles } from '../button/button-styles';
import { genericModalStyles } from '../dialogs/generic-modal/generic-modal-styles';
import { pageHeaderStyles } from '../page-header/page-header-styles';

/**
 * The parameters after the theme follow the order of the last list: buttonStyles,
 * pageHeaderStyles, genericModalStyles. Reordering one without the other would mix up the sheets.
 */
export const verbiageViewStyles = rarezeStyleFactory(
  (theme, button, pageHeader, modal) => {
    const main = theme.MAIN_COLOR;
    // Text colours are computed against this contrast of the main colour. helpLink uses the pair
    // the other way round, with this as its text colour on the main colour.
    const background = theme.contrastColor(main);
    // Shared by the plain text view, the page's text and its paragraphs, which keeps their font
    // and size equal.
    const text = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL };
    // Headings differ in size alone, from h1 with FONT_SIZE_XMEGA down to h6 with FONT_SIZE_XTINY.
    const heading = (fontSize: number) => ({ ...theme.FONT_SEMIBOLD, fontSize });
    // The keys are a contract with page-rules.ts, which asks for them as strings. Renaming one
    // here means renaming it there, and p and h1 to h6 are selectors as well.
    return {
      VERTICAL_MARGIN: theme.DEFAULT_PADDING,
      webviewContainer: {
        flexGrow: 0,
        flexShrink: 1,
        flexBasis: 'auto',
        flexDirection: 'column',
        alignItems: 'stretch',
        backgroundColor: 'transparent',
        minHeight: 1,
      },
      webview: { flex: 1, backgroundColor: 'transparent', minHeight: 1 },
      textContainer: { flexShrink: 1 },
      textViewStyle: { ...text, color: theme.textColor(background), overflow: 'hidden' },

      // The rest is for the page inside.
      text,
      defaultText: { color: theme.textColor(background, 6) },
      authText: { color: main, desktop: { color: theme.textColor(background) } },
      link: { textDecorationLine: 'none', browser: { cursor: 'pointer' } },
      defaultLink: { color: main },
      // Links are underlined, since on the phone the text around them has the same colour.
      authLink: { color: main, textDecorationLine: 'underline', desktop: { color: theme.ALT2_COLOR } },
      helpLink: {
        textAlign: 'center',
        color: background,
        backgroundColor: main,
        paddingLeft: theme.DEFAULT_PADDING,
        paddingRight: theme.DEFAULT_PADDING,
        marginBottom: theme.DEFAULT_PADDING,
        lineHeight: theme.DEFAULT_BUTTON_HEIGHT,
        height: theme.DEFAULT_BUTTON_HEIGHT,
        borderRadius: theme.DEFAULT_BORDER_RADIUS,
      },
      pageTitleText: { ...pageHeader.pageTitleText },
      pageDescriptionText: { ...pageHeader.pageDescriptionText },
      modalTitleText: {
        ...modal.titleBarTitleText,
        paddingBottom: modal.titleBarTitle.paddingBottom,
        textAlign: 'center',
      },
      modalDescriptionText: { ...modal.contentText, textAlign: 'center' },
      button: {
        ...button.internalContainer,
        borderStyle: 'solid',
        borderRadius: theme.DEFAULT_BORDER_RADIUS,
        paddingLeft: theme.DEFAULT_PADDING * 0.5,
        paddingRight: theme.DEFAULT_PADDING * 0.5,
        display: 'inline-flex',
        browser: { cursor: 'pointer' },
      },
      defaultButton: { ...button.defaultInternalContainer },
      buttonText: { ...button.caption, ...button.defaultCaption },
      defaultButtonText: { ...button.defaultCaption },
      p: { ...text, margin: 0 },
      h1: heading(theme.FONT_SIZE_XMEGA),
      h2: heading(theme.FONT_SIZE_LARGE),
      h3: heading(theme.FONT_SIZE_XMEDIUM),
      h4: heading(theme.FONT_SIZE_SMALL),
      h5: heading(theme.FONT_SIZE_XXSMALL),
      h6: heading(theme.FONT_SIZE_XTINY),
      lightText: theme.FONT_LIGHT,
      normalText: theme.FONT_REGULAR,
      boldText: theme.FONT_SEMIBOLD,
      italicText: theme.FONT_ITALIC,
    };
  },
  [],
  [buttonStyles, pageHeaderStyles, genericModalStyles],
);
