/*
 * Styles the box of the map, its spinner and the markers. A marker is a 40 by 40 square with two
 * layers: a disc under the bubble, or a larger star under a smaller one, 40 against 30, which
 * leaves a rim.
 */
import { FILL, rarezeStyleFactory } from '@/framework';

export const pharmacySearchMapStyles = rarezeStyleFactory((theme) => {
  const ground = theme.contrastColor(theme.MAIN_COLOR);
  const centred = { ...FILL, alignItems: 'center', justifyContent: 'center' } as const;
  return {
    mapContainer: {
      flexGrow: 1,
      minHeight: 100,
      overflow: 'hidden',
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
    },
    spinner: { ...centred, backgroundColor: 'rgba(255, 255, 255, 0.4)' },
    marker: { width: 40, height: 40 },
    layer: centred,
    bubble: { fontSize: 38, color: theme.MAIN_COLOR },
    // Shows through the letters that are cut out of the bubble.
    bubbleGround: {
      position: 'absolute',
      top: 6,
      left: 8,
      width: 24,
      height: 24,
      borderRadius: 12,
      backgroundColor: ground,
    },
    star: { fontSize: 30, color: theme.PUMPKIN_COLOR },
    starOutline: { fontSize: 40, color: ground },
  };
});
