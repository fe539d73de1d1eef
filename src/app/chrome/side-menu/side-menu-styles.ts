/*
 * Styles shared by the side menu and its user row, built from the theme. Both components use this
 * one sheet, so a changed entry can alter either of them. Most gaps are fractions of the default
 * padding and so scale with it.
 */
import { rarezeStyleFactory } from '@/framework';

/**
 * A minimum, not a fixed height: a row whose text wraps can grow beyond it.
 */
const ROW_HEIGHT = 52;

export const sideMenuStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const background = theme.contrastColor(theme.MAIN_COLOR);
  // Spread into the user, practice and item rows to keep them aligned alike. `as const` keeps
  // 'row' and 'center' as literal types; otherwise they would widen to string.
  const row = { flexDirection: 'row', alignItems: 'center', minHeight: ROW_HEIGHT } as const;
  return {
    container: { flex: 1, backgroundColor: background },
    content: { paddingTop: theme.DEFAULT_TOP_PADDING, paddingBottom: padding },

    userInfo: { ...row, paddingVertical: padding * 0.66, paddingHorizontal: padding * 0.66 },
    userName: {
      ...theme.FONT_SEMIBOLD,
      flex: 1,
      fontSize: theme.FONT_SIZE_SMALL,
      paddingLeft: padding * 0.5,
    },
    // The touch area reaches beyond the word.
    switchLink: { minWidth: 44, minHeight: 44, justifyContent: 'flex-end', paddingLeft: padding * 0.5 },
    switchLinkText: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.MAIN_COLOR },

    practiceBlock: {
      borderTopWidth: 1,
      borderBottomWidth: 1,
      borderColor: theme.DEFAULT_BORDER_COLOR,
    },
    practiceRow: { ...row, paddingHorizontal: padding * 0.66, paddingVertical: padding * 0.25 },
    practiceText: { flex: 1, fontSize: theme.FONT_SIZE_SMALL },

    actions: { padding: padding * 0.66, paddingBottom: padding * 0.33 },

    items: { paddingTop: padding * 0.33 },
    item: { ...row, paddingRight: padding * 0.66 },
    itemIconContainer: { width: 50, alignItems: 'center' },
    itemIcon: { fontSize: theme.FONT_SIZE_LARGE, color: theme.MAIN_COLOR },
    itemCaption: {
      ...theme.FONT_REGULAR,
      flex: 1,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.inverseContrastColor(theme.MAIN_COLOR),
    },
  };
});
