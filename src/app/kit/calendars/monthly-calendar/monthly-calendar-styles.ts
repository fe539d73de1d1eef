/*
 * Lays out the month calendar: the month and year controls, the row of weekday names, the days
 * with their marks, and the cover shown while waiting. Sizes derive from one cell height, and text
 * colours from the surface they stand on, so a range edge, filled with the main colour, has a text
 * colour of its own. The cover is pinned to all four edges and filled with the calendar's
 * background, which hides controls and days alike.
 */
import { rarezeStyleFactory } from '@/framework';

export const monthlyCalendarStyles = rarezeStyleFactory((theme) => {
  const background = theme.contrastColor(theme.MAIN_COLOR);
  const gap = theme.DEFAULT_PADDING * 0.25;
  // A day is 2 lower than this and has a margin of 1 above and below, so a week takes the full 44
  // or 36.
  const cell = theme.IS_MOBILE ? 44 : 36;
  // Width of a step button, 40 or 32. The year control reserves two of them plus 2.8 times the
  // small font size: with a font of 14 on mobile, 80 + 39.2 = 119.2.
  const step = cell - 4;
  return {
    container: { alignSelf: 'stretch', padding: gap, backgroundColor: background },
    controls: { flexDirection: 'row', gap, paddingBottom: gap },
    control: {
      flexGrow: 1,
      flexDirection: 'row',
      alignItems: 'center',
      borderWidth: 1,
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
      borderColor: theme.DEFAULT_BORDER_COLOR,
    },
    // The longest month, "Septiembre", has room on the smallest phone.
    monthControl: { flexBasis: 0 },
    yearControl: { flexGrow: 0, flexShrink: 0, minWidth: step * 2 + theme.FONT_SIZE_SMALL * 2.8 },
    stepButton: { width: step, height: cell, alignItems: 'center', justifyContent: 'center' },
    controlCaption: {
      ...theme.FONT_REGULAR,
      flex: 1,
      textAlign: 'center',
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.MAIN_COLOR,
    },

    week: { flexDirection: 'row' },
    weekday: {
      ...theme.FONT_REGULAR,
      flex: 1,
      paddingVertical: gap,
      textAlign: 'center',
      fontSize: theme.FONT_SIZE_TINY,
      color: theme.textColor(background, 4),
    },
    day: {
      flex: 1,
      height: cell - 2,
      margin: 1,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
    },
    dayMarked: { backgroundColor: theme.transparentColor(theme.MAIN_COLOR) },
    dayRangeEdge: { backgroundColor: theme.MAIN_COLOR },
    daySelected: { backgroundColor: theme.transparentColor(theme.MAIN_COLOR, 0.5) },
    dayText: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.textColor(background, 3),
    },
    dayTextInMonth: { color: theme.textColor(background, 6) },
    dayTextRangeEdge: { color: theme.textColor(theme.MAIN_COLOR) },
    dayTextToday: { ...theme.FONT_SEMIBOLD, textDecorationLine: 'underline' },

    waitingCover: {
      position: 'absolute',
      top: 0,
      right: 0,
      bottom: 0,
      left: 0,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: background,
    },
  };
});
