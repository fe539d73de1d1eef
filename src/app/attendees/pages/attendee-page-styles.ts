/*
 * Builds the two style sheets that the attendee pages share, one for pages with a form and one for
 * pages with only a notice. Each takes the page's base sheet and derives its sizes and colors
 * mostly from the theme.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

/** The pages on which a guest says who they are. */
export const attendeeJoinPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      column: { desktop: { width: '100%', maxWidth: 600, alignSelf: 'center' } },
      pageHeaderIcon: { fontSize: theme.ICON_SIZE_XLARGE * 0.75, color: theme.MAIN_COLOR },
    }),
    baseSheet,
  );

/** The pages that only tell a guest how things stand. */
export const attendeeNoticeStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    // The unit for the spacing below: a padding of 16 gives the notice 32 at the top and the title
    // 8 above and below.
    const padding = theme.DEFAULT_PADDING;
    // Three quarters of the theme's size, so 80 becomes 60. Both icons share it and differ only in
    // color.
    const iconSize = theme.ICON_SIZE_XLARGE * 0.75;
    return {
      notice: {
        alignSelf: 'center',
        width: '100%',
        paddingHorizontal: padding,
        paddingTop: padding * 2,
        desktop: { maxWidth: theme.MAIN_COLUMN_NARROW_WIDTH },
      },
      wideNotice: { desktop: { maxWidth: theme.MAIN_COLUMN_WIDTH } },
      title: {
        ...theme.FONT_SEMIBOLD,
        fontSize: theme.FONT_SIZE_XMEDIUM,
        paddingVertical: padding / 2,
      },
      text: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.GREY06_COLOR,
        textAlign: 'center',
      },
      waitingIcon: { fontSize: iconSize, color: theme.MAIN_COLOR },
      denialIcon: { fontSize: iconSize, color: theme.RED_COLOR },
      denialTitle: { fontSize: theme.FONT_SIZE_XXLARGE, paddingTop: padding * 2 },
      illustration: { height: 137, width: '100%' },
      logo: { alignSelf: 'center', width: theme.ICON_SIZE_XLARGE * 2 },
    };
  }, baseSheet);
