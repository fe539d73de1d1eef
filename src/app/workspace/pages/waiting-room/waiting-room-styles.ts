import { rarezeStyleFactory, type StyleSheet } from '@/framework';

export const waitingRoomStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    const padding = theme.DEFAULT_PADDING;
    return {
      main: { flex: 1, alignItems: 'stretch' },
      tabIcon: { fontSize: theme.FONT_SIZE_MEDIUM, paddingBottom: padding / 4 },
      tabContainer: { flexShrink: 0, desktop: { marginLeft: padding * 1.3 } },
      tab: { desktop: { paddingHorizontal: padding * 0.666 } },
      // Over the upper right corner of the tab's icon.
      notificationBubble: {
        position: 'absolute',
        top: '50%',
        left: '50%',
        transform: [{ translateX: 6 }, { translateY: -32 }],
        borderWidth: 2,
        borderColor: theme.GREY06_COLOR,
      },
      pageContainer: { desktop: { overflowY: 'auto' } },
      // Where the side bar leaves no room for a button, that moves to a second line, which is cut off.
      expressButtons: {
        flex: 1,
        flexDirection: 'row-reverse',
        flexWrap: 'wrap',
        columnGap: padding / 2,
        paddingRight: padding,
        overflow: 'hidden',
      },
      // An empty first item, so that both buttons can wrap: the first of a line never does.
      expressEdge: { flexGrow: 0, width: 0, height: '100%' },
      expressButton: { height: '100%', justifyContent: 'center' },
      advocateContainer: { paddingTop: padding / 2 },
      deskNotice: { flex: 1, alignItems: 'center', justifyContent: 'center', padding, gap: padding / 2 },
      deskNoticeIcon: { fontSize: theme.FONT_SIZE_XMEGA, color: theme.MAIN_COLOR },
      deskNoticeText: { textAlign: 'center' },
      loadingSpinnerContainer: { flex: 1, alignItems: 'center', justifyContent: 'center' },
    };
  }, baseSheet);
