/*
 * Centres a glyph in its box, with theme defaults for colour and size, and prevents its selection.
 */
import { rarezeStyleFactory } from '@/framework';

export const iconStyles = rarezeStyleFactory((theme) => ({
  container: { alignItems: 'center', justifyContent: 'center', flex: 0 },
  icon: {
    flexShrink: 0,
    color: theme.MAIN_COLOR,
    fontSize: theme.DEFAULT_ICON_SIZE,
    textAlign: 'center',
    browser: { userSelect: 'none' },
  },
}));
