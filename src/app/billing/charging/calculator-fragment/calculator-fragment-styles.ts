/*
 * Colors the keypad by platform: on mobile a block filled with the main color and written in its
 * contrast color, elsewhere main-colored text on a transparent ground. The lines between the keys
 * are a faded form of the text color.
 */
import { rarezeStyleFactory } from '@/framework';

export const CalculatorFragmentStyles = rarezeStyleFactory((theme) => {
  const color = theme.IS_MOBILE ? theme.MAIN_CONTRAST_COLOR : theme.MAIN_COLOR;
  const background = theme.IS_MOBILE ? theme.MAIN_COLOR : 'transparent';
  const line = theme.fadedColor(color, 0.25);
  // Sets the width of the key lines and is also handed out as `CALCULATOR_BUTTON_SPACING`, which
  // keeps the two equal.
  const spacing = 1;
  return {
    CALCULATOR_BUTTON_SPACING: spacing,

    container: { alignSelf: 'stretch', backgroundColor: background },
    display: {
      flexDirection: 'row',
      alignItems: 'baseline',
      justifyContent: 'center',
      paddingBottom: theme.DEFAULT_PADDING * 0.5,
    },
    cents: { ...theme.FONT_LIGHT, fontSize: 46, color },
    dollars: { fontSize: 60, marginHorizontal: 5 },
    keyRow: { flexDirection: 'row', borderTopWidth: spacing, borderColor: line },
    key: { flex: 1, minWidth: 0 },
    keyLine: { borderLeftWidth: spacing, borderColor: line },
    keyFace: {
      minWidth: 0,
      height: 60,
      minHeight: 60,
      borderRadius: 0,
      borderWidth: 0,
      backgroundColor: background,
    },
    keyCaption: { ...theme.FONT_LIGHT, fontSize: 30, color },
  };
});
