import { getRowMargins } from '@/app/visits';
import { rarezeStyleFactory } from '@/framework';
import { waitingRoomPanelStyles } from '../waiting-room-panel/waiting-room-panel-styles';

/** The header and every row are laid out by the same column styles, so that they line up. */
export const segmentedWaitingRoomPanelStyles = rarezeStyleFactory(
  (theme) => ({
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

    avatarContainer: { width: 100, alignItems: 'center' },
    patientDetailsContainer: { width: 175, paddingRight: 8 },
    patientStatusContainer: { width: 150, paddingRight: 8, justifyContent: 'center' },
    visitDetailsContainer: { flex: 1 },
    // As wide as the actions are; the visit takes the rest.
    actionsContainer: {
      flexShrink: 0,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'flex-end',
    },
    notificationsContainer: { width: 70, flexDirection: 'row' },

    // Beside the side bar.
    avatarContainerNarrow: { width: 60, alignItems: 'flex-start' },
    patientDetailsContainerNarrow: { width: 150 },
    notificationsContainerNarrow: { width: 56 },
    // In half a screen the actions stand two by two, and leave the visit its room.
    actionsContainerNarrow: theme.SCREEN_WIDTH < 1200 ? { width: 148 } : { minWidth: 290 },
  }),
  [waitingRoomPanelStyles],
);
