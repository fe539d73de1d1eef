import { rarezeStyleFactory } from '@/framework';
import { rowLookStyles } from '../row-look-styles';

export const visitRowStyles = rarezeStyleFactory(
  (theme) => {
    const main = theme.MAIN_COLOR;
    const tag = {
      alignSelf: 'flex-start',
      paddingVertical: 2,
      paddingHorizontal: 6,
      borderWidth: 1,
      borderRadius: 3,
      borderColor: main,
    } as const;
    const solid = { color: theme.WHITE_COLOR, backgroundColor: main };
    return {
      DECLINE_ROW_ICON_SIZE: 20,
      CHAT_ROW_ICON_SIZE: 22,

      // Beside the side bar, with large text, the controls stand below the names.
      roomyRow: { desktop: { flexWrap: 'wrap' } },
      // Patient and visit stand below each other beside the side bar of a small desk.
      details: {
        flex: 1,
        gap: 4,
        desktop: {
          flexBasis: 130,
          flexDirection: 'row',
          flexWrap: 'wrap',
          alignItems: 'center',
          columnGap: 16,
        },
      },
      patientColumn: { gap: 4, desktop: { flexGrow: 1, flexShrink: 1, flexBasis: 110 } },
      visitColumn: { desktop: { flexGrow: 1.5, flexShrink: 1, flexBasis: 160 } },
      segmentDetails: { gap: 4 },
      patientDetails: { gap: 1 },
      text: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.FONT_MAKO,
        mobile: { fontSize: theme.FONT_SIZE_XSMALL },
      },
      dependent: { fontStyle: 'italic' },
      // On a phone the notifications stand below the controls, which leaves the name its room.
      tail: {
        alignItems: 'flex-end',
        desktop: {
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'flex-end',
          // Three controls and a notification: the columns of a row that has fewer stand below those of the others.
          minWidth: 292,
        },
      },

      liveStatus_text: { ...tag, ...theme.FONT_REGULAR, marginTop: 2, fontSize: theme.FONT_SIZE_XTINY },
      liveStatus_present: { color: main },
      liveStatus_not_present: { color: theme.GREY03_COLOR, borderColor: '#99a3b4' },
      liveStatus_in_visit: solid,
      patientStatusTag: { ...tag, ...theme.FONT_SEMIBOLD, fontSize: 10, letterSpacing: 0.4 },
      patientStatusSolid: solid,
      patientStatusInverted: { color: main, backgroundColor: theme.WHITE_COLOR },
      mainBackgroundColor: { backgroundColor: main },
      greyBackgroundColor: { backgroundColor: theme.GREY03_COLOR },

      notifications: {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'flex-end',
        gap: 8,
        desktop: { minWidth: 70 },
      },
      historyNotifications: { desktop: { minWidth: 136 } },
      notificationButton: {
        width: 56,
        height: 44,
        borderRadius: 3,
        mobile: { width: 40, height: 40, marginTop: 8, marginRight: 6 },
      },
      chatAnchor: { position: 'relative' },
      chatRoomButtonRounded: { backgroundColor: theme.fadedColor(main, 0.1) },
      chartAlertButton: { backgroundColor: theme.fadedColor(theme.ISSUE_COLOR, 0.1) },
      chartAlertSign: { backgroundColor: theme.SORBET_COLOR },
      chartAlertCosign: { backgroundColor: theme.SAKURA_COLOR },
      notificationBubble: {
        position: 'absolute',
        top: 7,
        left: 7,
        width: 18,
        minWidth: 18,
        height: 18,
        borderWidth: 2,
        borderColor: main,
        backgroundColor: theme.PALETTE002_COLOR,
        pointerEvents: 'none',
      },

      cardBar: {
        paddingVertical: 8,
        paddingHorizontal: 8,
        borderTopWidth: 1,
        borderColor: theme.BORDER_COLOR,
      },
      upcomingActions: {
        flexDirection: 'row',
        // Large or Spanish captions may not fit beside each other.
        flexWrap: 'wrap',
        alignItems: 'center',
        justifyContent: 'space-between',
        gap: 4,
      },
      upcomingLink: { minWidth: 0, paddingHorizontal: 8 },
      upcomingButtonBox: { flexShrink: 1, marginLeft: 'auto' },
      upcomingButton: { minWidth: 0, paddingHorizontal: 10 },
      // Keeps its place, so that the cards' buttons stand below each other.
      visibilityHidden: { visibility: 'hidden' },
      notAvailableUntilText: {
        ...theme.FONT_REGULAR,
        color: theme.RED_TEXT_COLOR,
        fontSize: theme.FONT_SIZE_XXSMALL - 1,
        textAlign: 'right',
        desktop: { paddingTop: 4 },
        mobile: { marginTop: -8, paddingHorizontal: 16, paddingBottom: 8 },
      },
    };
  },
  [rowLookStyles],
);
