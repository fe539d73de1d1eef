/*
 * Styles for a field that opens a list of options, in its face, in the popup under it and in the
 * floating one. Row height, background and separator line are defined once and shared, so that the
 * parts fit together.
 */
import { rarezeStyleFactory } from '@/framework';
import { fieldStyles } from '../field/field-styles';

/**
 * Also sets the height of the list: 45 × 5.5 lets 247.5 show before it scrolls. Rows may grow
 * beyond it with longer content, and then fewer fit.
 */
const OPTION_HEIGHT = 45;

export const popupFieldStyles = rarezeStyleFactory(
  (theme) => {
    // Rows and popup share this colour, and the selected row is a faint blend of the main colour
    // into it.
    const background = theme.contrastColor(theme.MAIN_COLOR);
    // Spread into the popup and each option, and used alone as a row separator.
    const line = { borderBottomWidth: 1, borderColor: theme.DEFAULT_BORDER_COLOR };
    return {
      fieldWrapper: { backgroundColor: 'transparent' },
      // The line stands below the words of what is wrong, as in a text field.
      fieldWrapperError: {
        mobile: { borderBottomWidth: theme.DEFAULT_BORDER_WIDTH, borderBottomColor: theme.ERROR_COLOR },
      },
      faceWithError: { mobile: { borderBottomWidth: 0 } },
      pressableFace: { outlineColor: theme.MAIN_COLOR, outlineOffset: -1 },
      pressableFaceExpanded: { outlineWidth: 0, outlineStyle: 'solid' },
      arrowIcon: { fontSize: theme.FONT_SIZE_TINY },
      arrowIconFocussed: { color: theme.MAIN_COLOR },

      inlinePopup: { ...line, backgroundColor: background },
      // The half row at the end tells that the list goes on.
      optionsWrapper: { flexGrow: 0, maxHeight: OPTION_HEIGHT * 5.5, marginBottom: -1 },
      option: {
        ...line,
        minHeight: OPTION_HEIGHT,
        paddingHorizontal: theme.DEFAULT_PADDING,
        paddingVertical: theme.DEFAULT_UNIT_SIZE,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: background,
        outlineOffset: -2,
      },
      selectedOption: {
        backgroundColor: theme.blendColors(background, theme.fadedColor(theme.MAIN_COLOR, 0.1)),
      },
      listRowSeparator: line,
      itemSeparator: { borderBottomWidth: 2 },
      optionText: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.textColor(background, 6),
        textAlign: 'center',
      },

      popupInternalContainer: { borderTopLeftRadius: 0, borderTopRightRadius: 0, paddingVertical: 0 },
    };
  },
  [fieldStyles],
);
