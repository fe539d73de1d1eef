/*
 * Turns the theme into the styles of the prescription form. Shared pieces for the side padding and
 * two sizes of text are spread into the single styles, so one change reaches the places that use
 * them. Nested `tablet` and `desktop` entries override the values around them.
 */
import { tabletInset } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const prescriptionFormStyles = rarezeStyleFactory((theme) => {
  const inset = { paddingHorizontal: theme.DEFAULT_FIELD_PADDING };
  const text = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.FONT_ASPHALT };
  // The size and colour follow the spread because they replace those of `text`.
  const small = { ...text, fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_MAKO };
  // In `favoritesIconOpen` the margin of -6 cancels the padding of 6: the background grows around
  // the icon without moving its neighbours. Favourites fall back to a side padding of 12 where the
  // theme's is 0.
  return {
    pharmacy: { ...inset, marginBottom: 4 },
    title: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 8,
      paddingVertical: 16,
    },
    titleIcon: { fontSize: theme.ICON_SIZE_MEDIUM, color: theme.MAIN_COLOR },
    titleText: { ...text, ...theme.FONT_SEMIBOLD },
    spinner: { paddingVertical: 16 },
    favoritesIcon: { fontSize: theme.ICON_SIZE_SMALL, color: theme.MAIN_COLOR },
    favoritesIconOpen: {
      margin: -6,
      padding: 6,
      backgroundColor: theme.transparentColor(theme.MAIN_COLOR),
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
    },
    favorites: {
      backgroundColor: theme.BACKGROUND_BLUE,
      desktop: { borderRadius: theme.DEFAULT_BORDER_RADIUS },
    },
    favorite: { paddingVertical: 10, paddingHorizontal: theme.DEFAULT_FIELD_PADDING || 12, gap: 2 },
    favoriteName: { ...text, ...theme.FONT_SEMIBOLD },
    deliveryForm: small,
    note: { ...inset, paddingTop: 16, gap: 4 },
    errorText: { ...small, color: theme.ERROR_COLOR },
    errorLabel: theme.FONT_SEMIBOLD,
    submittedText: { ...small, textAlign: 'center' },
    buttons: {
      ...inset,
      paddingVertical: 16,
      gap: 8,
      tablet: { paddingHorizontal: tabletInset(theme, theme.DEFAULT_FIELD_PADDING) },
    },
    buttonRow: { flexDirection: 'row', gap: 12 },
    rowButton: { flex: 1 },
    question: { alignSelf: 'stretch', gap: 8 },
    questionText: text,
  };
});
