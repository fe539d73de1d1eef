/*
 * Styles the editor of personal views, with measures and colours from the theme. Shared pieces for
 * rows and text are spread into several entries, so a change to one of them reaches all of its
 * users.
 */
import { rarezeStyleFactory } from '@/framework';

export const viewFilterStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING / 2;
  // Returned among the styles as well, so that code can read the number the rows are drawn with.
  // The list shows 5 rows, or 170 plus padding, and on a small display 4.5 rows, or 153 plus
  // padding.
  const PROVIDER_ROW_HEIGHT = 34;
  const row = { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' } as const;
  const text = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.FONT_ASPHALT };
  return {
    PROVIDER_ROW_HEIGHT,
    container: { backgroundColor: theme.contrastColor(theme.MAIN_COLOR), desktop: { width: 320 } },
    section: { paddingHorizontal: padding, borderBottomWidth: 1, borderColor: theme.GREY01_COLOR },
    views: { paddingBottom: padding, gap: 4 },
    row,
    header: { ...row, minHeight: 44 },
    sectionHeader: { minHeight: 44, alignItems: 'center' },
    caption: { ...text, ...theme.FONT_SEMIBOLD },
    headerButton: { width: 40, height: 40 },
    checkBoxField: { minHeight: 0 },
    checkBox: { minHeight: PROVIDER_ROW_HEIGHT, mobile: { minHeight: 44 } },
    providerRow: { height: PROVIDER_ROW_HEIGHT, justifyContent: 'center' },
    providerList: { height: PROVIDER_ROW_HEIGHT * (theme.IS_SMALL_DISPLAY ? 4.5 : 5) + padding },
    providerItem: { paddingVertical: 0, paddingHorizontal: 0, minHeight: 0 },
    noProvider: { padding, gap: 2 },
    text,
    link: { minWidth: 0, paddingHorizontal: 0 },
    clear: { alignSelf: 'center', marginVertical: 4 },
  };
});
