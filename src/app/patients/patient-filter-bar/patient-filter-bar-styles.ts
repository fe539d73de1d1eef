/*
 * Adapts the shared filter bar's sheet with mobile padding, a search that fills the mobile width,
 * and filter fields that widen with the theme: a padding of 16 gives 196.
 */
import { filterBarStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const patientFilterBarStyles = rarezeStyleFactory(
  (theme) => ({
    container: {
      mobile: { paddingHorizontal: theme.DEFAULT_PADDING, paddingVertical: theme.DEFAULT_PADDING / 2 },
    },
    rightContainer: { mobile: { flex: 1 } },
    filterField: { width: 180 + theme.DEFAULT_PADDING },
  }),
  filterBarStyles,
);
