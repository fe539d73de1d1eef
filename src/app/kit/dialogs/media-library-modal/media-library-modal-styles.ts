import { rarezeStyleFactory } from '@/framework';
import { optionsModalStyles } from '../options-modal/options-modal-styles';

export const mediaLibraryModalStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const background = theme.contrastColor(theme.MAIN_COLOR);
  // Large enough to place a face by hand, and sharp enough for the largest avatar.
  const side = Math.max(theme.APP_WIDTH * 0.15, theme.DEFAULT_AVATAR_SIZE_HUGE);
  return {
    CROP_BORDER: padding * 0.5,
    desktopContainer: { alignItems: 'center', gap: padding * 0.5, maxWidth: side + 4 * padding },
    cropArea: {
      width: side,
      height: side,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 2,
      borderStyle: 'dashed',
      borderColor: 'transparent',
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
    },
    cropAreaEmpty: { backgroundColor: theme.GREY01_COLOR, borderColor: theme.GREY02_COLOR },
    cropAreaActive: { borderColor: theme.GREY06_COLOR },
    rotateButton: { position: 'absolute', left: 8, bottom: 8 },
    ROTATE_BUTTON_BG_COLOR: background,
  };
}, optionsModalStyles);
