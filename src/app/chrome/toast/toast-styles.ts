/*
 * Styles for the toast band, its text and its buttons, in a variant for each message type. The
 * component builds the variant names from the type, for instance 'toast' plus 'Error', so the
 * names here must keep that spelling. A new type needs an entry for the band, the text and the
 * button border.
 */
import { rarezeStyleFactory } from '@/framework';

export const toastStyles = rarezeStyleFactory((theme) => {
  // The top padding is added to the band's minimum height, the text, the close button and the
  // action button alike, so the colour reaches the top edge while the content stays below it. With
  // a toast height of 60 and a top padding of 20, the band is at least 80 high.
  const padding = theme.DEFAULT_PADDING;
  // Held in a constant because it is exported with the sheet and also sets the font size of both
  // close icons, which therefore stay equal.
  const TOAST_CLOSE_BUTTON_SIZE = theme.ICON_SIZE_XSMALL;
  return {
    TOAST_CLOSE_BUTTON_SIZE,
    TOAST_TEXT_COLOR: theme.contrastColor(theme.MAIN_COLOR),
    TOAST_BLACK_COLOR: theme.BLACK_COLOR,

    container: { overflow: 'hidden' },
    containerWithPointerCursor: { browser: { cursor: 'pointer' } },

    toast: {
      flexDirection: 'row',
      alignItems: 'center',
      overflow: 'hidden',
      minHeight: theme.DEFAULT_TOAST_HEIGHT + theme.DEFAULT_TOP_PADDING,
    },
    toastError: { backgroundColor: theme.ERROR_COLOR },
    toastWarning: { backgroundColor: theme.WARNING_COLOR },
    toastIssue: { backgroundColor: theme.ISSUE_COLOR },
    toastSuccess: { backgroundColor: theme.SUCCESS_COLOR },
    toastInfo: { backgroundColor: theme.GREY06_COLOR },

    textContainer: {
      flex: 5,
      paddingHorizontal: padding * 0.6,
      paddingTop: Math.floor(padding * 0.25) + theme.DEFAULT_TOP_PADDING,
      paddingBottom: Math.floor(padding * 0.25),
    },
    text: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL },
    textError: { color: theme.ERROR_TEXT_COLOR },
    textWarning: { color: theme.BLACK_COLOR },
    textIssue: { color: theme.ISSUE_TEXT_COLOR },
    textSuccess: { color: theme.SUCCESS_TEXT_COLOR },
    textInfo: { color: theme.WHITE_COLOR },

    closeButton: {
      width: theme.DEFAULT_TOAST_HEIGHT,
      height: theme.DEFAULT_TOAST_HEIGHT,
      marginTop: theme.DEFAULT_TOP_PADDING,
    },
    closeIcon: { fontSize: TOAST_CLOSE_BUTTON_SIZE, color: theme.ISSUE_TEXT_COLOR },
    closeIconWarning: { fontSize: TOAST_CLOSE_BUTTON_SIZE, color: theme.BLACK_COLOR },

    // A long caption wraps: it must not push the message away.
    actionButton: {
      flexShrink: 1,
      maxWidth: '45%',
      paddingTop: theme.DEFAULT_TOP_PADDING,
      paddingRight: padding * 0.6,
    },
    actionButtonInternalContainer: {
      minWidth: 0,
      minHeight: 44,
      paddingVertical: 0,
      paddingHorizontal: padding * 0.6,
      borderWidth: theme.DEFAULT_BORDER_WIDTH,
      backgroundColor: 'transparent',
    },
    actionButtonInternalContainerError: { borderColor: theme.ERROR_TEXT_COLOR },
    actionButtonInternalContainerWarning: { borderColor: theme.ISSUE_TEXT_COLOR },
    actionButtonInternalContainerIssue: { borderColor: theme.ISSUE_TEXT_COLOR },
    actionButtonInternalContainerSuccess: { borderColor: theme.SUCCESS_TEXT_COLOR },
    actionButtonInternalContainerInfo: { borderColor: theme.WHITE_COLOR },
    buttonCaption: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL },
  };
});
