/*
 * Holds the looks of a paged list's parts: the list, what stands in place of its rows, separators,
 * section headers, the failure line and rows still awaited. The DataSource mixin asks for these
 * entries by key, so a key renamed here, `dataSourcerSectionHeader` included, has to be renamed
 * there too.
 */
import { rarezeStyleFactory } from '@/framework';

/** How a paged list looks unless its component's own sheet says otherwise. */
export const dataSourceStyles = rarezeStyleFactory((theme) => {
  // Fills the section headers and is also the base of both text colours, so a change here moves
  // text and ground together.
  const background = theme.contrastColor(theme.MAIN_COLOR);
  return {
    dataSourceList: { flexGrow: 1, flexShrink: 1, alignSelf: 'stretch' },
    dataSourceEmptyList: {
      minHeight: theme.DEFAULT_ROW_HEIGHT,
      padding: theme.DEFAULT_PADDING,
      alignItems: 'center',
      justifyContent: 'center',
    },
    dataSourceEmptyListIcon: { color: theme.MAIN_COLOR, fontSize: theme.ICON_SIZE_HUGE },
    dataSourceEmptyListText: {
      ...theme.FONT_REGULAR,
      fontSize: theme.DEFAULT_FONT_SIZE,
      color: theme.textColor(background, 6),
      textAlign: 'center',
    },
    listRowSeparator: { height: 1, backgroundColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
    dataSourcerSectionHeader: { backgroundColor: background },
    sectionHeaderTitle: {
      ...theme.FONT_SEMIBOLD,
      fontSize: theme.FONT_SIZE_XSMALL,
      color: theme.textColor(background, 5),
      paddingVertical: theme.DEFAULT_PADDING * 0.25,
      paddingHorizontal: theme.DEFAULT_PADDING * 0.5,
    },
    dataSourceFailure: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'center',
      columnGap: theme.DEFAULT_PADDING / 2,
      padding: theme.DEFAULT_PADDING / 3,
    },
    awaitedRow: { height: theme.DEFAULT_ROW_HEIGHT, backgroundColor: theme.GREY01_COLOR, opacity: 0.4 },
    loadingDataRow: { padding: theme.DEFAULT_PADDING, alignItems: 'center', justifyContent: 'center' },
  };
});
