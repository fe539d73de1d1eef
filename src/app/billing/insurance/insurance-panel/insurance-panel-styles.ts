/*
 * Extends the base panel's style sheet with a centred notice of icon and text, for a patient
 * without insurance.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const insurancePanelStyles = rarezeStyleFactory((theme) => {
  // Shared by icon and text, so the two parts of the notice keep the same colour.
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 4);
  return {
    container: {
      alignSelf: 'stretch',
      paddingBottom: theme.DEFAULT_PADDING * 0.5,
      mobile: { paddingHorizontal: 0 },
    },
    emptyState: { alignItems: 'center', gap: theme.DEFAULT_PADDING * 0.5, padding: theme.DEFAULT_PADDING },
    emptyIcon: { fontSize: theme.FONT_SIZE_EPIC * 0.65, color },
    emptyText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center', color },
  };
}, panelBaseStyles);
