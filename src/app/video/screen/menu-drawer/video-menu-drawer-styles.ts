/*
 * Lays out the phone's call menu: a close button at the right edge, an upper section, and a lower
 * one set off by a line, with entries at least 50 high whose captions can shrink beside their
 * icons.
 */
import { rarezeStyleFactory } from '@/framework';

export const videoMenuDrawerStyles = rarezeStyleFactory((theme) => ({
  // Leaves room for a toast above the button that closes the menu.
  container: { flex: 1, paddingTop: theme.DEFAULT_TOP_PADDING + theme.DEFAULT_TOAST_HEIGHT },
  closeButton: { alignSelf: 'flex-end', padding: 10 },
  upperSection: { padding: 15, paddingTop: 0 },
  lowerSection: { padding: 15, borderTopWidth: 1, borderColor: theme.FONT_ALUMINUM },
  entry: { justifyContent: 'flex-start', gap: 15, minHeight: 50, paddingHorizontal: 5 },
  icon: { color: theme.MAIN_COLOR, fontSize: theme.DEFAULT_ICON_SIZE },
  caption: {
    ...theme.FONT_REGULAR,
    flexShrink: 1,
    color: theme.FONT_ASPHALT,
    fontSize: theme.FONT_SIZE_XMEDIUM,
  },
}));
