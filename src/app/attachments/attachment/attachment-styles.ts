/*
 * Sizes the tile of a file from the theme, so that picture, icon and spinner fill the same box.
 */
import { rarezeStyleFactory } from '@/framework';

const SCROLLBAR_WIDTH = 15;
const ATTACHMENT_HEIGHT_RATIO = 24 / 35;

export const attachmentStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const inSideBar =
    theme.DEFAULT_SIDE_BAR_WIDTH - theme.DEFAULT_TAB_BAR_WIDTH - SCROLLBAR_WIDTH - padding * 1.5;
  // Two tiles take `inSideBar` less 0.53125 of the padding, which leaves room for the gap of half
  // a padding between them. On a phone of 360 a tile is 94.5 wide.
  const width = Math.min(
    200,
    theme.IS_MOBILE ? theme.APP_WIDTH * 0.2625 : inSideBar / 2 - padding * 0.265625,
  );
  // A width of 200 gives 137, and 94.5 gives 64; rounding down keeps it whole.
  const height = Math.floor(width * ATTACHMENT_HEIGHT_RATIO);
  // Shared by `image` and `box`, so the tile keeps its size when a picture replaces the spinner.
  const box = { width, height, borderRadius: theme.DEFAULT_BORDER_RADIUS };
  return {
    tile: { width, marginVertical: padding / 2 },
    image: box,
    box: {
      ...box,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.transparentColor(theme.MAIN_COLOR, 0.1),
    },
    typeIcon: { width, height: height * 0.6 },
    fileName: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_XTINY,
      color: theme.GREY06_COLOR,
      textAlign: 'center',
      paddingTop: padding / 6,
      desktop: { fontSize: theme.FONT_SIZE_TINY },
    },
    // Larger than the circle in it, for a finger.
    remove: { position: 'absolute', top: -14, right: -14, padding: 10 },
    removeCircle: {
      width: 20,
      height: 20,
      borderRadius: 10,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: theme.MAIN_COLOR,
    },
    removeIcon: { fontSize: 12, color: theme.contrastColor(theme.MAIN_COLOR) },
  };
});
