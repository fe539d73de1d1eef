/*
 * Extends the confirm modal's styles with a red button for denying, which has square corners on
 * mobile.
 */
import { confirmModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const attendeeRequestAccessModalStyles = rarezeStyleFactory(
  (theme) => ({
    denyButton: {
      backgroundColor: theme.RED_COLOR,
      borderColor: theme.RED_COLOR,
      mobile: { borderRadius: 0 },
    },
    denyCaption: { color: theme.contrastColor(theme.MAIN_COLOR) },
  }),
  confirmModalStyles,
);
