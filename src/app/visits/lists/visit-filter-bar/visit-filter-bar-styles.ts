import { filterBarStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const visitFilterBarStyles = rarezeStyleFactory(
  (theme) => ({
    // A bar with every filter is wider than a small window.
    container: { flexWrap: 'wrap', rowGap: 8 },
    leftContainer: { flexShrink: 1, flexWrap: 'wrap', justifyContent: 'flex-start', rowGap: 8 },
    providerRow: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      paddingHorizontal: theme.DEFAULT_PADDING / 2,
    },
    rightContainer: { mobile: { width: '100%' } },
  }),
  [filterBarStyles],
);
