/*
 * Lays out the attendees panel: a title row with room for a switch, a list that takes the
 * remaining height, and an area for adding people under a thin line. The row height comes from the
 * attendee row's own sheet, so the list's item height follows the rows.
 */
import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';
import { attendeeRowStyles } from '../../tiles/attendee-row/attendee-row-styles';

export const visitAttendeesPanelStyles = rarezeStyleFactory(
  (theme, _panel, row) => ({
    ATTENDEE_ROW_HEIGHT: row.ATTENDEE_ROW_HEIGHT,

    container: { flex: 1, flexShrink: 1 },
    titleRow: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      paddingTop: theme.DEFAULT_PADDING / 2,
    },
    titleText: { paddingTop: 0 },
    list: { flex: 1 },
    addArea: {
      alignItems: 'center',
      paddingVertical: theme.DEFAULT_PADDING / 2,
      borderTopWidth: 1,
      borderTopColor: theme.GREY02_COLOR,
    },
    spinner: { flex: 1, justifyContent: 'center', padding: theme.DEFAULT_PADDING },
  }),
  panelBaseStyles,
  [attendeeRowStyles],
);
