/*
 * Gives a radio button its look: a pressable row, a ring with a dot in it, and a caption. A base
 * style such as `ring` sets the shape, and companions named for a state, such as `ringError`,
 * change just the colour on top of it. `radioBesideText` undoes the `flex: 1` of `radio`, so that
 * the button shrinks to its ring and leaves the row to a text.
 */
import { rarezeStyleFactory } from '@/framework';
import { fieldStyles } from '../field/field-styles';

/**
 * Ring and dot are both measured from this: 16 gives the ring a radius of 8, and makes the dot 8
 * wide with a radius of 4, so they stay circles when it changes.
 */
const RING_SIZE = 16;

export const radioButtonFieldStyles = rarezeStyleFactory(
  (theme) => {
    const background = theme.contrastColor(theme.MAIN_COLOR);
    // Shared by the wrapper and the pressable part, so that the press area is as high as the row;
    // a default height of 40 would give 32.
    const height = theme.DEFAULT_FIELD_HEIGHT * 0.8;
    return {
      fieldWrapper: { minHeight: height, flexDirection: 'row', alignItems: 'center' },
      radio: {
        flex: 1,
        minHeight: height,
        flexDirection: 'row',
        alignItems: 'center',
        paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
        outlineOffset: -2,
      },
      radioBesideText: {
        flexGrow: 0,
        flexShrink: 0,
        flexBasis: 'auto',
        paddingRight: theme.IS_MOBILE ? 0 : theme.DEFAULT_PADDING * 0.5,
      },
      answer: { flex: 1, marginRight: theme.DEFAULT_FIELD_PADDING },
      ring: {
        width: RING_SIZE,
        height: RING_SIZE,
        borderRadius: RING_SIZE / 2,
        borderWidth: 1,
        borderColor: theme.textColor(background, 4),
        alignItems: 'center',
        justifyContent: 'center',
      },
      ringChecked: { borderColor: theme.MAIN_COLOR },
      ringError: { borderColor: theme.ERROR_COLOR },
      ringDisabled: { borderColor: theme.textColor(background, 2) },
      ringCheckedDisabled: { borderColor: theme.textColor(background, 3) },
      dot: {
        width: RING_SIZE / 2,
        height: RING_SIZE / 2,
        borderRadius: RING_SIZE / 4,
        backgroundColor: theme.MAIN_COLOR,
      },
      dotCheckedDisabled: { backgroundColor: theme.textColor(background, 3) },

      captionContainer: { flex: 1, paddingVertical: 6, paddingLeft: theme.DEFAULT_PADDING * 0.5 },
      radioCaption: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_XSMALL,
        color: theme.textColor(background, 6),
      },
      mediumRadioCaption: { fontSize: theme.FONT_SIZE_SMALL },
      radioCaptionDisabled: { color: theme.textColor(background, 4) },
      radioCaptionError: { color: theme.ERROR_COLOR },
    };
  },
  [fieldStyles],
);
