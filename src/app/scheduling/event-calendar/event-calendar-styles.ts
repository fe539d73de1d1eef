/*
 * Holds the looks and the measures of the event calendar. The exported measures are shared with
 * the component, which computes positions from them, so the drawn grid and the placed visits stay
 * in step. Colors derive from the theme's main color and the one that contrasts with it. Widths of
 * days come from the week's column helper, as they do in the component.
 */
import { rarezeStyleFactory } from '@/framework';
import { columns } from '../week/week';

/**
 * An hour's box is 61 high, of which its top border takes 1, so a visit at 09:00 starts at 9 * 61
 * = 549. Changing this moves lines, captions and visits together.
 */
const HOUR_CELL_HEIGHT = 60;
/** An hour's cell and its line. */
export const HOUR_PITCH = HOUR_CELL_HEIGHT + 1;
/**
 * A month cell of 120 is filled exactly: 45 above the visits, two visits of 25, a line of 24 for
 * further ones and the bottom border of 1. A larger value needs a higher cell.
 */
export const EVENT_HEIGHT = 25;
/**
 * The week's header is inset by the same width, which keeps the weekdays above their columns.
 */
export const TIME_COLUMN_WIDTH = 52;

export const eventCalendarStyles = rarezeStyleFactory((theme) => {
  const main = theme.MAIN_COLOR;
  // Serves as the text color on today's filled circle and as the ground into which the faded main
  // color of a visit is blended.
  const paper = theme.contrastColor(main);
  // Styles that spread this set their own size or color after it, since the later entry wins.
  const small = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_TINY, color: theme.FONT_MAKO };
  // The constant type keeps the literal values, which the style types ask for instead of plain
  // strings.
  const centered = { alignItems: 'center', justifyContent: 'center' } as const;
  const borderColor = theme.GREY02_COLOR;
  // The hour captions are raised by 7 to stand beside their lines, which fits into the 10 of
  // padding above the grid.
  return {
    container: { flex: 1, minHeight: 0 },
    controls: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      minHeight: 90,
      alignContent: 'center',
      gap: 8,
    },
    modes: { flexDirection: 'row', gap: 8 },
    mode: {
      ...centered,
      width: 40,
      height: 40,
      borderRadius: 20,
      borderWidth: 1,
      borderColor: theme.BORDER_COLOR,
    },
    modeActive: { borderColor: main },
    modeCaption: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_MAKO },
    modeCaptionActive: { color: main },
    provider: { width: 240, mobile: { width: '100%' } },
    providerRow: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.FONT_ASPHALT,
      padding: 12,
    },
    waiting: { ...centered, flex: 1 },
    scrollArea: { flex: 1, minHeight: 0 },
    line: { flexDirection: 'row' },
    // The padding keeps the caption of the hour that is scrolled to in sight.
    hours: { flexDirection: 'row', paddingTop: 10 },

    timeCaption: { width: TIME_COLUMN_WIDTH, height: HOUR_PITCH },
    timeCaptionText: {
      ...small,
      fontSize: theme.FONT_SIZE_XTINY,
      top: -7,
      paddingRight: 6,
      textAlign: 'right',
    },
    grid: { flex: 1 },
    hour: { flexDirection: 'row', height: HOUR_PITCH, borderTopWidth: 1, borderColor },
    hourCell: { flex: 1, borderLeftWidth: 1, borderColor },
    nowLine: { position: 'absolute', height: 2, backgroundColor: main, pointerEvents: 'none' },

    day: { width: columns(1), height: 120, borderLeftWidth: 1, borderBottomWidth: 1, borderColor },
    dayButton: {
      position: 'absolute',
      top: 0,
      right: 0,
      bottom: 0,
      left: 0,
      alignItems: 'flex-end',
      padding: 6,
    },
    dayNumber: { ...centered, width: 30, height: 30, borderRadius: 15 },
    dayNumberToday: { backgroundColor: main },
    dayText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_STORM },
    dayTextInMonth: { color: theme.FONT_ASPHALT },
    dayTextToday: { color: paper },
    dayEvents: { marginTop: 45 },
    moreItems: { ...small, color: main, paddingHorizontal: 6, lineHeight: 24 },

    event: {
      flexDirection: 'row',
      alignItems: 'flex-start',
      height: EVENT_HEIGHT,
      paddingHorizontal: 6,
      paddingTop: 4,
      overflow: 'hidden',
      borderLeftWidth: 1,
      borderLeftColor: main,
      borderBottomWidth: 1,
      borderBottomColor: paper,
      backgroundColor: theme.blendColors(paper, theme.fadedColor(main, 0.2)),
    },
    eventCompleted: { backgroundColor: theme.GREY02_COLOR },
    eventText: { ...small, flex: 1, color: theme.FONT_ASPHALT, whiteSpace: 'pre' },
    eventTextCompleted: { textDecorationLine: 'line-through' },
    eventIcon: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_MAKO },

    popup: { width: 215, padding: 12 },
    popupHeader: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    popupWeekday: small,
    popupDay: {
      ...theme.FONT_LIGHT,
      fontSize: theme.FONT_SIZE_HUGE,
      color: theme.FONT_ASPHALT,
      paddingBottom: 8,
    },
    popupEvents: { maxHeight: 10 * EVENT_HEIGHT },
  };
});
