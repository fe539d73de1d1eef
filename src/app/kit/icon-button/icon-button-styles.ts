/*
 * Theme-dependent styles for a pressable icon with an optional caption under it; the caption's top
 * margin is a quarter of the default padding, rounded up, so 10 gives 3.
 */
import { rarezeStyleFactory } from '@/framework';

export const iconButtonStyles = rarezeStyleFactory((theme) => ({
  iconButton: {
    flex: 0,
    padding: 5,
    alignItems: 'center',
    justifyContent: 'center',
    browser: { cursor: 'pointer' },
  },
  iconContainerStyle: { alignItems: 'center', justifyContent: 'center' },
  anchor: { position: 'relative' },
  captionText: {
    ...theme.FONT_REGULAR,
    flex: 0,
    color: theme.MAIN_COLOR,
    fontSize: theme.FONT_SIZE_XSMALL,
    marginTop: Math.ceil(theme.DEFAULT_PADDING * 0.25),
    textAlign: 'center',
  },
}));
