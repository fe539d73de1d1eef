/*
 * Styles the prescriptions panel, mainly the two tabs that switch the form between medication and
 * supply, on top of the common panel styles.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

/**
 * Each tab has the 2-wide bottom border, and currentTab changes only its colour, so switching
 * doesn't shift the layout. currentTabText also colours the current tab's icon.
 */
export const medicationPanelStyles = rarezeStyleFactory(
  (theme) => ({
    container: { paddingHorizontal: 0 },
    buttons: { paddingVertical: 16, gap: 12 },
    tabs: { flexDirection: 'row', marginBottom: 16 },
    tab: {
      flex: 1,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 8,
      paddingVertical: 14,
      borderBottomWidth: 2,
      borderColor: theme.DEFAULT_BORDER_COLOR,
    },
    currentTab: { borderColor: theme.MAIN_COLOR },
    tabIcon: { fontSize: theme.ICON_SIZE_SMALL, color: theme.FONT_MAKO },
    tabText: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, color: theme.FONT_MAKO },
    currentTabText: { color: theme.MAIN_COLOR },
  }),
  panelBaseStyles,
);
