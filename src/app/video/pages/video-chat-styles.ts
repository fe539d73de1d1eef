/*
 * Builds the call page's style sheet on top of the base sheet that it is given. The call lies on
 * black, and the notice is laid over its area with centred content, which is either the loading
 * spinner or the failure message with its buttons.
 */
import { FILL, rarezeStyleFactory, type StyleSheet } from '@/framework';

export const videoChatStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      pageRootContainer: { flexGrow: 1 },
      mainContainer: { flexGrow: 1 },
      mainColumn: { flexGrow: 1, backgroundColor: theme.BLACK_COLOR },
      call: { overflow: 'hidden', backgroundColor: theme.BLACK_COLOR },
      notice: {
        ...FILL,
        alignItems: 'center',
        justifyContent: 'center',
        gap: theme.DEFAULT_PADDING * 0.75,
        padding: theme.DEFAULT_PADDING,
      },
      warningIcon: { color: theme.SUNFLOWER_COLOR, fontSize: theme.ICON_SIZE_LARGE },
      noticeText: {
        ...theme.FONT_REGULAR,
        maxWidth: 420,
        color: theme.WHITE_COLOR,
        fontSize: theme.FONT_SIZE_XMEDIUM,
        textAlign: 'center',
      },
      noticeButton: { minWidth: 220 },
    }),
    baseSheet,
  );
