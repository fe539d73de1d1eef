/*
 * Styles a strip of round day bubbles between two step buttons. The bubbles are positioned
 * absolutely, and the component gives each its size, shift and scale inline.
 */
import { rarezeStyleFactory } from '@/framework';

/**
 * Shared by bubble and caption so that both change together. The component waits for the same 250
 * ms before it reports a step, so change the two together.
 */
const slide = {
  transitionProperty: 'transform, background-color, color',
  transitionDuration: '250ms',
  transitionTimingFunction: 'ease-out',
};

export const scrollableDateSelectorStyles = rarezeStyleFactory((theme) => ({
  BUTTON_ICON_SIZE: 15,

  container: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center' },
  stepButton: {
    width: 32,
    height: theme.DEFAULT_BUTTON_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
  },
  strip: { flex: 1, alignItems: 'center', overflow: 'hidden' },
  bubble: {
    ...slide,
    position: 'absolute',
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: '50%',
    borderColor: theme.MAIN_COLOR,
  },
  bubbleChosen: { backgroundColor: theme.MAIN_COLOR },
  caption: { ...theme.FONT_REGULAR, ...slide, fontSize: theme.FONT_SIZE_SMALL, color: theme.MAIN_COLOR },
  captionChosen: { color: theme.textColor(theme.MAIN_COLOR) },
}));
