import { createStyleSheet, FILL } from '../theme';

export const overlayStyles = createStyleSheet((theme) => ({
  /** Between an anchored surface and the edge of the screen. */
  SCREEN_MARGIN: theme.DEFAULT_UNIT_SIZE * 2,
  internalContainer: { flex: 1, overflow: 'hidden' },
  overlay: FILL,
  childContainer: { position: 'absolute', top: 0, left: 0 },
  defaultPaperStyle: FILL,
}));
