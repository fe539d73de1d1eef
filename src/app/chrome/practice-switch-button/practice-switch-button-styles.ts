/*
 * Styles the practice name, the menu that opens from it, and the menu's search field, spinner and
 * empty message.
 */
import { rarezeStyleFactory } from '@/framework';

/**
 * The menu's height limit follows the application's height: at 800 it is 800 * 0.75 - 130 = 470.
 * Below about 174 the result would turn negative.
 */
export const practiceSwitchButtonStyles = rarezeStyleFactory((theme) => ({
  container: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', minHeight: 48 },
  practiceName: { ...theme.FONT_REGULAR, flexShrink: 1, fontSize: theme.DEFAULT_FONT_SIZE },
  menu: { width: 450, maxHeight: theme.APP_HEIGHT * 0.75 - 130 },
  menuItemCaption: { flexShrink: 1, desktop: { overflow: 'hidden', textOverflow: 'ellipsis' } },
  searchField: {
    marginHorizontal: theme.DEFAULT_PADDING * 0.5,
    marginBottom: theme.DEFAULT_PADDING * 0.5,
  },
  searchIcon: { color: theme.GREY04_COLOR },
  spinner: { paddingVertical: theme.DEFAULT_PADDING * 0.25 },
  emptyMessage: { alignItems: 'center', padding: theme.DEFAULT_PADDING },
  emptyMessageText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL },
}));
