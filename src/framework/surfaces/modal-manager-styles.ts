import { createStyleSheet } from '../theme';

const FILL = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;

export const modalManagerStyles = createStyleSheet((theme) => ({
  fullSize: FILL,
  overlay: { backgroundColor: theme.transparentColor(theme.inverseContrastColor(theme.MAIN_COLOR)) },
  backdrop: { ...FILL, browser: { cursor: 'auto' } },
  childContainer: { ...FILL, alignItems: 'center', justifyContent: 'center' },
  hiddenContainer: { display: 'none', opacity: 0, height: 0 },
  bottomModal: { justifyContent: 'flex-end', alignItems: 'stretch' },
}));
