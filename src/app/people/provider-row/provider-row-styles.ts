/*
 * Style sheet for a provider's row, built from the theme and combined with the sheet of the
 * general person row. The row also asks for `name`, `detail` and `avatar`, which are not set here.
 */
import { rarezeStyleFactory } from '@/framework';
import { personRowStyles } from '../person-row-styles';

/**
 * `minWidth: 0` lets a group get narrower than its text, so that a long name wraps or is cut.
 */
export const providerRowStyles = rarezeStyleFactory(
  (theme) => ({
    // With large text a phone has no room for the name beside the actions: they stand below it.
    row: { mobile: { flexWrap: 'wrap' } },
    texts: { mobile: { flexBasis: 96 } },
    group: { flexShrink: 1, minWidth: 0, gap: 2 },
    line: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'baseline',
      justifyContent: 'flex-start',
      columnGap: theme.DEFAULT_PADDING * 0.75,
    },
    price: theme.FONT_SEMIBOLD,
    availableNow: { color: theme.SUCCESS_COLOR },
    appointmentOnly: { color: theme.PALETTE002_COLOR },
    actions: {
      flexDirection: 'row',
      justifyContent: 'flex-end',
      marginLeft: 'auto',
      desktop: { minWidth: 140 },
    },
    action: { minWidth: 60, minHeight: 48, justifyContent: 'center', desktop: { minWidth: 70 } },
    actionCaption: { fontSize: theme.FONT_SIZE_TINY },
    rightIconContainer: { width: 50, alignItems: 'center' },
  }),
  personRowStyles,
);
