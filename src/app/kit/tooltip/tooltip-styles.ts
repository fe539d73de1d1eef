import { rarezeStyleFactory } from '@/framework';
import { popupStyles } from '../popup/popup-styles';

export const tooltipStyles = rarezeStyleFactory(
  (theme) => ({
    tooltipContainer: { flex: 0, browser: { userSelect: 'none' } },
    internalContainer: {
      maxWidth: (theme as { TOOLTIP_MAX_WIDTH?: number }).TOOLTIP_MAX_WIDTH ?? 300,
      backgroundColor: theme.GREY06_COLOR,
    },
    arrow: { width: 11, height: 11, borderWidth: 5.5 },
    tooltipCaption: {
      ...theme.FONT_LIGHT,
      fontSize: theme.FONT_SIZE_SMALL,
      textAlign: 'center',
      color: theme.textColor(theme.GREY06_COLOR, 5),
      paddingHorizontal: theme.DEFAULT_PADDING / 4,
      paddingVertical: theme.DEFAULT_PADDING / 6,
    },
  }),
  popupStyles,
);
