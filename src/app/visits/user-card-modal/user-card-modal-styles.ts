/*
 * Styles for the card, title bar and icons of the user card modal, given together with
 * `alertModalStyles`, those of the modal it is built on.
 */
import { alertModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const userCardModalStyles = rarezeStyleFactory(
  (theme) => ({
    // Above it, room for the picture's shadow.
    userCard: { paddingTop: 8, paddingBottom: theme.DEFAULT_PADDING * 0.5 },
    titleBarTitle: { flexDirection: 'column' },
    titleBarTitleIcon: { fontSize: theme.ICON_SIZE_LARGE },
    titleBarTitleIconContainer: { paddingBottom: theme.DEFAULT_PADDING * 0.5, paddingRight: 0 },
    iconIssue: { color: theme.ISSUE_COLOR },
    iconError: { color: theme.ERROR_COLOR },
  }),
  alertModalStyles,
);
