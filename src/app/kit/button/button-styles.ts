/*
 * Turns a theme into the style table from which the button picks its entries. Colours and
 * fragments that several entries share are worked out first, and the returned object then combines
 * them. Plain names such as `container` or `caption` hold what all themes have in common, while
 * prefixed ones carry the colours of one theme, some with a suffix for a state, such as
 * `darkCaptionDisabled`.
 */
import { FILL, rarezeStyleFactory } from '@/framework';

export const buttonStyles = rarezeStyleFactory((theme) => {
  const main = theme.MAIN_COLOR;
  // Background of the white, cancel and error buttons, and the base of the faded colours of a
  // disabled dark one.
  const contrast = theme.contrastColor(main);
  // Background of the cancel and error buttons while they have the focus.
  const blended = theme.blendColors(contrast, theme.transparentColor(main));
  // One object serves captions and icons of several disabled themes, so a change here reaches them
  // all.
  const pale = { color: theme.textColor(theme.GREY02_COLOR, 3) };
  // Also the base of cancel and error. The error entry spreads it first and sets `borderColor`
  // afterwards, so its own border colour wins.
  const white = {
    borderWidth: theme.DEFAULT_BORDER_WIDTH,
    borderColor: main,
    backgroundColor: contrast,
  };
  // The border takes the colour of the fill: it can't be seen, yet it still takes up its width, so
  // filled and outlined buttons are equally large.
  const filled = (color: string) => ({ borderColor: color, backgroundColor: color });
  // Sits on the inner box, where it overrides the pointer cursor inherited from `container`.
  // Spreading it replaces a whole `browser` object, so it must not follow an entry that has other
  // `browser` settings.
  const closed = { browser: { cursor: 'auto' } } as const;
  // Sets no border colour of its own.
  const whiteDisabled = { backgroundColor: theme.GREY02_COLOR, ...closed };

  // `linkInternalContainer` has no theme in its name because the button adds it after the themed
  // entries, whose border and fill it takes away.
  return {
    container: {
      flex: 0,
      maxWidth: '100%',
      flexDirection: 'column',
      alignItems: 'stretch',
      justifyContent: 'center',
      browser: { cursor: 'pointer', userSelect: 'none' },
      // The inner box shows the focus.
      desktop: { outlineStyle: 'none' as 'solid' },
    },
    internalContainer: {
      borderWidth: theme.DEFAULT_BORDER_WIDTH,
      borderColor: 'transparent',
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
      minHeight: theme.DEFAULT_BUTTON_HEIGHT,
      paddingVertical: theme.DEFAULT_PADDING * 0.25,
      paddingHorizontal: theme.DEFAULT_PADDING * 0.5,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      desktop: { minWidth: theme.DEFAULT_BUTTON_WIDTH },
    },
    internalContainerFocussed: {
      desktop: { outlineStyle: 'dashed', outlineWidth: 2, outlineOffset: 1, outlineColor: main },
    },
    caption: {
      ...theme.FONT_REGULAR,
      // A long caption wraps, but never within a word.
      flexShrink: 1,
      minWidth: 'min-content' as 'auto',
      fontSize: theme.DEFAULT_FONT_SIZE,
      textAlign: 'center',
      browser: { userSelect: 'none' },
    },
    icon: {
      fontSize: theme.DEFAULT_BUTTON_ICON_SIZE,
      textAlign: 'center',
      browser: { userSelect: 'none' },
    },
    iconContainer: {},
    leftIconContainer: {},
    rightIconContainer: {},
    leftIconContainerWithCaption: { paddingRight: theme.DEFAULT_PADDING * 0.25 },
    rightIconContainerWithCaption: { paddingLeft: theme.DEFAULT_PADDING * 0.25 },
    hiddenCaption: { opacity: 0 },
    waitingSpinnerContainer: {
      flex: 0,
      ...FILL,
      alignItems: 'center',
      justifyContent: 'center',
    },

    defaultInternalContainer: filled(main),
    defaultInternalContainerDisabled: { ...filled(theme.CONCRETE_COLOR), ...closed },
    defaultCaption: { color: theme.textColor(main) },
    defaultIcon: { color: theme.textColor(main) },
    defaultCaptionDisabled: { color: theme.MERCURY_COLOR },
    defaultIconDisabled: { color: theme.ALUMINIUM_COLOR },

    whiteInternalContainer: white,
    whiteInternalContainerDisabled: whiteDisabled,
    whiteCaption: { color: main },
    whiteIcon: { color: main },
    whiteCaptionDisabled: pale,
    whiteIconDisabled: pale,

    darkInternalContainer: filled(theme.ALT1_COLOR),
    darkInternalContainerDisabled: { ...filled(theme.fadedColor(contrast, 0.2)), ...closed },
    darkCaption: { color: theme.textColor(theme.ALT1_COLOR) },
    darkIcon: { color: theme.textColor(theme.ALT1_COLOR) },
    darkCaptionDisabled: { color: theme.fadedColor(contrast, 0.3) },
    darkIconDisabled: pale,

    cancelInternalContainer: white,
    cancelInternalContainerDisabled: whiteDisabled,
    cancelInternalContainerFocussed: { backgroundColor: blended },
    cancelCaption: { color: theme.ERROR_COLOR },
    cancelIcon: { color: theme.ERROR_COLOR },
    cancelCaptionDisabled: pale,
    cancelIconDisabled: pale,

    errorInternalContainer: { ...white, borderColor: theme.ERROR_COLOR },
    errorInternalContainerDisabled: whiteDisabled,
    errorInternalContainerFocussed: { backgroundColor: blended },
    errorCaption: { color: theme.ERROR_COLOR },
    errorIcon: { color: theme.ERROR_COLOR },
    errorCaptionDisabled: pale,
    errorIconDisabled: pale,

    linkInternalContainer: { borderWidth: 0, backgroundColor: 'transparent' },
    defaultLinkCaption: { color: main },
    darkLinkCaption: { color: theme.ALT1_COLOR },
    whiteLinkCaption: { color: contrast },
    errorLinkCaption: { color: theme.ERROR_COLOR },
  };
});
