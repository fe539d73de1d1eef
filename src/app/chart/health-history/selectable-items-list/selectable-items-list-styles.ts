/*
 * Styles the header and the rows of the selectable list, which share one horizontal layout. Rows
 * are at least 52 high, but 40 on a desktop.
 */
import { rarezeStyleFactory } from '@/framework';

export const selectableItemsListStyles = rarezeStyleFactory((theme) => {
  const line = {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: theme.DEFAULT_PADDING,
  } as const;
  // The three entries in capitals are plain values, not styles: the component reads them through
  // styleProp for its icons.
  return {
    ICON_SIZE: theme.IS_MOBILE ? 25 : 16,
    ADD_COLOR: theme.SUCCESS_COLOR,
    REMOVE_COLOR: theme.ERROR_COLOR,
    header: {
      ...line,
      justifyContent: 'space-between',
      paddingVertical: theme.DEFAULT_PADDING / 2,
      mobile: { backgroundColor: theme.GREY01_COLOR },
    },
    headerText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR },
    row: { ...line, minHeight: 52, gap: theme.DEFAULT_PADDING / 2, desktop: { minHeight: 40 } },
    rowText: { ...theme.FONT_REGULAR, flex: 1, fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY06_COLOR },
    itemIcon: { fontSize: 6, color: theme.GREY04_COLOR },
    listRowSeparator: { height: 1, backgroundColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
  };
});
