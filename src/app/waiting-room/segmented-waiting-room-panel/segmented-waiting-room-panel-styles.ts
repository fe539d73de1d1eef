import { getRowMargins } from '@/app/visits';
import { rarezeStyleFactory } from '@/framework';
import { waitingRoomPanelStyles } from '../waiting-room-panel/waiting-room-panel-styles';

/** The header and every row are laid out by the same column styles, so that they line up. */
export const segmentedWaitingRoomPanelStyles = rarezeStyleFactory(
  (theme) => {
    const narrow = {
      avatar: { width: 60, alignItems: 'flex-start' },
      patientDetails: { width: 150 },
      // The actions stand two by two, and leave the visit its room.
      actions: theme.SCREEN_WIDTH < 1440 ? { width: 148 } : { minWidth: 290 },
    } as const;
    // A screen 1280 wide counts as one, where its text is at 150 %.
    const isTinyDesk = theme.SCREEN_WIDTH < 1000;
    return {
      /** A smaller desk shows the status below the patient's details there. */
      HAS_STATUS_BESIDE_SIDE_BAR: theme.SCREEN_WIDTH >= 1200,

      segmentHeaderContainer: {
        ...getRowMargins(theme),
        flexDirection: 'row',
        alignItems: 'center',
        height: 48,
        marginTop: 24,
        borderTopWidth: 1,
        borderBottomWidth: 1,
        borderColor: theme.DEFAULT_BORDER_COLOR,
      },
      segmentHeaderText: { ...theme.FONT_SEMIBOLD, fontSize: 12, color: '#828A9C' },

      avatarContainer: { width: 100, alignItems: 'center', ...(isTinyDesk && narrow.avatar) },
      patientDetailsContainer: { width: 175, paddingRight: 8, ...(isTinyDesk && narrow.patientDetails) },
      patientStatusContainer: { width: 150, paddingRight: 8, justifyContent: 'center' },
      visitDetailsContainer: { flex: 1 },
      // As wide as the actions are; the visit takes the rest.
      actionsContainer: {
        flexShrink: 0,
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'flex-end',
        ...(isTinyDesk && narrow.actions),
      },
      notificationsContainer: { width: 70, flexDirection: 'row' },

      // Beside the side bar, for which a wide desk has room. The picture is what a tiny one can do without.
      ...(theme.SCREEN_WIDTH < 1600 && {
        avatarContainerNarrow: isTinyDesk ? { display: 'none' } : narrow.avatar,
        patientDetailsContainerNarrow: { width: isTinyDesk ? 110 : 150 },
        patientStatusContainerNarrow: { width: 118 },
        notificationsContainerNarrow: { width: isTinyDesk ? 28 : 56 },
        actionsContainerNarrow: narrow.actions,
      }),
    };
  },
  [waitingRoomPanelStyles],
);
