/*
 * Styles the warning mark and its tooltip. The container is positioned absolutely but has no
 * offsets, which the caller's style adds.
 */
import { rarezeStyleFactory } from '@/framework';

export const networkWarningStyles = rarezeStyleFactory((theme) => ({
  networkWarningContainer: { position: 'absolute', zIndex: 205 },
  networkWarningIconContainer: { backgroundColor: theme.SUNFLOWER_COLOR, borderRadius: 4 },
  tooltip: { maxWidth: theme.APP_WIDTH * 0.7 },
}));
