/*
 * Derives the looks of the menu and of its rows from the theme. `PopupMenu` and `PopupMenuItem`
 * share this one sheet, so a change to an entry can show in both. The row height and the
 * background are worked out once and reused below, which keeps rows of different kinds in step.
 */
import { rarezeStyleFactory } from '@/framework';

export const popupMenuStyles = rarezeStyleFactory((theme) => {
  // The popup's bubble derives its colour by the same expression; if only one of them changes, the
  // menu stands out from the bubble around it. The caption colours are also computed against this
  // value.
  const background = theme.contrastColor(theme.MAIN_COLOR);
  // A theme row height of 60 gives 30. Plain items have exactly this height, while extended ones
  // take it as their minimum and grow with their text.
  const MENU_ITEM_HEIGHT = theme.DEFAULT_ROW_HEIGHT / 2;
  // With rows of 30, eight fit whole and a ninth is cut. The popup's vertical padding comes on top
  // of this limit.
  const MAX_MENU_HEIGHT = 250;
  return {
    MENU_ITEM_HEIGHT,
    MAX_MENU_HEIGHT,

    container: {
      maxHeight: MAX_MENU_HEIGHT,
      flexGrow: 0,
      flexDirection: 'column',
      backgroundColor: background,
    },
    contentContainer: {
      flexGrow: 0,
      flexShrink: 1,
      flexDirection: 'column',
      alignItems: 'stretch',
      padding: 0,
      margin: 0,
      overflow: 'hidden',
    },
    dataSourceList: { flexGrow: 0, flexShrink: 1 },
    loadingContainer: { padding: theme.DEFAULT_PADDING * 0.5, alignItems: 'center' },
    // Items part themselves where they want to.
    listRowSeparator: { height: 0 },

    item: {
      flexShrink: 0,
      height: MENU_ITEM_HEIGHT,
      paddingHorizontal: theme.DEFAULT_PADDING * 0.5,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'flex-start',
    },
    itemHovered: { desktop: { backgroundColor: theme.GREY01_COLOR } },
    itemFocussed: { backgroundColor: theme.GREY01_COLOR },
    itemSelected: { backgroundColor: theme.fadedColor(theme.MAIN_COLOR, 0.1) },
    itemDisabled: { browser: { cursor: 'auto' } },
    itemIconContainer: { width: 52 },
    itemIcon: { fontSize: theme.FONT_SIZE_XHUGE, paddingHorizontal: theme.DEFAULT_PADDING * 0.3125 },
    itemCaption: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_XXMEDIUM,
      color: theme.textColor(background, 6),
      paddingRight: theme.DEFAULT_PADDING * 0.5,
      desktop: { whiteSpace: 'nowrap' },
    },
    itemCaptionDisabled: { color: theme.textColor(background, 3) },
    itemExtendedContainer: { flexShrink: 1, paddingVertical: theme.DEFAULT_PADDING * 0.25 },
    itemExtendedHeader: {
      ...theme.FONT_SEMIBOLD,
      desktop: { whiteSpace: 'normal' },
      mobile: { textAlign: 'center' },
    },
    itemExtendedDescription: { desktop: { whiteSpace: 'normal' }, mobile: { textAlign: 'center' } },
    itemExtendedSeparator: {
      height: 'auto',
      minHeight: MENU_ITEM_HEIGHT,
      borderBottomWidth: 1,
      borderColor: theme.DEFAULT_BORDER_COLOR,
    },

    popupInternalContainer: { paddingVertical: theme.DEFAULT_PADDING * 0.5, paddingHorizontal: 0 },
  };
});
