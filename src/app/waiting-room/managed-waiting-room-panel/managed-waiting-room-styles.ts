/*
 * Styles the tabbed waiting room: the panel around it, the pager inside and the bar that holds the
 * tabs. The panel's styles build on those of the base panel, while the other two take their
 * measures and colours from the theme. Entries under `desktop` and `mobile` apply to one kind of
 * display.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const managedWaitingRoomPanelStyles = rarezeStyleFactory(
  () => ({ container: { flexShrink: 1, flexBasis: 0, alignSelf: 'stretch', paddingHorizontal: 0 } }),
  [panelBaseStyles],
);

export const managedWaitingRoomPagerStyles = rarezeStyleFactory((theme) => ({
  filterBarContainer: {
    paddingBottom: theme.DEFAULT_PADDING / 3,
    borderBottomWidth: 1,
    borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
  },
}));

export const managedWaitingRoomPagerBarStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // Shared by the bar, both states of a tab button and the tail, so what lies behind shows
  // through. An active tab therefore differs by its bottom border and its caption, not by a
  // background.
  const clear = { backgroundColor: 'transparent' };
  return {
    container: clear,
    horizontalContainer: {
      height: theme.DEFAULT_NAVIGATION_BAR_SIZE * 0.75,
      mobile: { height: 48 },
    },
    horizontalTabContainer: { desktop: { marginLeft: padding * 1.3 }, mobile: { flexGrow: 1 } },
    buttonContainer: { desktop: { maxWidth: 300 }, mobile: { flexGrow: 1, minWidth: 0 } },
    tabButton: clear,
    tabButtonActive: clear,
    horizontalTabButton: {
      borderBottomColor: theme.GREY01_COLOR,
      paddingHorizontal: padding * 0.666,
      mobile: { minWidth: 0, paddingHorizontal: padding / 3 },
    },
    horizontalTabButtonActive: { borderBottomColor: theme.MAIN_COLOR },
    tabCaption: { ...theme.FONT_REGULAR, color: theme.GREY04_COLOR },
    tabCaptionActive: { ...theme.FONT_SEMIBOLD, color: theme.BLACK_COLOR },
    // Beside an open side bar the search gives way first: a tab that doesn't fit hides its count.
    tail: {
      ...clear,
      alignItems: 'flex-end',
      flexBasis: 280,
      flexShrink: 0,
      paddingHorizontal: padding,
      mobile: { display: 'none' },
    },
  };
});
