/*
 * Styles for a caption with an arrow beside it. The caption may shrink, so a long name gives way
 * to the arrow, which takes the main colour while the popup is open.
 */
import { rarezeStyleFactory } from '@/framework';

export const popupToggleStyles = rarezeStyleFactory((theme) => ({
  toggle: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    browser: { cursor: 'pointer', userSelect: 'none' },
  },
  toggleCaption: { ...theme.FONT_REGULAR, fontSize: theme.DEFAULT_FONT_SIZE, flexShrink: 1 },
  toggleIcon: {
    fontSize: theme.FONT_SIZE_MEDIUM,
    paddingLeft: theme.DEFAULT_PADDING * 0.25,
    color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 5),
  },
  openToggleIcon: { color: theme.MAIN_COLOR },
}));
