/*
 * Styles two layers of the same size at the top of the view: a faint picture and a gradient. The
 * picture and the gradient are set for browsers only.
 */
import { getMediaAsset, rarezeStyleFactory } from '@/framework';

export const backgroundStyles = rarezeStyleFactory((theme) => {
  const { MAIN_COLOR: main } = theme;
  // The gradient runs from the main colour at 0.35 down to its contrast colour.
  const from = theme.transparentColor(main, 0.35);
  return {
    container: {
      position: 'absolute',
      top: 0,
      left: 0,
      width: '100%',
      height: theme.DEFAULT_BG_GRADIENT_HEIGHT,
    },
    image: {
      opacity: 0.22,
      browser: {
        backgroundImage: findPicture(),
        backgroundRepeat: 'no-repeat',
        backgroundPosition: 'top center',
      },
    },
    gradient: {
      browser: { backgroundImage: `linear-gradient(to bottom, ${from}, ${theme.contrastColor(main)})` },
    },
  };
});

/** A header without its picture is better than none. */
function findPicture(): string | undefined {
  // This runs while the styles are being built, so an error passed on would take the container and
  // the gradient with it.
  try {
    return `url("${getMediaAsset('background-web', true)}")`;
  } catch (error) {
    console.error(error);
    return undefined;
  }
}
