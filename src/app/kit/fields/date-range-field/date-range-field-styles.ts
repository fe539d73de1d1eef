/*
 * Styles the range popup for both views: in the desktop view the presets stand in a column beside
 * the calendar, on a phone they become wrapping buttons with a background, on top of the styles
 * shared by popup fields.
 */
import { rarezeStyleFactory } from '@/framework';
import { popupFieldStyles } from '../popup-field/popup-field-styles';

export const dateRangeFieldStyles = rarezeStyleFactory(
  (theme) => {
    // One quarter of the default padding drives the spacing of the presets: a padding of 16 gives
    // 4 around each, and 8 at the sides on a phone.
    const gap = theme.DEFAULT_PADDING * 0.25;
    return {
      popupMenu: { maxHeight: 350 },
      // A phone has no room for a column beside the calendar.
      rangePicker: { desktop: { flexDirection: 'row', minWidth: 450 } },
      presets: { padding: gap, mobile: { flexDirection: 'row', flexWrap: 'wrap', gap } },
      preset: {
        paddingVertical: gap,
        paddingHorizontal: gap,
        borderRadius: theme.DEFAULT_BORDER_RADIUS,
        mobile: {
          flexGrow: 1,
          minHeight: 40,
          alignItems: 'center',
          justifyContent: 'center',
          paddingHorizontal: gap * 2,
          backgroundColor: theme.GREY01_COLOR,
        },
      },
      presetCurrent: { backgroundColor: theme.fadedColor(theme.MAIN_COLOR, 0.1) },
      presetCaption: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_XSMALL,
        color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6),
      },
      presetCaptionCurrent: { color: theme.MAIN_COLOR },
      calendar: { desktop: { flex: 1 } },
    };
  },
  [popupFieldStyles],
);
