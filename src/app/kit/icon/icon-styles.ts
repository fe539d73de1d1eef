import { rarezeStyleFactory } from '@/framework';

export const iconStyles = rarezeStyleFactory((theme) => ({
  container: { alignItems: 'center', justifyContent: 'center', flex: 0 },
  icon: {
    // Some glyphs are moved from their place.
    position: 'relative',
    flexShrink: 0,
    color: theme.MAIN_COLOR,
    fontSize: theme.DEFAULT_ICON_SIZE,
    textAlign: 'center',
    browser: { userSelect: 'none' },
  },
}));
