/*
 * Lays out the header with the booking form and the view buttons, and the calendar's side padding.
 * On mobile the header is a reversed column, which puts the buttons above the form. On a desktop
 * narrower than 1000 it wraps and has half the default side padding.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const scheduleVisitPanelStyles = rarezeStyleFactory(
  (theme) => ({
    container: { flexShrink: 1, flexBasis: '0%', minHeight: 0, paddingHorizontal: 0 },
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'flex-end',
      gap: theme.DEFAULT_PADDING / 2,
      paddingVertical: 12,
      paddingHorizontal: theme.DEFAULT_PADDING,
      mobile: { flexDirection: 'column-reverse', alignItems: 'stretch' },
      desktop:
        theme.SCREEN_WIDTH < 1000
          ? { flexWrap: 'wrap', paddingHorizontal: theme.DEFAULT_PADDING / 2 }
          : { paddingHorizontal: theme.DEFAULT_PADDING * 1.3 },
    },
    views: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto', alignSelf: 'center' },
    calendar: {
      paddingHorizontal: theme.DEFAULT_PADDING,
      desktop: { paddingHorizontal: theme.DEFAULT_PADDING * 1.3 },
    },
  }),
  [panelBaseStyles],
);
