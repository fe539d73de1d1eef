/*
 * Builds the styles of the picture dialog together with those of the options modal. The upper-case
 * entries are plain values that the component reads one by one, while the others are styles for
 * its views.
 */
import { rarezeStyleFactory } from '@/framework';
import { optionsModalStyles } from '../options-modal/options-modal-styles';

export const mediaLibraryModalStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const background = theme.contrastColor(theme.MAIN_COLOR);
  // The crop area is square: an APP_WIDTH of 1200 gives sides of 180.
  const side = theme.APP_WIDTH * 0.15;
  return {
    CROP_BORDER: padding * 0.5,
    desktopContainer: { alignItems: 'center', gap: padding * 0.5, maxWidth: 450 },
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
