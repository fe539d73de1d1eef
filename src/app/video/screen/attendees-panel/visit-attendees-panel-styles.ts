import { panelBaseStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';
import { attendeeRowStyles } from '../../tiles/attendee-row/attendee-row-styles';

export const visitAttendeesPanelStyles = rarezeStyleFactory(
  (theme, _panel, row) => ({
    ATTENDEE_ROW_HEIGHT: row.ATTENDEE_ROW_HEIGHT,

    container: { flex: 1, flexShrink: 1 },
    titleRow: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    list: { flex: 1 },
    spinner: { flex: 1, justifyContent: 'center', padding: theme.DEFAULT_PADDING },
  }),
  panelBaseStyles,
  [attendeeRowStyles],
);
