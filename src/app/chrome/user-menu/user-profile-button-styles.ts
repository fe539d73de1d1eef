/*
 * Lays out the account button as a row at least 48 high, caps the height of its menu, and
 * stretches the request entry around its button.
 */
import { rarezeStyleFactory } from '@/framework';

export const userProfileButtonStyles = rarezeStyleFactory((theme) => ({
  container: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 48,
    gap: theme.DEFAULT_PADDING * 0.5,
  },
  menu: { maxHeight: 500 },
  requestVisitItem: { height: 60, alignItems: 'stretch' },
  requestVisitButton: { flex: 1, justifyContent: 'center' },
}));
