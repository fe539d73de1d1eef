import { filterBarStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const visitFilterBarStyles = rarezeStyleFactory(
  (theme) => ({
    // A bar with every filter is wider than a small window.
    container: {
      flexWrap: 'wrap',
      rowGap: 8,
      desktop: theme.SCREEN_WIDTH < 1000 ? { paddingHorizontal: theme.DEFAULT_PADDING / 2 } : {},
    },
    leftContainer: { flexShrink: 1, flexWrap: 'wrap', justifyContent: 'flex-start', rowGap: 8 },
    providerRow: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      paddingHorizontal: theme.DEFAULT_PADDING / 2,
    },
    // With text at 150 %, two stand beside each other next to the side bar.
    ...(theme.SCREEN_WIDTH < 1000 && {
      filterField: { width: 160, paddingRight: theme.DEFAULT_PADDING / 2 },
      dateRangeField: { minWidth: 210, paddingRight: theme.DEFAULT_PADDING / 2 },
    }),
    rightContainer: { mobile: { width: '100%' } },
  }),
  [filterBarStyles],
);
