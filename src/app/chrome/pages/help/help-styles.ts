/*
 * Stretches the help page; its fragment takes the full width on mobile, and on desktop has auto
 * side margins and is at least 480 wide.
 */
import { FILL, rarezeStyleFactory, type StyleSheet } from '@/framework';

export const helpPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      pageStyle: { alignSelf: 'stretch', flexGrow: 1 },
      fragment: {
        ...FILL,
        paddingVertical: theme.DEFAULT_PADDING,
        mobile: { width: '100%', paddingHorizontal: theme.DEFAULT_PADDING },
        desktop: { marginHorizontal: 'auto', minWidth: 480 },
      },
    }),
    baseSheet,
  );
