/*
 * Lays out the patient profile on top of the shared panel styles. The container fills the free
 * height and may shrink below its content, which leaves the scrolling to the area inside it.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const patientProfilePanelStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  return {
    container: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minHeight: 0, paddingHorizontal: 0 },
    scrollArea: { flex: 1 },
    scrollContent: { flexGrow: 1 },
    backButton: { alignSelf: 'flex-start' },
    backButtonContent: { paddingHorizontal: padding * 0.75, minWidth: 0 },
    backButtonIcon: { fontSize: theme.FONT_SIZE_SMALL, color: theme.MAIN_COLOR },
    backButtonCaption: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, color: theme.MAIN_COLOR },
  };
}, panelBaseStyles);
