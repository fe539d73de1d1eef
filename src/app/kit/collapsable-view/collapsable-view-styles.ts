/*
 * Styles a view with a pressable header of icon and caption above content that can be cut off,
 * since the container hides its overflow.
 */
import { rarezeStyleFactory } from '@/framework';

export const collapsableViewStyles = rarezeStyleFactory((theme) => {
  // Sets the height of both the icon's and the caption's box, which keeps them level, and is also
  // exported with the sheet.
  const HEADER_HEIGHT = 24;
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6);
  return {
    HEADER_HEIGHT,
    container: { flex: 0, flexDirection: 'column', overflow: 'hidden' },
    headerContainer: {
      flexDirection: 'row',
      browser: { userSelect: 'none', cursor: 'pointer' },
    },
    headerIconContainer: {
      width: 16,
      height: HEADER_HEIGHT,
      alignItems: 'flex-start',
      justifyContent: 'center',
    },
    headerIcon: { fontSize: theme.FONT_SIZE_XTINY, color },
    headerCaptionContainer: { flex: 1, height: HEADER_HEIGHT, justifyContent: 'center' },
    caption: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, color },
    contentContainer: { flex: 0 },
  };
});
