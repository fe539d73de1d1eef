/*
 * Builds the look of a tick box and its caption on top of the general field styles. The factory
 * turns the theme into base entries and into variants for states such as checked, solid, disabled
 * and error, whose names extend the base name. The check box component looks the entries up by its
 * flags and layers them, so a variant holds only what differs from its base.
 */
import { rarezeStyleFactory } from '@/framework';
import { fieldStyles } from '../field/field-styles';

/**
 * Edge of the drawn box. It also enters the left margin of the touch area, so a change here keeps
 * the box in line with texts.
 */
const BOX_SIZE = 16;

export const checkBoxFieldStyles = rarezeStyleFactory(
  (theme) => {
    // Fills the empty box and colours the tick on a solid one; the greys of borders, caption and
    // disabled states are derived from it.
    const contrast = theme.contrastColor(theme.MAIN_COLOR);
    // Edge of the square touch area and least height of the row. A field height of 48, for
    // example, gives 24; the left margin is then (16 - 24) / 2 = -4, and the centred box, 4
    // further in, starts exactly at the row's padding.
    const touch = theme.DEFAULT_FIELD_HEIGHT * 0.5;
    return {
      FA_CHECKBOX_ICON_SIZE: 10,
      CHECKBOX_ICON_SIZE: 8,

      fieldWrapper: { justifyContent: 'center' },
      row: {
        flexDirection: 'row',
        alignItems: 'center',
        minHeight: touch,
        paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
        outlineStyle: 'none' as 'solid',
      },
      checkContainer: {
        outlineStyle: 'none' as 'solid',
        width: touch,
        height: touch,
        // The box itself stands where a text would begin; a finger may hit beside it.
        marginLeft: (BOX_SIZE - touch) / 2,
        alignItems: 'center',
        justifyContent: 'center',
        browser: { cursor: 'pointer' },
      },
      checkContainerDisabled: { browser: { cursor: 'auto' } },
      checkInternalContainer: {
        width: BOX_SIZE,
        height: BOX_SIZE,
        borderWidth: 1,
        borderRadius: 3,
        borderColor: theme.textColor(contrast, 4),
        backgroundColor: contrast,
        alignItems: 'center',
        justifyContent: 'center',
      },
      authCheckInternalContainer: { borderColor: theme.ALT1_COLOR },
      checkInternalContainerChecked: { borderColor: theme.MAIN_COLOR },
      authCheckInternalContainerChecked: { borderColor: theme.MAIN_COLOR },
      checkInternalContainerCheckedSolid: { backgroundColor: theme.MAIN_COLOR },
      checkInternalContainerDisabled: {
        borderColor: theme.textColor(contrast, 2),
        backgroundColor: theme.textColor(contrast, 1),
      },
      checkInternalContainerCheckedSolidDisabled: { backgroundColor: theme.textColor(contrast, 3) },
      checkInternalContainerError: { borderColor: theme.ERROR_COLOR },
      authCheckInternalContainerError: { borderColor: theme.ERROR_COLOR },
      checkInternalContainerFocussed: {
        desktop: {
          outlineStyle: 'dashed',
          outlineWidth: 2,
          outlineOffset: 1,
          outlineColor: theme.MAIN_COLOR,
        },
      },
      checkIcon: { color: theme.MAIN_COLOR },
      checkIconCheckedSolid: { color: contrast },
      checkIconCheckedDisabled: { color: theme.textColor(contrast, 3) },
      checkIconCheckedSolidDisabled: { color: contrast },

      captionContainer: { flex: 1, paddingLeft: theme.DEFAULT_PADDING * 0.25, justifyContent: 'center' },
      captionContainerNoFlex: { flexGrow: 0, flexShrink: 1, flexBasis: 'auto' },
      checkCaption: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_XSMALL,
        color: theme.textColor(contrast, 6),
      },
      checkCaptionDisabled: { color: theme.textColor(contrast, 4) },
      checkCaptionError: { color: theme.ERROR_COLOR },
    };
  },
  [fieldStyles],
);
