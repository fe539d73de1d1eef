/*
 * Limits the confirmation to a width of 390 on the desktop and gives cancel the main colour.
 */
import { confirmModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const providerRequeueReassignPromptModalStyles = rarezeStyleFactory(
  (theme) => ({ container: { desktop: { maxWidth: 390 } }, cancelCaption: { color: theme.MAIN_COLOR } }),
  confirmModalStyles,
);
