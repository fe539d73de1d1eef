/*
 * Provides the style sheets of the insurance pages, each laid over the base sheet it is given.
 * Sizes and colors are computed from the theme, and the small print under the question and the
 * confirmation shares one style.
 */
import { rarezeStyleFactory, type StyleSheet, type ThemeProps } from '@/framework';

export const insurancePageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    const padding = theme.DEFAULT_PADDING;
    // Derived from the contrast to the main color, so section titles follow a practice's theme.
    const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6);
    // Only on desktop do the two sections of the confirmation share a row. There minWidth: 0 lets
    // a section shrink below the width of its content, so both keep equal halves.
    return {
      pageStyle: {
        justifyContent: 'flex-start',
        desktop: {
          alignSelf: 'center',
          width: '100%',
          maxWidth: theme.MAIN_COLUMN_WIDTH * 1.1,
          paddingHorizontal: padding,
        },
      },
      sections: { gap: padding, desktop: { flexDirection: 'row', alignItems: 'flex-start' } },
      section: { desktop: { flex: 1, minWidth: 0 } },
      sectionHeader: {
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
        paddingLeft: theme.DEFAULT_FIELD_PADDING,
        paddingRight: theme.DEFAULT_FIELD_PADDING * 0.5,
        tablet: { marginHorizontal: theme.DEFAULT_TABLET_PADDING },
      },
      sectionTitle: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XMEDIUM, color },
      editButton: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
      note: noteStyle(theme),
    };
  }, baseSheet);

export const addInsuranceQuestionPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => ({ note: noteStyle(theme) }), baseSheet);

export const reviewInsurancePageStyles = (baseSheet: StyleSheet) => rarezeStyleFactory(() => ({}), baseSheet);

/**
 * A function declaration is hoisted, so the sheets above can use it. The const assertion keeps
 * "center" a literal type instead of a plain string.
 */
function noteStyle(theme: ThemeProps) {
  return {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_SMALL * 0.85,
    color: theme.FONT_GUNPOWDER,
    textAlign: 'center',
    paddingHorizontal: theme.DEFAULT_PADDING,
    paddingBottom: theme.DEFAULT_PADDING * 0.5,
  } as const;
}
