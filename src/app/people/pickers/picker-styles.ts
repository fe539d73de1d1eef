/*
 * Builds the style sheet of the pickers from the theme, with `popupFieldStyles` passed along as
 * the second argument. `Picker` looks its entries up by name, for the list, its rows and its
 * loading and empty states.
 */
import { popupFieldStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

/**
 * Caps the list and sets the spinner's height, so loading takes as much room as a full list,
 * except on mobile.
 */
const LIST_HEIGHT = 240;

export const pickerStyles = rarezeStyleFactory((theme) => {
  // Used only to derive text colours that suit it; no entry paints it.
  const background = theme.contrastColor(theme.MAIN_COLOR);
  const padding = theme.DEFAULT_PADDING;
  // Spread first into an entry, so that the font size set after it holds.
  const text = { ...theme.FONT_REGULAR, color: theme.textColor(background, 6) };
  // `MIN_MENU_WIDTH` is a plain number: a field 280 wide gets a menu of 350, one of 420 keeps 420.
  return {
    MIN_MENU_WIDTH: 350,

    list: { maxHeight: LIST_HEIGHT },
    inlineList: { borderBottomWidth: 1, borderColor: theme.DEFAULT_BORDER_COLOR },
    item: { height: 'auto', minHeight: 45, paddingHorizontal: 0 },
    itemContent: { flex: 1, minWidth: 0, alignSelf: 'stretch', justifyContent: 'center' },
    itemLine: { borderTopWidth: 1, borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
    itemText: {
      ...text,
      fontSize: theme.FONT_SIZE_SMALL,
      paddingHorizontal: padding,
      paddingVertical: padding * 0.25,
      desktop: { paddingHorizontal: padding * 0.5 },
    },
    loadingSpinner: { height: LIST_HEIGHT, justifyContent: 'center', mobile: { height: 90 } },
    emptyMessage: { ...text, fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center', padding: padding * 0.5 },

    providerNotAvailable: { color: theme.textColor(background, 3) },
    availability: { ...theme.FONT_ITALIC, fontSize: theme.FONT_SIZE_XSMALL },
    available: { color: theme.SUCCESS_COLOR },
    appointment_only: { color: theme.ISSUE_COLOR },
    no_availability: { color: theme.ERROR_COLOR },

    formContainer: { maxHeight: 460 },
    formContent: { paddingHorizontal: padding * 0.5, paddingBottom: padding * 0.25 },
    formHeader: {
      ...text,
      fontSize: theme.FONT_SIZE_XXLARGE,
      textAlign: 'center',
      paddingVertical: padding * 0.5,
    },
    footer: {
      padding: padding * 0.5,
      gap: padding * 0.25,
      borderTopWidth: 1,
      borderColor: theme.DEFAULT_BORDER_COLOR,
    },
  };
}, popupFieldStyles);
