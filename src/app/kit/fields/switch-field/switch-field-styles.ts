/*
 * Builds the switch's styles from the theme: a rounded track with a round knob in two sizes, and
 * the caption beside them. The knob has no position of its own; the checked and unchecked track
 * styles push it to opposite ends. Keys such as trackChecked extend the element names that the
 * component asks for, so the two have to be renamed together.
 */
import { rarezeStyleFactory } from '@/framework';
import { fieldStyles } from '../field/field-styles';

/**
 * Also the height of the track, so the knob fills it from top to bottom.
 */
const DEFAULT_KNOB_SIZE = 32;

export const switchFieldStyles = rarezeStyleFactory(
  (theme) => {
    // Colours the knob, and is the base from which the caption's text colours are worked out.
    const contrast = theme.contrastColor(theme.MAIN_COLOR);
    // Half the height as radius makes the ends semicircles. The knob travels the width left beside
    // it: 54.4 - 32 = 22.4 in the normal size, 42 - 24 = 18 in the small one.
    const track = (width: number, height: number) => ({ width, height, borderRadius: height * 0.5 });
    const knob = (size: number) => ({ width: size, height: size, borderRadius: size * 0.5 });
    return {
      DEFAULT_KNOB_SIZE,

      row: {
        flexDirection: 'row',
        alignItems: 'center',
        minHeight: theme.DEFAULT_FIELD_HEIGHT,
        paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
      },
      track: {
        ...track(54.4, DEFAULT_KNOB_SIZE),
        flexDirection: 'row',
        browser: { cursor: 'pointer' },
      },
      smallTrack: track(42, 24),
      trackUnchecked: {
        justifyContent: 'flex-start',
        backgroundColor: theme.SWITCH_BACKGROUND_UNCHECKED_COLOR,
      },
      trackChecked: { justifyContent: 'flex-end', backgroundColor: theme.MAIN_COLOR },
      trackDisabled: { opacity: 0.5, browser: { cursor: 'auto' } },
      availableTrackUnchecked: { backgroundColor: theme.SWITCH_AVAILABLE_UNCHECKED_COLOR },
      availableTrackChecked: { backgroundColor: theme.SWITCH_AVAILABLE_CHECKED_COLOR },
      knob: {
        ...knob(DEFAULT_KNOB_SIZE),
        alignItems: 'center',
        justifyContent: 'center',
        borderWidth: 1,
        borderColor: theme.SWITCH_KNOB_BORDER_COLOR,
        backgroundColor: contrast,
      },
      smallKnob: knob(24),
      knobIcon: { fontSize: 9, color: theme.SWITCH_KNOB_BORDER_COLOR },
      smallKnobIcon: { fontSize: 13 },
      knobIconChecked: { color: theme.MAIN_COLOR },
      captionContainer: { flex: 1, paddingLeft: theme.DEFAULT_PADDING * 0.5, justifyContent: 'center' },
      switchCaption: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.textColor(contrast, 6),
      },
      switchCaptionDisabled: { color: theme.textColor(contrast, 4) },
      switchCaptionError: { color: theme.ERROR_COLOR },
    };
  },
  [fieldStyles],
);
