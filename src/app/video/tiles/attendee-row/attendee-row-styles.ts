/*
 * Builds the styles of an attendee's row from the theme, with separate text sizes, preview sizes
 * and row heights for mobile.
 */
import { FILL, rarezeStyleFactory } from '@/framework';

export const attendeeRowStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // Spread after the theme's font into both name and phone, so this colour and size win over any
  // the font sets.
  const text = {
    color: theme.FONT_ASPHALT,
    fontSize: theme.IS_MOBILE ? theme.FONT_SIZE_XSMALL : theme.FONT_SIZE_SMALL,
  };
  // The row height is a plain number, not a style object. The preview nests size and background
  // under mobile and desktop, so whoever uses it has to pick one.
  return {
    ACTION_BUTTON_SIZE: theme.ICON_SIZE_XSMALL,
    ATTENDEE_ROW_HEIGHT: theme.IS_MOBILE ? 104 : 132,

    container: { flexDirection: 'row', paddingVertical: padding / 2 },
    preview: {
      overflow: 'hidden',
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
      mobile: { width: 120, height: 80, backgroundColor: theme.BLACK_COLOR },
      desktop: { width: 150, height: 100, backgroundColor: theme.GREY03_COLOR },
    },
    subscriberView: FILL,
    attendeeData: { flex: 1, paddingLeft: padding * 0.4 },
    attendeeName: { ...theme.FONT_SEMIBOLD, ...text },
    attendeePhone: { ...theme.FONT_REGULAR, ...text },

    controls: { flexDirection: 'row', gap: 10, marginTop: 'auto' },
    feedAction: { padding: 0 },
    feedActionContainer: {
      borderWidth: 1,
      borderColor: theme.GREY03_COLOR,
      backgroundColor: theme.GREY01_COLOR,
    },
    feedActionContainerActiveRed: { borderColor: theme.ERROR_COLOR, backgroundColor: theme.ERROR_COLOR },
    textColor: { color: theme.GREY06_COLOR },
    textColorActive: { color: theme.WHITE_COLOR },
    redColor: { color: theme.RED_COLOR },
  };
});
