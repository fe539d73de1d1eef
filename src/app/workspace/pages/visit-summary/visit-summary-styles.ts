/*
 * Builds the style sheet of the visit summary from the theme, together with the base sheet it is
 * given; the summary page looks the entries up by name for its completed mark, its download area
 * and the notice below a disabled download.
 */
import { tabletInset } from '@/app/kit';
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

export const visitSummaryPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      completedText: {
        ...theme.FONT_REGULAR,
        marginLeft: 'auto',
        marginRight: theme.DEFAULT_PADDING,
        fontSize: theme.FONT_SIZE_TINY,
        color: theme.SUCCESS_COLOR,
      },
      downloadContainer: {
        padding: theme.DEFAULT_PADDING,
        // In line with the page's own buttons.
        tablet: { paddingHorizontal: tabletInset(theme, theme.DEFAULT_PADDING) },
        borderBottomWidth: 1,
        borderColor: theme.DEFAULT_BORDER_COLOR,
      },
      noPermissionText: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_MAKO },
      buttonsContainer: { marginTop: 'auto' },
    }),
    baseSheet,
  );
