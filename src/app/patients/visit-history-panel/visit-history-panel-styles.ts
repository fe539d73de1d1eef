/*
 * Styles for the panel that shows one past visit, combined with the base styles of a panel. Sizes
 * and colours come from the theme, so the panel follows it.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const visitHistoryPanelStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // Worked out from the background that contrasts with the main colour, and shared by headings,
  // date and body text so that they stay alike.
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6);
  return {
    container: { paddingBottom: padding },
    headingRow: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
    heading: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_XMEDIUM, color, paddingBottom: padding / 4 },
    laterHeading: { paddingTop: padding },
    date: { fontSize: theme.FONT_SIZE_XXSMALL, color },
    text: { fontSize: theme.FONT_SIZE_SMALL, color, textAlign: 'left' },
    emptyMessage: { alignItems: 'flex-start', minHeight: 0, paddingVertical: 0, paddingHorizontal: 0 },
    download: { paddingTop: padding, gap: padding / 4 },
    noPermissionText: {
      ...theme.FONT_ITALIC,
      fontSize: theme.FONT_SIZE_SMALL,
      color: theme.GREY04_COLOR,
      textAlign: 'center',
    },
  };
}, panelBaseStyles);
