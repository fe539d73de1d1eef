/*
 * Lays out the visit history page as a stretched column that leaves side spacing to its children.
 * The header becomes a padded row on desktop only; on mobile the request button brings its own
 * margins instead, since the header has none there.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

export const visitHistoryPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      pageStyle: {
        flex: 1,
        minHeight: 0,
        alignItems: 'stretch',
        justifyContent: 'flex-start',
        paddingHorizontal: 0,
      },
      header: {
        desktop: {
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'space-between',
          paddingTop: theme.DEFAULT_PADDING,
          paddingHorizontal: theme.DEFAULT_PADDING * 1.3,
        },
      },
      title: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_HUGE, color: theme.FONT_ASPHALT },
      requestButton: { mobile: { marginTop: 16, marginHorizontal: theme.DEFAULT_PADDING * 0.666 } },
    }),
    baseSheet,
  );
