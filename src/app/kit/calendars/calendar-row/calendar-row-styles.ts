/*
 * Styles the date line of a calendar row and hands the expandable row's sheet to the factory
 * beside its own. The line is taller on mobile: a default padding of 16 gives 30 there and 24
 * elsewhere.
 */
import { rarezeStyleFactory } from '@/framework';
import { expandableRowStyles } from '../../expandable-row/expandable-row-styles';

export const calendarRowStyles = rarezeStyleFactory(
  (theme) => {
    // Both text colours are worked out against this background: shade 6 with a date, 4 without.
    const background = theme.contrastColor(theme.MAIN_COLOR);
    return {
      rowContainer: { mobile: { paddingVertical: 0 } },
      dateLine: { height: theme.DEFAULT_PADDING * (theme.IS_MOBILE ? 1.875 : 1.5), justifyContent: 'center' },
      dateText: {
        ...theme.FONT_REGULAR,
        paddingLeft: theme.DEFAULT_FIELD_PADDING || theme.DEFAULT_PADDING * 0.5,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.textColor(background, 6),
      },
      dateTextNoValue: { color: theme.textColor(background, 4) },
    };
  },
  [expandableRowStyles],
);
