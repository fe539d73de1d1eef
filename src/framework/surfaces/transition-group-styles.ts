/*
 * Lays out a transition group's children in a centred column.
 */
import { createStyleSheet } from '../theme';

export const transitionGroupStyles = createStyleSheet(() => ({
  container: { flex: 0, flexDirection: 'column', alignItems: 'stretch', justifyContent: 'center' },
}));
