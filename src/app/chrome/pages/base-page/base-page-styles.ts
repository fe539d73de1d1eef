import { FILL, rarezeStyleFactory, type StyleRules } from '@/framework';
import { sceneStyles } from '../scene/scene-styles';

/** On wide views a page's title stands at one height, with a button beside it or without. */
export const wideHeaderStyles = (padding: number) =>
  ({
    headerContainer: {
      desktop: {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        minHeight: 40 + padding,
        paddingHorizontal: padding,
        paddingBottom: padding,
      },
    },
    pageHeader: { desktop: { paddingBottom: 0 } },
    pageTitleText: { desktop: { textAlign: 'left' } },
    headerButtonContainer: { desktop: { paddingVertical: 0 } },
  }) as const;

/** The containers of both layouts, and what the pages on them share. */
export const basePageStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const grow: StyleRules = { flexGrow: 1 };
  const background = theme.contrastColor(theme.MAIN_COLOR);
  const light: StyleRules = { ...theme.FONT_LIGHT, color: theme.textColor(background, 4) };
  const value: StyleRules = { ...theme.FONT_REGULAR, color: theme.MAIN_COLOR };
  const fixed = {
    overflow: 'hidden',
    flexGrow: 1,
    flexShrink: 1,
    minHeight: 0,
    minWidth: 0,
    desktop: { flexBasis: '0%' },
  } as const;
  return {
    /** Makes a page exactly as tall as the screen. A sheet merges it into its own entries. */
    FULL_PAGE_NO_SCROLLING: {
      basePage: fixed,
      basePageContainer: fixed,
      pageContainer: fixed,
      pageStyle: fixed,
      mainContainer: fixed,
      mainColumn: fixed,
    },
    basePage: grow,
    basePageContainer: grow,
    pageContainer: grow,
    // As tall as its content at least: the page scrolls as a whole unless it is made not to.
    pageRootContainer: {
      flexDirection: 'column',
      justifyContent: 'flex-start',
      desktop: { flexGrow: 1, flexShrink: 0 },
    },
    mainContainer: {
      flexDirection: 'column',
      flexGrow: 0,
      desktop: { flexDirection: 'row', flexGrow: 1 },
    },
    leftColumn: { flexGrow: 0.2, flexShrink: 0.2, flexBasis: 0 },
    rightColumn: {
      flexGrow: 0.6,
      flexShrink: 0.6,
      flexBasis: 0,
      padding,
      marginBottom: padding * 2.75,
      backgroundColor: 'rgba(0, 170, 179, 0.2)',
    },
    mainColumn: {
      alignItems: 'center',
      desktop: { flexGrow: 1, flexBasis: 0, paddingTop: padding * 0.75 },
    },
    mainContextRoot: {
      flexDirection: 'column',
      flexGrow: 1,
      alignItems: 'stretch',
      justifyContent: 'flex-start',
    },
    pageButtonsContextRoot: { flexGrow: 0 },
    pageBackgroundContainerStyle: { top: 0 },

    center: { alignItems: 'center', justifyContent: 'center' },
    waitingForm: {
      ...FILL,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: 'rgba(255,255,255,0.5)',
    },
    informationTitle: { ...light, fontSize: theme.FONT_SIZE_SMALL },
    informationSmallDescription: { ...light, fontSize: theme.FONT_SIZE_XSMALL },
    informationSmallValue: { ...value, fontSize: theme.FONT_SIZE_XSMALL },
    informationLarge: { ...light, fontSize: theme.FONT_SIZE_MEDIUM },
    informationLargeDescription: { ...light, fontSize: theme.FONT_SIZE_MEDIUM },
    informationLargeValue: { ...value, fontSize: theme.FONT_SIZE_MEDIUM },
  };
}, sceneStyles);
