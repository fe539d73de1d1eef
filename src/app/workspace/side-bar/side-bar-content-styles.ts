import { pagerBarStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const sideBarContentStyles = rarezeStyleFactory((theme, pagerBar) => {
  const barWidth = theme.DEFAULT_TAB_BAR_WIDTH;
  const pageWidth = theme.DEFAULT_SIDE_BAR_WIDTH - barWidth;
  const headerHeight = 132;
  const white = theme.contrastColor(theme.MAIN_COLOR);
  const bubble = {
    position: 'absolute',
    top: 8,
    right: 12,
    width: 24,
    height: 24,
    borderWidth: 2,
    borderColor: pagerBar.PAGER_BAR_BG_COLOR,
  } as const;
  return {
    sideBar: { width: theme.DEFAULT_SIDE_BAR_WIDTH },
    sideBarCollapsed: { width: barWidth },
    pageArea: { backgroundColor: white, borderLeftWidth: 1, borderColor: theme.DEFAULT_BORDER_COLOR },
    // The page keeps what was typed in it.
    pageAreaCollapsed: { display: 'none' },
    headerContainer: {
      height: headerHeight,
      justifyContent: 'center',
      paddingHorizontal: theme.DEFAULT_PADDING * 0.75,
      borderBottomWidth: 1,
      borderColor: theme.DEFAULT_BORDER_COLOR,
    },
    // A panel that fills it scrolls by itself; a longer one is scrolled by it.
    pageContainer: { flex: 1, overflowY: 'auto', overflowX: 'hidden' },
    spinner: { height: 240, alignItems: 'center', justifyContent: 'center' },

    tabBar: { width: barWidth },
    tabStyle: { height: barWidth * 0.9, paddingVertical: 0 },
    activeTabStyle: { backgroundColor: white },
    tabIconStyle: { fontSize: theme.FONT_SIZE_XXMEGA, color: theme.WHITE_COLOR },
    activeTabIconStyle: { color: theme.MAIN_COLOR },
    notificationBubble: bubble,
    notificationBubbleActive: { borderColor: white },

    // Below the person's card: a dialog about a patient is never seen without their name.
    modalManager: { top: headerHeight, right: barWidth, left: 1, backgroundColor: white },
    containerModalOverride: {
      width: pageWidth - 1,
      minWidth: 0,
      maxWidth: pageWidth,
      borderWidth: 0,
      borderRadius: 0,
    },
  };
}, pagerBarStyles);
