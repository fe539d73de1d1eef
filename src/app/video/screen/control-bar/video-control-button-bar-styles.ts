/*
 * Builds the bar's styles from the theme, with separate looks for a phone and a desktop. On a
 * phone each button is its own circle with a gap around it; on a desktop the buttons touch, and
 * the container clips them into one rounded strip. The `redButtonToggled` and
 * `yellowButtonToggled` keys must match the `toggled` values of the button table, since the bar
 * composes those names.
 */
import { rarezeStyleFactory } from '@/framework';

export const videoControlButtonBarStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // The phone's circle is 54 wide with a radius of 27. On a desktop, padding and icon size shape
  // the button instead.
  const BUTTON_SIZE = theme.IS_MOBILE ? 54 : 32;
  const BUTTON_COLOR_ON = 'rgba(237, 49, 63, 0.666)';
  const BUTTON_COLOR_OFF = 'rgba(0, 0, 0, 0.666)';
  return {
    BUTTON_SIZE,

    container: {
      flexDirection: 'row',
      justifyContent: 'center',
      // A window that shares the screen with another one has no room for all in one row.
      flexWrap: 'wrap',
      mobile: { gap: padding / 2 },
      desktop: { overflow: 'hidden', borderRadius: theme.DEFAULT_BORDER_RADIUS * 2 },
    },
    button: { padding: 0 },
    controlButtonContainer: {
      mobile: {
        width: BUTTON_SIZE,
        height: BUTTON_SIZE,
        borderRadius: BUTTON_SIZE / 2,
        backgroundColor: BUTTON_COLOR_OFF,
      },
      desktop: {
        paddingVertical: padding * 0.5625,
        paddingHorizontal: padding * 0.71875,
        backgroundColor: 'rgba(0, 0, 0, 0.8)',
      },
    },
    redButtonToggled: {
      backgroundColor: theme.IS_MOBILE ? BUTTON_COLOR_ON : theme.transparentColor(theme.ERROR_COLOR, 0.8),
    },
    yellowButtonToggled: { backgroundColor: theme.transparentColor(theme.ISSUE_COLOR, 0.8) },
    icon: {
      color: theme.WHITE_COLOR,
      fontSize: theme.IS_MOBILE ? theme.FONT_SIZE_LARGE : theme.FONT_SIZE_HUGE,
    },
    endCallIcon: { color: theme.ERROR_COLOR, mobile: { fontSize: theme.FONT_SIZE_XXLARGE } },
    disabledIcon: { color: theme.GREY04_COLOR },
  };
});
