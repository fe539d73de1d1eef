/*
 * Derives the looks of the location drawer and the location modal from the theme, each on top of a
 * shared parent sheet.
 */
import { genericModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';
import { drawerContentStyles } from '../drawers/drawer-content-styles';

export const geolocationDrawerStyles = rarezeStyleFactory(
  (theme) => ({
    icon: { color: theme.FOCUS_COLOR, fontSize: theme.ICON_SIZE_XMEDIUM },
    statement: { ...theme.FONT_LIGHT },
    question: { ...theme.FONT_SEMIBOLD },
  }),
  [drawerContentStyles],
);

/**
 * In the heading, fontSize stands after the spread font so that it wins over any size the font
 * brings. The maximum width applies on desktop only.
 */
export const geolocationModalStyles = rarezeStyleFactory(
  (theme) => ({
    container: { desktop: { maxWidth: 720 } },
    content: { alignSelf: 'stretch', alignItems: 'center', gap: theme.DEFAULT_PADDING / 2 },
    icon: { color: theme.FOCUS_COLOR, fontSize: theme.ICON_SIZE_LARGE * 1.5 },
    heading: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_MEDIUM },
    centered: { textAlign: 'center' },
    buttons: { alignSelf: 'stretch', justifyContent: 'center' },
  }),
  [genericModalStyles],
);
