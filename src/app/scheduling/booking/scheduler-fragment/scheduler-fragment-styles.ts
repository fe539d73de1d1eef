/*
 * Derives the spacing and text styles of the appointment fragment from the theme; a
 * DEFAULT_PADDING of 16 gives 8 above and below the container.
 */
import { rarezeStyleFactory } from '@/framework';

export const schedulerFragmentStyles = rarezeStyleFactory((theme) => ({
  container: { paddingVertical: theme.DEFAULT_PADDING / 2, gap: 12 },
  waiting: { padding: theme.DEFAULT_PADDING * 2, alignItems: 'center' },
  caption: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_MAKO },
  value: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.FONT_ASPHALT },
  actions: { paddingTop: 8, gap: 8 },
}));
