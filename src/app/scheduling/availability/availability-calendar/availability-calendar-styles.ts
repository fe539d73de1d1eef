/*
 * Holds the looks of the availability calendar: its controls and legend, the scrolling week grid
 * and the details of a block. Row heights and the width of the time column come from the constants
 * in `gestures`, and column widths from `columns`, which the calendar also uses to place things.
 * Sizes that were typed in here by hand would let the drawn lines drift from the computed
 * positions.
 */
import { rarezeStyleFactory } from '@/framework';
import { columns } from '../../week/week';
import { ROW_PITCH, TIME_CELL_WIDTH } from '../gestures';

/**
 * The three entries that are made by `dot` are named like the kinds in the calendar's legend,
 * which looks them up by kind. The line for the present time ignores the pointer, so that a press
 * on it reaches the grid below.
 */
export const availabilityCalendarStyles = rarezeStyleFactory((theme) => {
  // Used for the legend and, with a line height of its own, for the times at the left.
  const small = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_TINY, color: theme.FONT_MAKO };
  // The legend's circles are icons, so their size is a font size. The color is faded by the theme.
  const dot = (color: string) => ({ fontSize: theme.FONT_SIZE_XSMALL, color: theme.fadedColor(color, 0.5) });
  return {
    container: { flexGrow: 1, flexShrink: 1, minHeight: 0 },
    controls: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      columnGap: theme.DEFAULT_PADDING / 2,
      mobile: { justifyContent: 'center' },
    },
    legend: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      justifyContent: 'center',
      flexShrink: 1,
      columnGap: 16,
    },
    legendEntry: { flexDirection: 'row', alignItems: 'center', gap: 4 },
    legendText: small,
    schedulable_and_available: dot(theme.PALETTE009_COLOR),
    schedulable_only: dot(theme.PALETTE002_COLOR),
    available_only: dot(theme.PALETTE006_COLOR),
    filters: { flexGrow: 0, paddingVertical: 8 },

    scrollArea: { flexGrow: 1, flexShrink: 1, flexBasis: 360, minHeight: 240 },
    // The padding keeps the caption of the line that is scrolled to clear of the weekdays.
    week: { flexDirection: 'row', paddingTop: 10, userSelect: 'none' },
    timeColumn: { width: TIME_CELL_WIDTH },
    timeCaption: { ...small, position: 'absolute', right: 6, lineHeight: ROW_PITCH - 1 },
    grid: { flex: 1 },
    row: {
      flexDirection: 'row',
      height: ROW_PITCH,
      borderBottomWidth: 1,
      borderBottomColor: theme.GREY02_COLOR,
    },
    quarterRow: { borderStyle: 'dashed' },
    lastRow: { borderBottomWidth: 0 },
    dayStartRow: { borderStyle: 'solid', borderBottomWidth: 2, borderBottomColor: theme.FONT_STORM },
    cell: { width: columns(1), borderLeftWidth: 1, borderColor: theme.GREY02_COLOR },
    nowLine: {
      position: 'absolute',
      width: columns(1),
      height: 2,
      backgroundColor: theme.MAIN_COLOR,
      pointerEvents: 'none',
    },

    details: { width: 365, padding: theme.DEFAULT_PADDING / 2, gap: 8 },
    detailsHeader: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    detailsTitle: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XMEDIUM, color: theme.FONT_ASPHALT },
    detailsLine: { flexDirection: 'row', alignItems: 'center', gap: 12 },
    detailsIcon: { fontSize: theme.ICON_SIZE_SMALL, color: theme.FONT_MAKO },
    detailsField: { flex: 1, minWidth: 0 },
    detailsButtons: { flexDirection: 'row', justifyContent: 'flex-end', gap: theme.DEFAULT_PADDING / 2 },
  };
});
