/*
 * Lets the reason form fill the modal's width, without side padding on mobile.
 */
import { alertModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const visitCancelReasonModalStyles = rarezeStyleFactory(
  (theme) => ({
    contentContainer: { mobile: { paddingHorizontal: 0 } },
    form: { alignSelf: 'stretch', desktop: { paddingHorizontal: theme.DEFAULT_PADDING / 2 } },
  }),
  [alertModalStyles],
);
