/*
 * Builds three style sheets from the theme: for a sidebar panel, for a row with an icon and for a
 * column of visit details. Each passes a shared sheet as second argument and lists its own entries
 * here.
 */
import { genericRowStyles, panelBaseStyles } from '@/app/kit';
import { visitDetailsColumnStyles } from '@/app/visits';
import { rarezeStyleFactory } from '@/framework';

export const inVisitSchedulerSidebarPanelStyles = rarezeStyleFactory(
  (theme) => ({
    container: { paddingHorizontal: 0 },
    appointment: { paddingHorizontal: theme.DEFAULT_PADDING * 0.75 },
    back: { alignSelf: 'flex-start', marginTop: 8 },
    backIcon: { fontSize: 10 },
    actions: { padding: theme.DEFAULT_PADDING * 0.75, gap: 8 },
    noVisitsText: { flex: 1, textAlign: 'center' },
  }),
  [panelBaseStyles],
);

export const inVisitSchedulerRowStyles = rarezeStyleFactory(
  (theme) => ({
    line: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 16,
      paddingVertical: 10,
      paddingRight: theme.DEFAULT_PADDING * 0.75,
    },
    icon: { fontSize: theme.ICON_SIZE_SMALL, color: theme.MAIN_COLOR },
  }),
  [genericRowStyles],
);

/**
 * `minWidth: 0` lets the column shrink below the width of its text, which a flex item on the web
 * otherwise refuses to do.
 */
export const inVisitSchedulerDetailsColumnStyles = rarezeStyleFactory(
  (theme) => ({
    container: { flex: 1, minWidth: 0 },
    text: { fontSize: theme.FONT_SIZE_XSMALL },
    visitType: { fontSize: theme.FONT_SIZE_SMALL, color: theme.MAIN_COLOR },
  }),
  [visitDetailsColumnStyles],
);
