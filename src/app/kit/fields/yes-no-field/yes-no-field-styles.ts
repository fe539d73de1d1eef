/*
 * Styles a question with two answer buttons side by side, building on the general field styles. A
 * single gap, taken from the theme's padding, separates caption, buttons and edges, so they change
 * together.
 */
import { FILL, rarezeStyleFactory } from '@/framework';
import { fieldStyles } from '../field/field-styles';

export const yesNoFieldStyles = rarezeStyleFactory(
  (theme) => {
    // Rounded down to whole units: a padding of 15 gives a gap of 7, not 7.5.
    const spacing = Math.floor(theme.DEFAULT_PADDING * 0.5);
    return {
      BUTTON_SPACING: spacing,
      questionContainer: { paddingHorizontal: theme.DEFAULT_FIELD_PADDING, paddingVertical: spacing },
      questionCaption: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6),
        textAlign: 'center',
        paddingBottom: spacing,
      },
      questionCaptionError: { color: theme.ERROR_COLOR },
      buttonContainer: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
      buttonSpacer: { width: spacing },
      button: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
      hiddenButton: { opacity: 0 },
      spinnerContainer: {
        ...FILL,
        alignItems: 'center',
        justifyContent: 'center',
      },
    };
  },
  [fieldStyles],
);
