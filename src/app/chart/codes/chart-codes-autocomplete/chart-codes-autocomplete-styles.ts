/*
 * Extends the styles of the general autocomplete field with those for the favourites icon, the
 * header and the rows of codes.
 */
import { autoCompleteFieldStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const chartCodesAutocompleteStyles = rarezeStyleFactory(
  (theme) => {
    // Spacing is derived from the theme: a padding of 16 gives 8 inside the header and 8 between
    // texts and star.
    const padding = theme.DEFAULT_PADDING;
    // The base of all texts here. `FONT_SEMIBOLD` is spread after it, so that its font settings
    // win over those of `FONT_REGULAR`.
    const text = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY06_COLOR };
    return {
      favoritesIcon: { color: theme.MAIN_COLOR, fontSize: theme.FONT_SIZE_MEDIUM },
      favoritesIconContainer: { width: theme.DEFAULT_FIELD_HEIGHT, paddingRight: 0 },
      favoritesShown: { backgroundColor: theme.fadedColor(theme.MAIN_COLOR, 0.1) },
      header: { padding: padding / 2, borderBottomWidth: 1, borderColor: theme.DEFAULT_BORDER_COLOR },
      headerText: { ...text, ...theme.FONT_SEMIBOLD, textAlign: 'center' },
      codeRow: {
        flexGrow: 1,
        flexShrink: 1,
        alignSelf: 'stretch',
        flexDirection: 'row',
        alignItems: 'center',
        gap: padding / 2,
        paddingVertical: theme.DEFAULT_UNIT_SIZE,
      },
      codeTexts: { flex: 1 },
      code: { ...text, ...theme.FONT_SEMIBOLD },
      codeDescription: text,
      star: { fontSize: theme.FONT_SIZE_SMALL, color: theme.FAVORITE_STAR_COLOR },
    };
  },
  [autoCompleteFieldStyles],
);
