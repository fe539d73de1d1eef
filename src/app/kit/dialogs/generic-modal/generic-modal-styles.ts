/*
 * Computes the look of the generic modal from the theme, on top of the base modal's styles: title
 * bar, close button, content, button rows and error message. Some measures are worked out first
 * because several styles must agree on them. Besides style records it returns plain numbers, of
 * which the component reads the spacing of the rows with `styleProp`.
 */
import { rarezeStyleFactory } from '@/framework';
import { modalStyles } from '../modal/modal-styles';

export const genericModalStyles = rarezeStyleFactory((theme) => {
  // Many insets are fractions of this. With 16, the title has 8 above and 4 below, the content 12
  // below, and button rows lie 8 apart off mobile. On mobile that gap is 1 and shows the border
  // colour as a thin line.
  const padding = theme.DEFAULT_PADDING;
  // Title and content text take their colour from this background, so both follow the theme's main
  // colour.
  const background = theme.contrastColor(theme.MAIN_COLOR);
  const color = theme.textColor(background, 6);
  // Used for the close button's box and for the title's side padding, so a change keeps the two in
  // step.
  const TITLE_BAR_BUTTON_SIZE = 30;
  // Gap between the close button and the modal's corner. With a padding of 16 it is 3, so a title
  // beside the button gets 3 + 30 = 33 on both sides: it clears the button and stays centred.
  const CLOSE_BUTTON_INSET = padding * 0.1875;
  // What the visible box and its inset lack to the height of a normal button. With a height of 44
  // this is 44 - 30 - 3 = 11, so the pressable area measures 11 + 30 + 3 = 44 each way. A button
  // height below box plus inset would make it negative.
  const touchMargin = theme.DEFAULT_BUTTON_HEIGHT - TITLE_BAR_BUTTON_SIZE - CLOSE_BUTTON_INSET;
  return {
    MODAL_BUTTON_VERTICAL_SPACING: theme.IS_MOBILE ? 1 : Math.round(padding * 0.5),
    TITLE_BAR_BUTTON_SIZE,

    container: { mobile: { maxWidth: theme.SCREEN_WIDTH - padding } },
    titleBar: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      browser: { userSelect: 'none' },
    },
    titleBarTitle: {
      flexShrink: 1,
      flexDirection: 'column',
      alignItems: 'center',
      paddingHorizontal: padding,
      paddingTop: padding * 0.5,
      paddingBottom: padding * 0.25,
    },
    titleBarTitleBesideButton: { paddingHorizontal: CLOSE_BUTTON_INSET + TITLE_BAR_BUTTON_SIZE },
    titleBarTitleError: { paddingTop: padding * 0.25 },
    titleBarTitleText: {
      ...theme.FONT_LIGHT,
      fontSize: theme.FONT_SIZE_XMEDIUM,
      textAlign: 'center',
      color,
      desktop: { fontSize: theme.FONT_SIZE_XXLARGE },
    },
    titleBarTitleIcon: {
      fontSize: theme.FONT_SIZE_XMEDIUM,
      color: theme.MAIN_COLOR,
      desktop: { fontSize: theme.FONT_SIZE_XXLARGE },
    },
    titleBarTitleIconContainer: {},
    // Larger than it looks, for fingers.
    closeButton: {
      position: 'absolute',
      top: 0,
      right: 0,
      paddingTop: CLOSE_BUTTON_INSET,
      paddingRight: CLOSE_BUTTON_INSET,
      paddingBottom: touchMargin,
      paddingLeft: touchMargin,
    },
    closeButtonInternalContainer: {
      width: TITLE_BAR_BUTTON_SIZE,
      height: TITLE_BAR_BUTTON_SIZE,
      minWidth: 0,
      minHeight: 0,
      borderWidth: 0,
      borderRadius: 0,
      paddingVertical: 0,
      paddingHorizontal: 0,
    },
    closeButtonIcon: {
      fontSize: theme.FONT_SIZE_TINY,
      color: theme.inverseContrastColor(theme.MAIN_COLOR),
    },

    contentContainer: { flexShrink: 1, paddingHorizontal: padding, paddingBottom: padding * 0.75 },
    contentScrollView: { flexGrow: 0, flexShrink: 1, maxHeight: theme.MAX_DIALOG_CONTENT_HEIGHT },
    // Plain content is not meant to scroll, but a text that is too long for a small phone can still be read.
    contentPlainView: { flexShrink: 1, maxHeight: theme.MAX_DIALOG_CONTENT_HEIGHT, overflow: 'auto' },
    contentScrollContainer: { flexDirection: 'column', alignItems: 'center' },
    contentText: { ...theme.FONT_REGULAR, fontSize: theme.DEFAULT_FONT_SIZE, color },
    contentTextSemibold: { ...theme.FONT_SEMIBOLD, fontSize: theme.DEFAULT_FONT_SIZE, color },

    buttonGroupContainer: {
      alignItems: 'stretch',
      desktop: { paddingHorizontal: padding, paddingBottom: padding },
      mobile: { borderTopWidth: 1, borderColor: theme.DEFAULT_BORDER_COLOR },
    },
    // Page headers have a style of this name, too.
    buttonContainer: { flex: 0, alignItems: 'stretch', justifyContent: 'center' },
    buttonGroupContainerSpacer: { mobile: { backgroundColor: theme.DEFAULT_BORDER_COLOR } },
    buttonContainerSpacer: { mobile: { backgroundColor: theme.DEFAULT_BORDER_COLOR } },
    button: { minWidth: 120, mobile: { minWidth: 40, flex: 1 } },
    buttonInternalContainer: {
      mobile: {
        borderWidth: 0,
        // Shows only around a caption of several lines.
        paddingVertical: padding * 0.25,
        paddingHorizontal: padding * 0.25,
        minHeight: Math.floor(theme.DEFAULT_BUTTON_HEIGHT * 0.9),
      },
    },

    errorMessage: {
      // A long message wraps, and doesn't widen the modal.
      width: 0,
      minWidth: '100%',
      paddingTop: padding * 0.75,
      paddingHorizontal: padding * 0.75,
      color: theme.ERROR_COLOR,
      textAlign: 'center',
    },
  };
}, modalStyles);
