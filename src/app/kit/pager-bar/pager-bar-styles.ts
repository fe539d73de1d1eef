/*
 * Builds the look of a tab bar from the theme, for a row as well as a column. Base keys such as
 * tabButton stand beside keys for a direction or for the active state, and the bar combines those
 * that fit a tab. The background and the two text tints are worked out once, so that bar, tabs and
 * tail agree.
 */
import { rarezeStyleFactory } from '@/framework';

export const pagerBarStyles = rarezeStyleFactory((theme) => {
  // Held above and below a horizontal tab, 3 + 3 = 6 in all. Both borders are transparent at first
  // and the active tab just colours the lower one, so choosing a tab moves nothing.
  const PAGER_BAR_TAB_BORDER_WIDTH = 3;
  const PAGER_BAR_BG_COLOR = theme.GREY06_COLOR;
  // The height of a row. A column is 20/19 as wide, rounded: 38 would give 40.
  const size = theme.DEFAULT_NAVIGATION_BAR_SIZE;
  // Spread last into tabButton, so its values win there, and used again for the active tab.
  const tab = {
    backgroundColor: PAGER_BAR_BG_COLOR,
    browser: { userSelect: 'none' },
    desktop: { minWidth: 0 },
  } as const;
  // For icons and captions at rest; the active tab's take `full` instead.
  const pale = theme.textColor(PAGER_BAR_BG_COLOR, 4);
  const full = theme.textColor(PAGER_BAR_BG_COLOR);
  return {
    PAGER_BAR_TAB_BORDER_WIDTH,
    /** Other sheets match it. */
    PAGER_BAR_BG_COLOR,
    container: {
      flex: 0,
      flexDirection: 'row',
      alignItems: 'stretch',
      justifyContent: 'flex-start',
      backgroundColor: PAGER_BAR_BG_COLOR,
    },
    horizontalContainer: { flexDirection: 'row', height: size },
    verticalContainer: { flexDirection: 'column', width: Math.round((size * 20) / 19) },
    // More tabs than fit can be scrolled to.
    tabContainer: { alignItems: 'stretch', flexShrink: 1, overflow: 'auto', scrollbarWidth: 'none' },
    horizontalTabContainer: { flexDirection: 'row' },
    verticalTabContainer: { flexDirection: 'column' },
    buttonContainer: {
      flex: 0,
      alignItems: 'stretch',
      justifyContent: 'center',
      browser: { cursor: 'pointer' },
    },
    tabButton: {
      padding: theme.DEFAULT_PADDING * 0.2,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 0,
      borderRadius: 0,
      ...tab,
    },
    tabButtonActive: tab,
    horizontalTabButton: {
      flexGrow: 1,
      flexDirection: 'column',
      paddingHorizontal: theme.DEFAULT_PADDING,
      borderTopWidth: PAGER_BAR_TAB_BORDER_WIDTH,
      borderBottomWidth: PAGER_BAR_TAB_BORDER_WIDTH,
      borderColor: 'transparent',
    },
    horizontalTabButtonActive: { borderBottomColor: theme.MAIN_COLOR },
    verticalTabButton: { flexDirection: 'column', paddingVertical: theme.DEFAULT_PADDING },
    tabIcon: { fontSize: theme.FONT_SIZE_LARGE, color: pale },
    tabIconActive: { color: full },
    // Above the caption, and not beside it.
    tabIconContainer: { paddingRight: 0 },
    tabCaption: { fontSize: theme.FONT_SIZE_SMALL, color: pale },
    tabCaptionActive: { color: full },
    tail: { flexGrow: 1, flexShrink: 1, justifyContent: 'flex-end', backgroundColor: PAGER_BAR_BG_COLOR },
  };
});
