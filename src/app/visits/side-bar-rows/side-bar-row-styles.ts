/*
 * Builds the styles of a side bar tree row from the theme, together with `INDENT_SPACING`, a plain
 * number that the row reads to work out its left padding.
 */
import { rarezeStyleFactory } from '@/framework';

export const sideBarRowStyles = rarezeStyleFactory((theme) => {
  // With a `DEFAULT_PADDING` of 16 this is 12: a row at level 0 gets 12 on the left and one at
  // level 1 gets 24, the same as `secondLevelContainer`.
  const INDENT_SPACING = theme.DEFAULT_PADDING * 0.75;
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 5);
  return {
    INDENT_SPACING,
    rowContainer: { mobile: { paddingVertical: 0 } },
    rowExpanded: { backgroundColor: theme.fadedColor(theme.MAIN_COLOR, 0.1) },
    line: { flexDirection: 'row', alignItems: 'center', minHeight: 56, paddingRight: INDENT_SPACING },
    iconContainer: { width: 36, alignItems: 'center' },
    icon: { fontSize: theme.FONT_SIZE_XHUGE, color },
    caption: {
      ...theme.FONT_LIGHT,
      flex: 1,
      fontSize: theme.FONT_SIZE_SMALL,
      paddingLeft: theme.DEFAULT_PADDING / 2,
      color,
    },
    active: { color: theme.MAIN_COLOR },
    arrowContainer: { right: INDENT_SPACING / 2 },
    arrowIconActive: { color: theme.MAIN_COLOR },
    message: { padding: theme.DEFAULT_PADDING },
    secondLevelContainer: { paddingLeft: INDENT_SPACING * 2 },
  };
});
