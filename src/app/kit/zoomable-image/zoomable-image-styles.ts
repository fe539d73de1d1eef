import { rarezeStyleFactory } from '@/framework';
import { genericModalStyles } from '../dialogs/generic-modal/generic-modal-styles';

export const zoomableImageStyles = rarezeStyleFactory(() => ({
  tile: { desktop: { cursor: 'zoom-in' as 'pointer' } },
}));

export const zoomableImageModalStyles = rarezeStyleFactory((theme) => {
  const line = { ...theme.FONT_LIGHT, textAlign: 'center' } as const;
  return {
    container: { mobile: { flexGrow: 1, maxWidth: '100%' } },
    pageContainer: { mobile: { flexGrow: 1 } },
    containerBorder: { mobile: { borderWidth: 0, borderRadius: 0 } },
    photoContainer: {
      flexGrow: 1,
      flexShrink: 1,
      backgroundColor: theme.WHITE_COLOR,
      desktop: {
        width: theme.APP_WIDTH * 0.75,
        height: theme.APP_HEIGHT * 0.75,
        paddingHorizontal: theme.DEFAULT_PADDING,
        paddingBottom: theme.DEFAULT_PADDING * 0.5,
      },
    },
    photoContainerBesideSideBar: {
      desktop: {
        width: Math.min(
          theme.APP_WIDTH * 0.75,
          theme.APP_WIDTH - theme.DEFAULT_SIDE_BAR_WIDTH - theme.DEFAULT_PADDING,
        ),
      },
    },
    photoView: { flex: 1, desktop: { marginTop: theme.DEFAULT_PADDING * 0.5 } },
    fileName: { ...line, fontSize: theme.FONT_SIZE_LARGE, color: theme.GREY05_COLOR },
    detail: { ...line, fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY03_COLOR },
  };
}, genericModalStyles);
