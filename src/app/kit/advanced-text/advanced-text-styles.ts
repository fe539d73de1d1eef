import { rarezeStyleFactory } from '@/framework';

export const advancedTextStyles = rarezeStyleFactory((theme) => ({
  container: {
    ...theme.FONT_REGULAR,
    color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6),
    backgroundColor: 'transparent',
    // In a row a long text wraps in place of running off the screen, and in a column it keeps its height.
    flexShrink: 1,
    minHeight: 'min-content' as 'auto',
  },
}));
