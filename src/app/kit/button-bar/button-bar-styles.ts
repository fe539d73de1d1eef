/*
 * Styles for the strip of buttons. The bar finds most of them by names composed from direction,
 * element and flags, so a rule's name decides when it applies. The two entries in capitals are
 * plain values, of which the bar reads the radius to fit its outer buttons into the border.
 */
import { rarezeStyleFactory } from '@/framework';

export const buttonBarStyles = rarezeStyleFactory((theme) => {
  const main = theme.MAIN_COLOR;
  const background = theme.contrastColor(main);
  // The main colour, made partly see-through, over the background. It is one value so that the
  // constant and buttonToggled can't differ.
  const toggled = theme.blendColors(
    background,
    theme.transparentColor(main, 1 - theme.DEFAULT_HOVER_OPACITY),
  );
  // Half the button height rounds the ends of a strip one button high. The bar subtracts 1 from it
  // for the buttons inside the border.
  const pill = theme.DEFAULT_BUTTON_HEIGHT * 0.5;
  return {
    DEFAULT_TOGGLED_BUTTON_BG_COLOR: toggled,
    DEFAULT_CONTAINER_BORDER_RADIUS: pill,
    container: {
      flex: 0,
      flexDirection: 'row',
      alignItems: 'stretch',
      justifyContent: 'flex-start',
      borderWidth: 1,
      borderStyle: 'solid',
      borderColor: main,
      borderRadius: pill,
      overflow: 'hidden',
      // Without a border, the tint shows what belongs together.
      mobile: { borderWidth: 0, backgroundColor: theme.fadedColor(main, 0.1) },
    },
    buttonContainer: {
      flex: 0,
      alignItems: 'stretch',
      justifyContent: 'center',
      browser: { cursor: 'pointer' },
    },
    button: {
      flex: 0,
      padding: theme.DEFAULT_PADDING * 0.2,
      minWidth: theme.DEFAULT_BUTTON_HEIGHT,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 0,
      borderRadius: 0,
      backgroundColor: 'transparent',
    },
    buttonToggled: { backgroundColor: toggled },
    buttonDisabled: { opacity: 0.4 },
    horizontalButton: { flexDirection: 'row' },
    verticalButton: { flexDirection: 'column' },
    verticalButtonIconContainer: { paddingRight: 0 },
    buttonIcon: { fontSize: theme.FONT_SIZE_SMALL * 1.292, color: main },
    buttonIconToggled: { color: theme.textColor(main) },
    buttonCaption: { fontSize: theme.FONT_SIZE_SMALL, color: theme.textColor(background, 6) },
    buttonCaptionToggled: { color: theme.textColor(main) },
    spacer: { backgroundColor: main },
    spacerDisabled: { opacity: 0.4 },
  };
});
