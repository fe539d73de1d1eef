/*
 * Places what lies over the picture of a call: the viewer's own tile, logo, notices, reports,
 * chat, controls and waiting bar. Most of these are positioned absolutely, so `zIndex` settles
 * what covers what: tiles at 10, notices at 100, logo, reports and chat at 200, the inline overlay
 * at 201, controls at 202 and the waiting bar on top at 205. The constants hold sizes that several
 * entries must agree on, so that neighbours move together.
 */
import { FILL, rarezeStyleFactory } from '@/framework';

/**
 * The least height of the waiting bar, and also the distance by which the `Pending` styles lift
 * what would lie beneath it. The mobile controls rise from 14 to 94; with a padding of 16, the
 * chat rises from 54 + 28 = 82 to 162.
 */
const WAITING_BAR_HEIGHT = 80;
/**
 * Counts on mobile alone. The desktop hangs its controls from the top, out of the waiting bar's
 * way, and so has no offset in `controlsContainerPending`.
 */
const CONTROLS_CONTAINER_BOTTOM = 14;
/**
 * Also sets where the reports begin on mobile. The tile ends at half a padding plus 75, the
 * reports start at a whole padding plus 75, which leaves half a padding between them: 83 and 91
 * with a padding of 16. The test of this screen expects the 75 as well.
 */
const MINIMIZED_PUBLISHER_WIDTH_MOBILE = 75;
/**
 * Upright, unlike the desktop's tile. Tile and reports share the same `top` on mobile, which is
 * why the reports must keep to the side.
 */
const MINIMIZED_PUBLISHER_HEIGHT_MOBILE = 90;
/**
 * The desktop's tile sits at the bottom left, so the reports near the top may span nearly the
 * whole width.
 */
const MINIMIZED_PUBLISHER_WIDTH_DESKTOP = 198;
/**
 * With the width of 198 this gives a ratio of about 4:3, as 198 × 3 / 4 = 148.5.
 */
const MINIMIZED_PUBLISHER_HEIGHT_DESKTOP = 149;

/**
 * Several widths are capped by the application's: at a width of 400, the permissions modal gets
 * min(640, 380) = 380 and the muted tooltip min(300, 280) = 280.
 */
export const videoChatBaseStyles = rarezeStyleFactory((theme) => {
  // Most distances are fractions of this padding, so a theme that changes it shifts the layers
  // together.
  const padding = theme.DEFAULT_PADDING;
  // `as const` keeps the literal types; as plain strings, the values wouldn't fit a style's
  // `alignItems` and `justifyContent` once spread.
  const centred = { alignItems: 'center', justifyContent: 'center' } as const;
  // There are three ways to hide here. `hide` collapses the height as well, `controlsHidden`
  // merely turns transparent and keeps its place, and `publisherHidden` pushes the tile to the
  // right by the application's width while it keeps its size. The last one, like the `Pending`
  // entries, overrides single values and has to follow its base style in a list.
  return {
    baseContainer: {
      ...FILL,
      justifyContent: 'flex-end',
      backgroundColor: theme.VIDEO_CHAT_BACKGROUND_COLOR,
    },
    summaryGround: { backgroundColor: theme.contrastColor(theme.MAIN_COLOR) },
    videoComponent: { flex: 1, overflow: 'hidden' },
    touchArea: { ...FILL, browser: { cursor: 'auto' } },

    subscriber: FILL,
    hide: { opacity: 0, height: 0, overflow: 'hidden' },
    publisherMaximized: { ...FILL, zIndex: 10 },
    publisherMinimized: {
      position: 'absolute',
      left: padding / 2,
      zIndex: 10,
      overflow: 'hidden',
      borderWidth: 1,
      borderRadius: theme.DEFAULT_BORDER_RADIUS * 2,
      borderColor: theme.VIDEO_CHAT_FRAME_COLOR,
      backgroundColor: theme.VIDEO_CHAT_BACKGROUND_COLOR,
      mobile: {
        top: padding * 2,
        width: MINIMIZED_PUBLISHER_WIDTH_MOBILE,
        height: MINIMIZED_PUBLISHER_HEIGHT_MOBILE,
      },
      desktop: {
        bottom: padding / 2,
        width: MINIMIZED_PUBLISHER_WIDTH_DESKTOP,
        height: MINIMIZED_PUBLISHER_HEIGHT_DESKTOP,
      },
    },
    publisherHidden: { left: theme.APP_WIDTH },

    logoContainer: {
      position: 'absolute',
      zIndex: 200,
      // Below the bars of the connection's quality, and above the own picture.
      mobile: { top: padding, left: padding / 2 },
      desktop: { top: padding * 1.2, left: padding, filter: 'drop-shadow(0 0 1px rgba(0, 0, 0, 0.8))' },
    },
    // Between the logo and the mark of a poor connection, and above the desktop's controls.
    visitOf: {
      position: 'absolute',
      top: theme.IS_MOBILE ? padding / 2 : padding / 4,
      right: 56,
      left: 96,
      zIndex: 200,
      alignItems: 'center',
    },
    visitOfText: {
      ...theme.FONT_SEMIBOLD,
      color: theme.WHITE_COLOR,
      fontSize: theme.FONT_SIZE_XSMALL,
      textAlign: 'center',
      // Readable over any picture.
      textShadowColor: theme.BLACK_COLOR,
      textShadowRadius: 4,
    },
    logo: { mobile: { width: 53.33, height: 17.58 }, desktop: { width: 88, height: 29 } },

    noticeLayer: { ...FILL, ...centred, zIndex: 100 },
    inlineOverlayContainer: { ...FILL, ...centred, zIndex: 201 },
    permissionsModal: { maxWidth: Math.min(640, theme.APP_WIDTH * 0.95), maxHeight: '100%' },
    connectionStatus: { ...centred, gap: padding * 0.75, padding },
    connectionStatusText: {
      ...theme.FONT_REGULAR,
      color: theme.VIDEO_CHAT_FRAME_COLOR,
      fontSize: theme.FONT_SIZE_LARGE,
      textAlign: 'center',
      // Readable over any picture.
      textShadowColor: theme.BLACK_COLOR,
      textShadowRadius: 6,
    },
    warningIcon: { color: theme.SUNFLOWER_COLOR, fontSize: theme.ICON_SIZE_LARGE },
    reconnectButton: { minWidth: 180 },

    reportContainer: {
      position: 'absolute',
      right: padding / 2,
      zIndex: 200,
      alignItems: 'center',
      gap: padding / 4,
      // Beside the viewer's own picture, and below the desktop's controls.
      mobile: { top: padding * 2, left: MINIMIZED_PUBLISHER_WIDTH_MOBILE + padding, alignItems: 'stretch' },
      desktop: { top: padding * 1.5 + 66, left: padding / 2 },
    },
    reportInternalContainer: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      columnGap: padding / 4,
      maxWidth: '100%',
      paddingVertical: padding / 3,
      paddingHorizontal: padding / 2,
      borderRadius: theme.DEFAULT_BORDER_RADIUS * 2,
    },
    reportInternalContainerError: { backgroundColor: theme.transparentColor(theme.ERROR_COLOR, 0.5) },
    reportInternalContainerWarning: { backgroundColor: theme.transparentColor(theme.ISSUE_COLOR, 0.5) },
    reportText: { ...theme.FONT_REGULAR, flexShrink: 1, fontSize: theme.FONT_SIZE_SMALL },
    reportTextError: { color: theme.ERROR_TEXT_COLOR },
    reportTextWarning: { color: theme.ISSUE_TEXT_COLOR },
    reportLink: { color: theme.WHITE_COLOR, textDecorationLine: 'underline' },

    waitingBar: {
      position: 'absolute',
      right: 0,
      bottom: 0,
      left: 0,
      zIndex: 205,
      minHeight: WAITING_BAR_HEIGHT,
      flexDirection: 'row',
      // Beside the side bar of a narrow window there is no room for text and button in one row.
      flexWrap: 'wrap',
      alignItems: 'center',
      alignContent: 'center',
      gap: padding / 2,
      paddingHorizontal: padding / 2,
      mobile: { backgroundColor: theme.transparentColor(theme.VIDEO_CHAT_BACKGROUND_COLOR, 0.75) },
      desktop: { backgroundColor: 'rgba(0, 0, 0, 0.666)' },
    },
    waitingText: {
      ...theme.FONT_REGULAR,
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 90,
      color: theme.WHITE_COLOR,
      fontSize: theme.FONT_SIZE_SMALL,
    },
    cancelButton: {
      borderWidth: 0,
      backgroundColor: theme.transparentColor(theme.ERROR_COLOR, 0.666),
      mobile: { width: 80 },
    },
    cancelCaption: { color: theme.ERROR_TEXT_COLOR },

    controlsContainer: {
      position: 'absolute',
      right: 0,
      left: 0,
      zIndex: 202,
      alignItems: 'center',
      mobile: { bottom: CONTROLS_CONTAINER_BOTTOM, alignItems: 'stretch' },
      desktop: { top: padding },
    },
    chatOverlayContainer: {
      position: 'absolute',
      left: 0,
      width: '65%',
      zIndex: 200,
      bottom: 54 + padding * 1.75,
    },
    chatOverlayContainerPending: { bottom: 54 + padding * 1.75 + WAITING_BAR_HEIGHT },
    controlsHidden: { opacity: 0 },
    controlsContainerPending: { mobile: { bottom: CONTROLS_CONTAINER_BOTTOM + WAITING_BAR_HEIGHT } },
    mutedTooltip: { maxWidth: Math.min(300, theme.APP_WIDTH * 0.7) },
    popupMenuContainer: {
      position: 'absolute',
      top: '100%',
      // Beside the side bar of a narrow window there is no more room.
      left: theme.SCREEN_WIDTH < 1000 ? 0 : 280,
      minWidth: 210,
      maxWidth: 300,
      marginTop: padding / 4,
      overflow: 'hidden',
      borderRadius: theme.DEFAULT_BORDER_RADIUS * 2,
    },
    popupMenuIcon: { color: theme.MAIN_COLOR, fontSize: theme.FONT_SIZE_XMEDIUM },
    popupMenuCaption: { color: theme.FONT_ASPHALT },

    networkWarningContainer: { right: 0, bottom: padding * (theme.IS_MOBILE ? 3.5 : 0.875) },
    networkWarningIconContainer: {
      padding: padding / 3,
      borderTopRightRadius: 0,
      borderBottomRightRadius: 0,
    },
  };
});
