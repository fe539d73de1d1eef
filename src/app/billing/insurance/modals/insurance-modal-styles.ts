/*
 * Extends the kit's alert and confirm sheets for the insurance modals: one adds room around a
 * spinner, the other an outlined and a filled button in the main colour.
 */
import { alertModalStyles, confirmModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const insuranceIssueModalStyles = rarezeStyleFactory(
  (theme) => ({
    spinner: { padding: theme.DEFAULT_PADDING },
  }),
  alertModalStyles,
);

export const insuranceNotVerifiedModalStyles = rarezeStyleFactory(
  (theme) => ({
    outlineButton: { borderWidth: theme.DEFAULT_BORDER_WIDTH, borderColor: theme.MAIN_COLOR },
    outlineCaption: { color: theme.MAIN_COLOR },
    filledButton: { backgroundColor: theme.MAIN_COLOR },
    filledCaption: { color: theme.MAIN_CONTRAST_COLOR },
  }),
  confirmModalStyles,
);
