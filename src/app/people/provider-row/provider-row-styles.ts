import { rarezeStyleFactory } from '@/framework';
import { personRowStyles } from '../person-row-styles';

export const providerRowStyles = rarezeStyleFactory(
  (theme) => ({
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
    actions: { flexDirection: 'row', justifyContent: 'flex-end', desktop: { minWidth: 140 } },
    action: { minWidth: 60, minHeight: 48, justifyContent: 'center', desktop: { minWidth: 70 } },
    actionCaption: { fontSize: theme.FONT_SIZE_TINY },
    rightIconContainer: { width: 50, alignItems: 'center' },
  }),
  personRowStyles,
);
