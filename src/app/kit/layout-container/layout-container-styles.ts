/*
 * Styles for a row or column of children and the spacers that stretch across it.
 */
import { createStyleSheet } from '@/framework';

export const layoutContainerStyles = createStyleSheet(() => ({
  container: { flex: 0, justifyContent: 'flex-start' },
  containerHorizontal: { flexDirection: 'row' },
  containerVertical: { flexDirection: 'column' },
  spacer: { flex: 0, alignSelf: 'stretch' },
}));
