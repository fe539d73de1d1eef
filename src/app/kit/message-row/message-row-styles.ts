/*
 * Lays out an icon over small centred text, at least one row high.
 */
import { rarezeStyleFactory } from '@/framework';

export const messageRowStyles = rarezeStyleFactory((theme) => {
  // Shared by icon and text, and derived from MAIN_COLOR, so both follow the theme together.
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6);
  return {
    container: {
      flexDirection: 'column',
      alignItems: 'center',
      justifyContent: 'center',
      minHeight: theme.DEFAULT_ROW_HEIGHT,
    },
    iconContainer: { paddingBottom: theme.DEFAULT_PADDING },
    icon: { fontSize: theme.FONT_SIZE_EPIC * 0.5, color },
    messageText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center', color },
  };
});
