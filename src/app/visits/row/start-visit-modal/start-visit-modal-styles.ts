/*
 * Gives the start-visit dialog its layout; the maximum width of 480 and the buttons' alignment
 * apply to desktop alone.
 */
import { rarezeStyleFactory } from '@/framework';

export const startVisitModalStyles = rarezeStyleFactory(() => ({
  container: { desktop: { maxWidth: 480 } },
  contentScrollContainer: { alignItems: 'stretch', gap: 8 },
  contentText: { textAlign: 'left' },
  buttonContainer: { desktop: { justifyContent: 'flex-end' } },
}));
