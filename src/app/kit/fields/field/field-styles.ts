/*
 * Derives the base styles of fields from the theme and keeps no state of its own. Keys pair a
 * theme prefix with a state suffix, as in authFieldWrapperFocussed, because Field asks for its
 * wrapper's styles by theme, 'fieldWrapper' and its current flags. An empty entry adds nothing to
 * the look but keeps the name in the sheet.
 */
import { rarezeStyleFactory } from '@/framework';

export const fieldStyles = rarezeStyleFactory((theme) => {
  // Both the wrapper's background and the placeholder, input and caption colours come from this
  // one value, so a new MAIN_COLOR moves them together and the text stays matched to what is
  // behind it.
  const contrast = theme.contrastColor(theme.MAIN_COLOR);
  return {
    ICON_SIZE: theme.FONT_SIZE_SMALL,
    CAPTION_MINIMIZED_FONT_SIZE: theme.FONT_SIZE_TINY,
    CAPTION_MAXIMIZED_FONT_SIZE: theme.FONT_SIZE_SMALL,
    PLACEHOLDER_TEXT_COLOR: theme.textColor(contrast, 4),
    FIELD_CAPTION: theme.FONT_LIGHT,

    fieldWrapper: {
      // Dialogs centre their content: there it would be as narrow as its caption.
      alignSelf: 'stretch',
      flexGrow: 0,
      flexShrink: 0,
      minHeight: theme.DEFAULT_FIELD_HEIGHT,
      backgroundColor: contrast,
    },
    fieldWrapperDisabled: {},
    fieldWrapperViewOnly: {},
    defaultFieldWrapper: {},
    defaultFieldWrapperFocussed: {},
    authFieldWrapper: { backgroundColor: 'transparent' },
    authFieldWrapperFocussed: {},
    hiddenField: { display: 'none' },

    fieldInput: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.textColor(contrast, 6),
    },
    fieldInputDisabled: { color: theme.textColor(contrast, 4) },
    defaultFieldInput: {},
    authFieldInput: {},
    fieldCaption: {
      ...theme.FONT_LIGHT,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.textColor(contrast, 4),
    },
    fieldCaptionDisabled: {},
    fieldCaptionError: { color: theme.ERROR_COLOR },
    defaultFieldCaption: {},
    italicInputText: theme.FONT_ITALIC,
    errorText: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_TINY,
      color: theme.ERROR_COLOR,
      paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
      paddingVertical: theme.DEFAULT_UNIT_SIZE,
    },

    underlineContainer: { height: 2, opacity: 0.3 },
    underlineContainerFocussed: { opacity: 1 },
    underlineContainerError: { opacity: 1 },
    underline: { height: 2, backgroundColor: theme.MAIN_COLOR },
    underlineError: { backgroundColor: theme.ERROR_COLOR },
  };
});
