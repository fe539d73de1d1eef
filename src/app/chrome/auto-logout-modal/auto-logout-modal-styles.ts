/*
 * Adds one text style in the theme's main colour to the confirm dialog's styles.
 */
import { confirmModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const autoLogoutModalStyles = rarezeStyleFactory(
  ({ MAIN_COLOR }) => ({ highlightedText: { color: MAIN_COLOR } }),
  confirmModalStyles,
);
