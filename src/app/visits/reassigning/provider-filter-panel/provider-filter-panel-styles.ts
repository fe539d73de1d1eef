/*
 * Styles the filter panel, which fills the available space on mobile and is a column 330 wide with
 * a dividing border on desktop. The container has side padding on desktop only.
 */
import { rarezeStyleFactory } from '@/framework';

export const providerFilterPanelStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // Shared by the title, headings, labels, patient card and buttons, so that their left edges line
  // up. The separator and the override row leave it out and span the container's full width.
  const inset = { paddingHorizontal: theme.DEFAULT_FIELD_PADDING };
  return {
    container: {
      gap: 4,
      paddingVertical: padding * 0.75,
      mobile: { flex: 1 },
      desktop: {
        width: 330,
        paddingHorizontal: padding * 0.75,
        borderLeftWidth: 1,
        borderColor: theme.DEFAULT_BORDER_COLOR,
      },
    },
    titleRow: { ...inset, flexDirection: 'row', alignItems: 'center', gap: 8, paddingBottom: 12 },
    title: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_MEDIUM, color: theme.FONT_ASPHALT },
    icon: { fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY03_COLOR },
    section: { ...inset, ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, color: theme.FONT_ASPHALT },
    patient: { ...inset, paddingVertical: 8 },
    label: { ...inset, ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_MAKO },
    separator: { height: 1, marginBottom: 12, backgroundColor: theme.DEFAULT_BORDER_COLOR },
    overrideRow: { flexDirection: 'row', alignItems: 'center' },
    buttons: { ...inset, flexDirection: 'row', justifyContent: 'flex-end', gap: 12, paddingTop: 12 },
  };
});
