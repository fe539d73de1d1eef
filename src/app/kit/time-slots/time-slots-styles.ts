/*
 * Spaces the time buttons and marks the selected one, whose caption colour is derived from its
 * background.
 */
import { rarezeStyleFactory } from '@/framework';

export const timeSlotsStyles = rarezeStyleFactory((theme) => ({
  container: { gap: theme.DEFAULT_PADDING * 0.25, padding: theme.DEFAULT_PADDING * 0.5 },
  button: { alignSelf: 'stretch' },
  selectedContainer: { backgroundColor: theme.MAIN_COLOR },
  selectedCaption: { color: theme.textColor(theme.MAIN_COLOR) },
}));
