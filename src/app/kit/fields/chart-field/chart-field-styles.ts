import { rarezeStyleFactory } from '@/framework';
import { popupFieldStyles } from '../popup-field/popup-field-styles';

export const chartFieldStyles = rarezeStyleFactory(
  (theme) => ({
    rightIcon: { color: theme.MAIN_COLOR, fontSize: theme.ICON_SIZE_SMALL },
    templatePrompt: {
      position: 'absolute',
      top: 0,
      left: 0,
      right: theme.DEFAULT_FIELD_HEIGHT,
      height: theme.DEFAULT_FIELD_HEIGHT,
    },
    templateIcon: { paddingLeft: 0, fontSize: theme.FONT_SIZE_SMALL },
    templateIconContainer: { width: theme.DEFAULT_PADDING },
  }),
  [popupFieldStyles],
);
