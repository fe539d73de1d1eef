/*
 * Derives a tooltip's look from the theme and hands popupStyles to the factory along with it. The
 * box is at most 300 wide unless the theme has TOOLTIP_MAX_WIDTH, and the caption's colour is
 * computed from the same GREY06_COLOR that fills the box, so the two have to change together.
 */
import { rarezeStyleFactory } from '@/framework';
import { popupStyles } from '../popup/popup-styles';

const ARROW_SIZE = 11;
/**
 * 11 / 2 = 5.5: two borders of this width add up to the arrow's own size.
 */
const ARROW_ROOM = ARROW_SIZE / 2;

export const tooltipStyles = rarezeStyleFactory(
  (theme) => ({
    tooltipContainer: { flex: 0, browser: { userSelect: 'none' } },
    internalContainer: {
      maxWidth: (theme as { TOOLTIP_MAX_WIDTH?: number }).TOOLTIP_MAX_WIDTH ?? 300,
      backgroundColor: theme.GREY06_COLOR,
    },
    arrow: { width: ARROW_SIZE, height: ARROW_SIZE, borderWidth: ARROW_ROOM },
    containerWithArrowRight: { paddingLeft: ARROW_ROOM },
    containerWithArrowLeft: { paddingRight: ARROW_ROOM },
    containerWithArrowTop: { paddingBottom: ARROW_ROOM },
    containerWithArrowBottom: { paddingTop: ARROW_ROOM },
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
