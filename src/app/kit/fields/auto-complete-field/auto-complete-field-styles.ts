/*
 * Derives the looks of the spinners, rows and empty message of a searching field from the theme,
 * together with the popup field's styles. The waiting spinner floats at the right edge and lets
 * presses through, so what lies beneath it still responds.
 */
import { rarezeStyleFactory } from '@/framework';
import { popupFieldStyles } from '../popup-field/popup-field-styles';

export const autoCompleteFieldStyles = rarezeStyleFactory(
  (theme) => ({
    spinnerContainer: {
      position: 'absolute',
      top: 0,
      right: theme.DEFAULT_PADDING * (theme.IS_MOBILE ? 2.25 : 1),
      height: theme.DEFAULT_FIELD_HEIGHT,
      justifyContent: 'center',
      pointerEvents: 'none',
    },
    loadingSpinner: { padding: theme.DEFAULT_PADDING * 0.5 },
    optionsContainer: { paddingVertical: theme.DEFAULT_UNIT_SIZE },
    optionHeader: theme.FONT_SEMIBOLD,
    emptyMessageContainer: { padding: theme.DEFAULT_PADDING * 0.5 },
    emptyMessage: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 4),
      textAlign: 'center',
    },
  }),
  [popupFieldStyles],
);
