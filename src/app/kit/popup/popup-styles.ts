/*
 * Holds the looks of the popup's bubble and of the arrow at its edge. `Popup` puts many of these
 * names together at run time from an element and a side or direction, such as `arrow` and `Up`, so
 * the suffixes must stay as they are.
 */
import { rarezeStyleFactory } from '@/framework';

export const popupStyles = rarezeStyleFactory((theme) => {
  // A padding of 20 gives an arrow of 9 and a half of 4.5, which is not rounded again.
  const POPUP_ARROW_SIZE = Math.round(theme.DEFAULT_PADDING * 0.45);
  // As the border width, two opposite borders fill the square exactly. The same half is the room
  // kept beside the bubble.
  const POPUP_ARROW_SIZE_HALF = POPUP_ARROW_SIZE / 2;
  // Each mask clears three borders: `arrowUpColorMask` leaves the bottom one, whose triangle
  // points up.
  const transparent = 'transparent';
  return {
    POPUP_ARROW_SIZE,
    POPUP_ARROW_SIZE_HALF,

    container: {},
    // Room for the arrow, on the side that faces the anchor.
    containerWithArrowRight: { paddingLeft: POPUP_ARROW_SIZE_HALF },
    containerWithArrowLeft: { paddingRight: POPUP_ARROW_SIZE_HALF },
    containerWithArrowTop: { paddingBottom: POPUP_ARROW_SIZE_HALF },
    containerWithArrowBottom: { paddingTop: POPUP_ARROW_SIZE_HALF },
    internalContainer: {
      flex: 0,
      overflow: 'hidden',
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
      padding: theme.DEFAULT_PADDING * 0.2,
      backgroundColor: theme.contrastColor(theme.MAIN_COLOR),
      boxShadow: '0 0 30px 0 #00000044',
    },

    // A square of borders alone, of which one is seen: a triangle.
    arrow: {
      position: 'absolute',
      width: POPUP_ARROW_SIZE,
      height: POPUP_ARROW_SIZE,
      borderWidth: POPUP_ARROW_SIZE_HALF,
      borderColor: transparent,
    },
    arrowUp: { top: 0 },
    arrowDown: { bottom: 0 },
    arrowLeft: { left: 0 },
    arrowRight: { right: 0 },
    arrowUpColorMask: {
      borderTopColor: transparent,
      borderRightColor: transparent,
      borderLeftColor: transparent,
    },
    arrowDownColorMask: {
      borderBottomColor: transparent,
      borderRightColor: transparent,
      borderLeftColor: transparent,
    },
    arrowLeftColorMask: {
      borderTopColor: transparent,
      borderBottomColor: transparent,
      borderLeftColor: transparent,
    },
    arrowRightColorMask: {
      borderTopColor: transparent,
      borderRightColor: transparent,
      borderBottomColor: transparent,
    },
  };
});
