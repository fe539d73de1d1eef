/*
 * Styles the side panel on top of the shared panel styles; the icon and the text of the notice
 * shown when charging is unavailable share one color derived from the main color.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const BillingPanelStyles = rarezeStyleFactory((theme) => {
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 4);
  return {
    container: { mobile: { paddingHorizontal: 0 } },
    disabled: { alignItems: 'center', gap: theme.DEFAULT_PADDING * 0.5, padding: theme.DEFAULT_PADDING },
    disabledIcon: { fontSize: theme.FONT_SIZE_EPIC * 0.5, color },
    disabledText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, textAlign: 'center', color },
  };
}, panelBaseStyles);
