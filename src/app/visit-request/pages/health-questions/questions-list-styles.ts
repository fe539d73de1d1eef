/*
 * Builds the styles that the health question pages and the list pages share, on top of a sheet
 * handed in by the caller.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

/**
 * A function of the base sheet, so pageFactory receives it uncalled. The desktop and mobile keys
 * limit a style to that layout.
 */
export const questionsListStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      column: { desktop: { width: '100%', maxWidth: theme.MAIN_COLUMN_WIDTH, alignSelf: 'center' } },
      pageHeaderIcon: { fontSize: 48, color: theme.MAIN_COLOR },
      questionnaire: { mobile: { paddingTop: theme.DEFAULT_PADDING } },
      heading: {
        ...theme.FONT_SEMIBOLD,
        fontSize: theme.FONT_SIZE_XMEDIUM,
        color: theme.GREY06_COLOR,
        paddingHorizontal: theme.DEFAULT_PADDING,
        paddingTop: theme.DEFAULT_PADDING,
        paddingBottom: theme.DEFAULT_PADDING / 2,
      },
    }),
    baseSheet,
  );
