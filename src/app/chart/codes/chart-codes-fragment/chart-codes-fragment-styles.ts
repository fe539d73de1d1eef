/*
 * Builds the styles of the code editor from the theme. The upper-case entries are bare values that
 * the component reads with styleProp, and the others are style objects that it names in calls of
 * style. A row's bottom margin of -1 lets the next row overlap its border, so the lines between
 * rows don't add up.
 */
import { rarezeStyleFactory } from '@/framework';

export const chartCodesFragmentStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const indent = theme.DEFAULT_FIELD_PADDING;
  // Shared by text and bold; bold spreads the semibold font last, so that it wins over the regular
  // one.
  const text = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY06_COLOR };
  return {
    ICON_SIZE: theme.FONT_SIZE_MEDIUM,
    INACTIVE_COLOR: theme.INACTIVE_BTN_TXT_COLOR,
    OUTLINE_COLOR: theme.GREY04_COLOR,
    STAR_COLOR: theme.FAVORITE_STAR_COLOR,
    text,
    bold: { ...text, ...theme.FONT_SEMIBOLD },
    titleRow: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      paddingHorizontal: indent,
      paddingTop: padding / 2,
    },
    iconButton: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
    list: {
      flexGrow: 0,
      marginHorizontal: indent,
      borderWidth: 1,
      borderRadius: 6,
      borderColor: theme.DEFAULT_BORDER_COLOR,
      backgroundColor: theme.GREY01_COLOR,
      desktop: { height: 300 },
    },
    emptyList: { height: 200, alignItems: 'center', justifyContent: 'center', desktop: { height: 200 } },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      borderBottomWidth: 1,
      marginBottom: -1,
      borderColor: theme.DEFAULT_BORDER_COLOR,
    },
    highlighted: { backgroundColor: theme.fadedColor(theme.MAIN_COLOR, 0.15) },
    rowTexts: { flex: 1, padding: padding / 2 },
    history: { paddingHorizontal: indent, paddingTop: padding, gap: 2 },
  };
});
