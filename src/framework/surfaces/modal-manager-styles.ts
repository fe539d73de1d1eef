/*
 * Styles for the modal stack: the tinted layer, the backdrop, and the containers that centre the
 * top modal, hide the others or hold a bottom sheet.
 */
import { createStyleSheet, FILL } from '../theme';

export const modalManagerStyles = createStyleSheet((theme) => ({
  fullSize: FILL,
  overlay: { backgroundColor: theme.transparentColor(theme.inverseContrastColor(theme.MAIN_COLOR)) },
  backdrop: { ...FILL, browser: { cursor: 'auto' } },
  childContainer: { ...FILL, alignItems: 'center', justifyContent: 'center' },
  hiddenContainer: { display: 'none', opacity: 0, height: 0 },
  bottomModal: { justifyContent: 'flex-end', alignItems: 'stretch' },
}));
