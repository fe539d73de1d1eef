/*
 * Builds the styles of a past visit's row, whose spacing all derives from one inset; the icon and
 * the smaller texts share the colour that `SideBarRow` uses.
 */
import { rarezeStyleFactory } from '@/framework';

export const visitHistoryRowStyles = rarezeStyleFactory((theme) => {
  // A `DEFAULT_PADDING` of 16 gives 12 at the sides and 6 above, below and between icon and texts.
  const inset = theme.DEFAULT_PADDING * 0.75;
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 5);
  return {
    rowContainer: { mobile: { paddingVertical: 0 } },
    line: { flexDirection: 'row', gap: inset / 2, paddingVertical: inset / 2, paddingHorizontal: inset },
    icon: { fontSize: theme.FONT_SIZE_XHUGE, color },
    texts: { flex: 1, alignItems: 'flex-start', gap: 2 },
    reason: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.MAIN_COLOR },
    text: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color },
  };
});
