/*
 * Holds the looks that the weekday header, the range stepper and the failure line take from one
 * sheet. The seven weekdays share the width evenly, and the failure wraps where its text and link
 * don't fit side by side.
 */
import { rarezeStyleFactory } from '@/framework';

/**
 * The range's minWidth of 150 keeps the arrows in place while shorter captions change between
 * them. The entry for today names no size, as it is laid over both the weekday's name and its
 * number.
 */
export const weekPartsStyles = rarezeStyleFactory((theme) => ({
  weekdays: {
    flexDirection: 'row',
    paddingVertical: 6,
    backgroundColor: theme.contrastColor(theme.MAIN_COLOR),
    borderBottomWidth: 1,
    borderColor: theme.BORDER_COLOR,
  },
  weekday: { flex: 1, minWidth: 0, alignItems: 'center' },
  weekdayName: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_TINY, color: theme.FONT_MAKO },
  weekdayNumber: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_MEDIUM, color: theme.FONT_ASPHALT },
  today: { ...theme.FONT_SEMIBOLD, color: theme.MAIN_COLOR },

  stepper: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  step: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  range: {
    ...theme.FONT_REGULAR,
    minWidth: 150,
    textAlign: 'center',
    fontSize: theme.FONT_SIZE_XMEDIUM,
    color: theme.FONT_ASPHALT,
  },

  failure: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: 8,
    paddingBottom: 8,
  },
  failureText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.ERROR_COLOR },
}));
