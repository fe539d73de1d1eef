/*
 * Styles the title block of a page: icon, title and description centred below each other, and a
 * separate row for a title on top. In that row buttonContainer takes the width the title leaves
 * and pushes its content to the far end. Desktop layouts drop the top padding and use larger
 * titles.
 */
import { rarezeStyleFactory } from '@/framework';

export const pageHeaderStyles = rarezeStyleFactory((theme) => {
  // A quarter of the padding, 4 when DEFAULT_PADDING is 16. It is both the space above the
  // description and an entry of its own, so the two can't drift apart.
  const DESCRIPTIVE_TEXT_PADDING = theme.DEFAULT_PADDING * 0.25;
  // Shared by title and description; it follows from the contrast to MAIN_COLOR, so a new main
  // colour changes both.
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6);
  return {
    DESCRIPTIVE_TEXT_PADDING,
    pageHeader: {
      alignItems: 'center',
      justifyContent: 'center',
      paddingTop: theme.DEFAULT_PADDING + theme.DEFAULT_TOP_PADDING,
      paddingBottom: theme.DEFAULT_PADDING,
      desktop: { paddingTop: 0 },
      tablet: { paddingHorizontal: theme.DEFAULT_PADDING * 2 },
    },
    pageHeaderIcon: { fontSize: 32, marginBottom: theme.DEFAULT_PADDING * 0.4375 },
    pageHeaderContainer: { desktop: { maxWidth: theme.DEFAULT_PAGE_WIDTH } },
    pageTitleText: {
      ...theme.FONT_LIGHT,
      color,
      fontSize: theme.FONT_SIZE_LARGE,
      textAlign: 'center',
      paddingHorizontal: theme.DEFAULT_PADDING,
      desktop: { fontSize: theme.FONT_SIZE_HUGE, paddingHorizontal: 0 },
    },
    pageDescriptionText: {
      ...theme.FONT_REGULAR,
      color,
      fontSize: theme.FONT_SIZE_SMALL,
      textAlign: 'center',
      paddingHorizontal: theme.DEFAULT_PADDING,
      paddingTop: DESCRIPTIVE_TEXT_PADDING,
      desktop: { _lineHeight: '1.7em', paddingHorizontal: 0 },
    },
    topContainer: {
      flexDirection: 'row',
      alignItems: 'center',
      paddingTop: theme.DEFAULT_PADDING,
      paddingBottom: theme.DEFAULT_PADDING,
      paddingHorizontal: theme.DEFAULT_PADDING,
      // Where the titles of lists stand.
      desktop: { alignSelf: 'center', width: '100%', maxWidth: 960, paddingTop: 0 },
    },
    titleContainer: {},
    buttonContainer: { flex: 1, alignItems: 'flex-end' },
  };
});
