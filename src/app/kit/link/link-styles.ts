/*
 * Theme-dependent styles for a text link. The component builds a key from its theme prop and
 * "LinkText", so a new theme needs an entry named in that pattern.
 */
import { rarezeStyleFactory } from '@/framework';

/**
 * The white and dark variants set their own colour but name MAIN_COLOR in their browser block;
 * white takes the contrast to the main colour.
 */
export const linkStyles = rarezeStyleFactory((theme) => ({
  link: {
    backgroundColor: 'transparent',
    flexDirection: 'row',
    flexGrow: 0,
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 0,
    browser: { cursor: 'pointer', userSelect: 'none', boxSizing: 'content-box' },
  },
  linkText: {
    ...theme.FONT_REGULAR,
    fontSize: theme.DEFAULT_FONT_SIZE,
    flexGrow: 0,
    textAlign: 'center',
    browser: { color: theme.MAIN_COLOR, cursor: 'pointer' },
  },
  defaultLinkText: { color: theme.MAIN_COLOR },
  whiteLinkText: { color: theme.contrastColor(theme.MAIN_COLOR), browser: { color: theme.MAIN_COLOR } },
  darkLinkText: { color: theme.ALT2_COLOR, browser: { color: theme.MAIN_COLOR } },
  cancelLinkText: { color: theme.ERROR_COLOR },
  errorLinkText: { color: theme.ERROR_COLOR },
  linkDisabled: { browser: { cursor: 'auto' } },
  containerFocussed: {
    desktop: { outlineStyle: 'dashed', outlineWidth: 2, outlineOffset: 1, outlineColor: theme.MAIN_COLOR },
  },
}));
