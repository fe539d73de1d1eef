/*
 * Gives text the theme's regular font and a colour derived from the contrast to its main colour.
 */
import { rarezeStyleFactory } from '../../../framework';

export const advancedTextStyles = rarezeStyleFactory(
  {},
  'app/components/advanced-text/advanced-text-styles',
  (theme) => ({
    container: {
      ...theme.FONT_REGULAR,
      color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6),
      backgroundColor: 'transparent',
    },
  }),
);
