/*
 * Builds the styles of the call's bottom tabs and of the panel above them. Besides styles it
 * returns three bare heights, which the component reads through `styleProp` to work out how far
 * the panel slides.
 */
import { rarezeStyleFactory } from '@/framework';

export const videoNavigationBarStyles = rarezeStyleFactory((theme) => {
  const NAVIGATION_BAR_HEIGHT = theme.DEFAULT_BUTTON_HEIGHT;
  // The tab row and a fully expanded panel fill the app's height together. With a height of 850
  // and a row of 50, the panel expands to 800, and its normal open height is 65% of that, 520.
  const EXPANDED_VIEW_HEIGHT = theme.APP_HEIGHT - NAVIGATION_BAR_HEIGHT;
  const padding = theme.DEFAULT_PADDING;
  return {
    NAVIGATION_BAR_HEIGHT,
    EXPANDED_VIEW_HEIGHT,
    OPEN_VIEW_HEIGHT: EXPANDED_VIEW_HEIGHT * 0.65,

    navigationContainer: { zIndex: 230, flexShrink: 1, justifyContent: 'flex-end' },
    selectedViewContainer: { flex: 1, overflow: 'hidden', backgroundColor: theme.WHITE_COLOR },
    selectedViewBody: { flex: 1 },

    titleBar: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: NAVIGATION_BAR_HEIGHT,
      paddingHorizontal: padding / 2,
    },
    titleBarExpanded: { marginTop: theme.DEFAULT_TOP_PADDING },
    titleBarStart: { flex: 1, alignItems: 'flex-start' },
    titleBarEnd: { flex: 1, alignItems: 'flex-end' },
    // A finger may miss the icon by a little.
    titleBarButton: { margin: -padding / 2, padding: padding / 2 },
    caption: { ...theme.FONT_SEMIBOLD, color: theme.MAIN_COLOR, fontSize: theme.XFONT_SIZE_MEDIUM },

    tabRow: { flexDirection: 'row', height: NAVIGATION_BAR_HEIGHT, backgroundColor: theme.GREY06_COLOR },
    tab: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      borderBottomWidth: 3,
      borderColor: 'transparent',
    },
    activeTab: { borderColor: theme.MAIN_COLOR },
    tabIcon: { color: theme.WHITE_COLOR, fontSize: theme.ICON_SIZE_MEDIUM },
    notificationBubble: {
      position: 'absolute',
      top: 7,
      left: 8,
      width: 17,
      height: 17,
      borderWidth: 1,
      borderColor: theme.GREY06_COLOR,
    },
  };
});
