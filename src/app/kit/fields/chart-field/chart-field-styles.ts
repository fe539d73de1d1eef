/*
 * Adds a small main-coloured right icon and a narrow column of unpadded template icons to the
 * popup field's styles.
 */
import { rarezeStyleFactory } from '@/framework';
import { popupFieldStyles } from '../popup-field/popup-field-styles';

export const chartFieldStyles = rarezeStyleFactory(
  (theme) => ({
    rightIcon: { color: theme.MAIN_COLOR, fontSize: theme.ICON_SIZE_SMALL },
    templateIcon: { paddingLeft: 0, fontSize: theme.FONT_SIZE_SMALL },
    templateIconContainer: { width: theme.DEFAULT_PADDING },
  }),
  [popupFieldStyles],
);
