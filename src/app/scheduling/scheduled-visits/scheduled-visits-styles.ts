/*
 * Lays out the row of a scheduled visit: columns of fixed width for the picture, the actions and
 * the join button, and between them texts that take the remaining width.
 */
import { rarezeStyleFactory } from '@/framework';

export const scheduledVisitsStyles = rarezeStyleFactory((theme) => {
  const centered = { alignItems: 'center', justifyContent: 'center' } as const;
  // A row 360 wide with two actions leaves 360 - 70 - 2 * 80 = 130 for the texts. Their minWidth
  // of 0 lets them shrink that far, so that a long name is cut off and doesn't push the actions
  // out.
  return {
    row: { flexDirection: 'row', height: 100 },
    separator: { height: 1, backgroundColor: theme.DEFAULT_BORDER_COLOR },
    pictureColumn: { ...centered, width: 70 },
    picture: { width: theme.THUMB_SIZE, height: theme.THUMB_SIZE, borderRadius: theme.THUMB_RADIUS },
    texts: { flex: 1, minWidth: 0, justifyContent: 'center', padding: Math.floor(theme.DEFAULT_PADDING / 6) },
    name: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_ASPHALT },
    text: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XXSMALL, color: theme.FONT_MAKO },
    action: { ...centered, width: 80, borderLeftWidth: 1, borderColor: theme.DEFAULT_BORDER_COLOR },
    actionIcon: { fontSize: theme.ICON_SIZE_MEDIUM, color: theme.MAIN_COLOR, marginBottom: 5 },
    actionLabel: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_TINY, color: theme.MAIN_COLOR },
    joinColumn: { width: 120, justifyContent: 'center', paddingRight: 10 },
    join: { minWidth: 0, paddingHorizontal: 8, backgroundColor: theme.SUCCESS_COLOR },
  };
});
