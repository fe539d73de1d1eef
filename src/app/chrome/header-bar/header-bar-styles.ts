/*
 * Builds the styles of the header bar for phones and for wide views, and those of the flow steps
 * beneath it. Nearly all sizes derive from the theme's bar height and padding, and the colours
 * from its main colour, so a change of theme moves them together. The strip of steps is placed
 * absolutely at the bottom, and `headerContainerWithSteps` leaves a margin of the same height for
 * it; the two must stay equal or the strip covers the header row.
 */
import { FILL, rarezeStyleFactory } from '@/framework';

/**
 * Width and height of a marker. Half of it, 10, is the corner radius, which makes the marker a
 * circle.
 */
const STEP_MARKER_SIZE = 20;

export const headerBarStyles = rarezeStyleFactory((theme) => {
  // On a phone this is also the least width of both side areas. The menu button is lower by the
  // top padding that such an area adds: with a height of 60 and a padding of 10 it is 50 high, and
  // the two add up to 60 again.
  const height = theme.DEFAULT_HEADER_BAR_HEIGHT;
  // The unit for the gaps. With a padding of 20, a screen 1199 wide gets 20 at the sides of the
  // header and gaps of 10 between the actions, and one 1200 wide gets 40 and 20.
  const padding = theme.DEFAULT_PADDING;
  // The bar's own background on phones and desktops.
  const contrast = theme.contrastColor(theme.MAIN_COLOR);
  // Counterpart of `contrast`. The strip of steps has a faded form of it as background, and the
  // check on a finished marker takes its text colour from it.
  const inverse = theme.inverseContrastColor(theme.MAIN_COLOR);
  // For steps that are neither active nor complete: the border of the number, the icon and the
  // caption. The active and complete styles replace it with the main colour.
  const stepColor = theme.blendColors(contrast, theme.transparentColor(inverse, 0.66));
  // Half of a small desk can be the side bar's.
  const isSmallDesk = theme.SCREEN_WIDTH < 1200;
  // Spread into the side areas and the title area, so that all three start at the same height. `as
  // const` keeps 'center' a literal type instead of widening it to `string`.
  const area = { justifyContent: 'center', paddingTop: theme.DEFAULT_TOP_PADDING } as const;
  // One object for the wrapper, the picture and the gradient, so their heights cannot drift apart.
  const background = { height };
  // The step container styles are looked up by names that the flow steps put together, so a search
  // for a full name may not find its use. That is also why two of them are there although they are
  // empty.
  return {
    // ---------------------------------------------------------------- on a phone
    mobileContainer: {
      flex: 0,
      flexDirection: 'row',
      alignItems: 'stretch',
      justifyContent: 'space-between',
      minHeight: height,
      borderBottomWidth: 1,
      borderBottomColor: theme.DEFAULT_BORDER_COLOR,
      backgroundColor: contrast,
    },
    mobileContainerBehindDrawer: {
      borderBottomColor: 'rgba(0, 0, 0, 0.83)',
      mobile_browser: { borderBottomColor: 'rgba(0, 0, 0, 0.89)' },
    },
    // Both sides have the same width, so that the title stands in the middle whatever they hold. Large letters need more.
    mobileButtonArea: { ...area, flexShrink: 0, minWidth: height },
    // "Cancelar" is a long word.
    mobileWideButtonArea: { minWidth: height * 1.4 },
    mobileLink: { flex: 1, alignSelf: 'stretch', justifyContent: 'flex-start', paddingLeft: padding * 0.6 },
    mobileMenuButton: { width: height, height: height - theme.DEFAULT_TOP_PADDING },
    mobileMenuIcon: { fontSize: 26 },
    mobileTitleArea: { ...area, flex: 1, alignItems: 'center' },
    mobileTitle: {
      ...theme.FONT_SEMIBOLD,
      fontSize: theme.FONT_SIZE_XXMEDIUM,
      lineHeight: theme.FONT_SIZE_XXMEDIUM * 1.25,
      textAlign: 'center',
    },
    subject: {
      fontSize: theme.FONT_SIZE_XSMALL,
      color: theme.GREY05_COLOR,
      textAlign: 'center',
      desktop: { ...theme.FONT_SEMIBOLD, flexGrow: 1, textAlign: 'left', fontSize: theme.FONT_SIZE_SMALL },
    },
    drawerOverlay: {
      ...FILL,
      bottom: -1,
      zIndex: 301,
      opacity: 0.8,
      backgroundColor: theme.DRAWER_OVERLAY_COLOR,
    },

    // ---------------------------------------------------------------- in a wide view
    container: { flex: 0, flexDirection: 'column', alignItems: 'stretch' },
    defaultBackground: background,
    defaultBackgroundImage: background,
    defaultBackgroundGradient: background,
    headerContainer: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      minHeight: height,
      paddingHorizontal: isSmallDesk ? padding : padding * 2,
      desktop: { backgroundColor: contrast },
    },
    headerContainerWithSteps: { marginBottom: theme.DEFAULT_PROGRESS_STEPS_HEIGHT },
    largeHeaderContainer: { marginBottom: padding * 3 },
    logoContainer: { flex: 0, paddingRight: padding },
    logoImageContainer: { flex: 0, height: 'auto' },
    logoImage: { width: 110, height: 33, desktop: { width: 'auto', minWidth: 110 } },
    // Beside the side bar, long names give way.
    actions: {
      flexShrink: 1,
      flexDirection: 'row',
      alignItems: 'center',
      gap: isSmallDesk ? padding / 2 : padding,
    },

    // ---------------------------------------------------------------- steps of a flow
    stepsContainer: {
      position: 'absolute',
      right: 0,
      bottom: 0,
      left: 0,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      height: theme.DEFAULT_PROGRESS_STEPS_HEIGHT,
      backgroundColor: theme.fadedColor(inverse),
    },
    step: { minWidth: 200, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
    stepBaseIconContainer: {
      flex: 0,
      width: STEP_MARKER_SIZE,
      height: STEP_MARKER_SIZE,
      borderRadius: STEP_MARKER_SIZE / 2,
      marginRight: padding * 0.25,
      alignItems: 'center',
      justifyContent: 'center',
    },
    stepIconContainer: {},
    stepNumberContainer: { borderWidth: 1, borderColor: stepColor },
    activeStepIconContainer: {},
    activeStepNumberContainer: { borderWidth: 2, borderColor: theme.MAIN_COLOR },
    completeStepIconContainer: { backgroundColor: theme.MAIN_COLOR },
    completeStepNumberContainer: { borderWidth: 0, backgroundColor: theme.MAIN_COLOR },
    stepIcon: { fontSize: theme.FONT_SIZE_SMALL, color: stepColor },
    activeStepIcon: { color: theme.MAIN_COLOR },
    completeStepIcon: { fontSize: theme.FONT_SIZE_XTINY, color: theme.textColor(inverse) },
    stepCaption: { fontSize: theme.FONT_SIZE_XSMALL, color: stepColor },
    activeStepCaption: { ...theme.FONT_SEMIBOLD, color: theme.MAIN_COLOR },
    completeStepCaption: { color: theme.MAIN_COLOR },
  };
});
