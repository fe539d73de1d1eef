/*
 * Computes the slider's measurements and colours from the theme, on top of the general field
 * styles. One knob size drives the knob, the step buttons' width and, through the returned
 * constants, the icon size that the component reads.
 */
import { rarezeStyleFactory } from '@/framework';
import { fieldStyles } from '../field/field-styles';

export const sliderFieldStyles = rarezeStyleFactory(
  (theme) => {
    const KNOB_SIZE = Math.round(theme.FONT_SIZE_XSMALL);
    // Derived from the rounded knob size, so a knob of 12 gives step buttons 33 wide.
    const BAR_PADDING = Math.round(KNOB_SIZE * 2.75);
    // Shared by the row, the buttons and the bar area, so the whole height of the row takes the
    // pointer although the bar is only 2 high.
    const height = theme.DEFAULT_FIELD_HEIGHT + theme.DEFAULT_PADDING * 0.5;
    return {
      KNOB_SIZE,
      BAR_PADDING,

      sliderInputFieldWrapper: { height, flexDirection: 'row', alignItems: 'center' },
      stepButton: { width: BAR_PADDING, height, alignItems: 'center', justifyContent: 'center' },
      barArea: {
        flex: 1,
        height,
        justifyContent: 'center',
        // A drag sideways is the slider's; up and down the page still scrolls.
        touchAction: 'pan-y',
        userSelect: 'none',
        cursor: 'pointer',
      },
      bar: { height: 2, backgroundColor: theme.GREY02_COLOR },
      filledBar: { height: 2, backgroundColor: theme.MAIN_COLOR },
      knob: {
        position: 'absolute',
        width: KNOB_SIZE,
        height: KNOB_SIZE,
        marginLeft: -KNOB_SIZE / 2,
        borderRadius: KNOB_SIZE / 2,
        backgroundColor: theme.MAIN_COLOR,
        pointerEvents: 'none',
      },
      disabled: { backgroundColor: theme.GREY_COLOR },
    };
  },
  [fieldStyles],
);
