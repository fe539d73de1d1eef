/*
 * Adapts the user card modal's styles to the check-in modal, with small text and no line above the
 * buttons on mobile.
 */
import { rarezeStyleFactory } from '@/framework';
import { userCardModalStyles } from '../../user-card-modal/user-card-modal-styles';

/**
 * The keys visitTypeName, messageTime and contentText are the names that renderMessage passes to
 * its lines, so rename them in both places.
 */
export const scheduledVisitCheckInModalStyles = rarezeStyleFactory(
  (theme) => ({
    titleBarTitleText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_MEDIUM },
    userCard: { marginBottom: 0, paddingBottom: 0 },
    nameStyle: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL },
    contentText: { fontSize: theme.FONT_SIZE_SMALL, desktop: { maxWidth: 360 } },
    visitTypeName: { marginBottom: theme.DEFAULT_PADDING / 3 },
    messageTime: { ...theme.FONT_SEMIBOLD, marginBottom: theme.DEFAULT_PADDING / 3 },
    buttonGroupContainer: { mobile: { borderTopWidth: 0, padding: theme.DEFAULT_PADDING, paddingTop: 0 } },
    buttonContainerSpacer: { mobile: { backgroundColor: 'transparent' } },
  }),
  [userCardModalStyles],
);
