/*
 * Builds the style sheet of a panel that lists visits, on top of the base styles of panels. The
 * factory takes the theme and derives its sizes from that theme's padding, fonts and screen width.
 * Entries under `desktop` and `mobile` refine a style for that kind of view. The empty states
 * share one centred layout, and their messages share one text style, so a change to either shows
 * in all of them.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const visitViewPanelStyles = rarezeStyleFactory(
  (theme) => {
    const padding = theme.DEFAULT_PADDING;
    // With text at 150 % the filters would leave no room for the list, so they can be scrolled away.
    const isTinyDesk = theme.SCREEN_WIDTH < 1000;
    // Both icons of an empty list take 0.7 of this size: at 100 they are drawn at 70.
    const epic = theme.FONT_SIZE_EPIC;
    // `as const` keeps 'center' a literal type, which a style needs; a plain object would widen it
    // to string.
    const centered = { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding } as const;
    const text = {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_XMEDIUM,
      color: theme.MAKO_COLOR,
      textAlign: 'center',
    } as const;
    // The two `isTinyDesk` entries belong together: the container scrolls, and the content keeps a
    // height of 240 instead of shrinking to nothing. A width of 999 gets both, a width of 1000
    // neither.
    return {
      // Its basis is nothing, so that the list scrolls inside the panel.
      container: {
        flexGrow: 1,
        flexShrink: 1,
        flexBasis: '0%',
        minWidth: 0,
        minHeight: 0,
        paddingVertical: 0,
        paddingHorizontal: 0,
        overflow: 'hidden',
        desktop: isTinyDesk ? { overflow: 'scroll' } : {},
      },
      contentContainer: {
        flex: 1,
        minHeight: 0,
        alignItems: 'stretch',
        justifyContent: 'center',
        desktop: isTinyDesk ? { minHeight: 240 } : {},
      },
      contentContainerWithVisits: { justifyContent: 'flex-start' },
      dataSourceList: { width: '100%', flexGrow: 1, flexShrink: 1, flexBasis: 0 },
      emptyRoomMessageContainer: centered,
      emptyRoomMessageIcon: { color: theme.MAIN_COLOR, fontSize: epic * 0.7, marginBottom: padding / 2 },
      emptyRoomMessageTitle: {
        ...theme.FONT_LIGHT,
        fontSize: theme.FONT_SIZE_HUGE,
        color: theme.FONT_ASPHALT,
        textAlign: 'center',
        paddingBottom: padding / 2,
      },
      emptyRoomMessageText: text,
      noItemsFoundContainer: centered,
      noItemsFoundIcon: { color: theme.MAIN_COLOR, fontSize: epic * 0.7, marginBottom: padding / 2 },
      noItemsFoundText: text,
      noItemsContainer: centered,
      noItemsImage: { width: 225, height: 225, desktop: { width: 450, height: 450, flexShrink: 1 } },
      dataSourcerSectionHeader: { backgroundColor: theme.GREY01_COLOR },
      sectionHeaderTitle: {
        ...theme.FONT_SEMIBOLD,
        color: theme.GREY04_COLOR,
        fontSize: theme.FONT_SIZE_XSMALL,
        paddingVertical: padding * 0.1,
        paddingHorizontal: padding * 1.3,
        mobile: { paddingHorizontal: padding * 0.666 },
      },
      awaitedRow: { mobile: { height: 125 }, desktop: { height: 96 } },
      loadingDataRow: { padding, alignItems: 'center', justifyContent: 'center' },
    };
  },
  [panelBaseStyles],
);
