/*
 * Lays out a filter bar as a row with a group at either end, and spaces its fields by the theme's
 * padding.
 */
import { rarezeStyleFactory } from '@/framework';

export const filterBarStyles = rarezeStyleFactory((theme) => {
  // With a padding of 20 a filter field is 160 + 20 = 180 wide: the gap on its right is added, not
  // taken from the field.
  const padding = theme.DEFAULT_PADDING;
  return {
    container: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      desktop: { paddingVertical: padding * 0.75, paddingHorizontal: padding * 1.3 },
    },
    leftContainer: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    rightContainer: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'flex-end',
      mobile_browser: { width: '100%' },
    },
    filterField: { width: 160 + padding, paddingRight: padding },
    filterOptions: { minWidth: 160 },
    dateRangeField: { minWidth: 250, paddingRight: padding * 0.5 },
    searchIcon: { color: theme.GREY04_COLOR, fontSize: theme.FONT_SIZE_XMEDIUM },
    searchField: { width: '100%', desktop: { width: 256 } },
  };
});
