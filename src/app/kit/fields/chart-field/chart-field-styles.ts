import { rarezeStyleFactory } from '@/framework';
import { popupFieldStyles } from '../popup-field/popup-field-styles';

export const chartFieldStyles = rarezeStyleFactory(
  (theme, field) => ({
    rightIcon: { color: theme.MAIN_COLOR, fontSize: field.CAPTION_MAXIMIZED_FONT_SIZE },
    templateIcon: { paddingLeft: 0, fontSize: theme.FONT_SIZE_SMALL },
    templateIconContainer: { width: theme.DEFAULT_PADDING },
  }),
  [popupFieldStyles],
);
