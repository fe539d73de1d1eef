import { patientRowStyles } from '@/app/people';
import { rarezeStyleFactory } from '@/framework';

export const patientRowPanelStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // Half of which the side bar can take.
  const isSmallDesk = theme.SCREEN_WIDTH < 1200;
  const isTinyDesk = theme.SCREEN_WIDTH < 1000;
  // With text at 150 %. The date of birth tells namesakes apart, and must not be cut off.
  const isNarrowPhone = theme.SCREEN_WIDTH < 320;
  return {
    ROW_ICON_SIZE: 18,
    // The end of a long name may be all that tells two patients apart.
    NAME_LINES: theme.IS_MOBILE ? 4 : 2,
    rowContainer: { minHeight: 90, justifyContent: 'center', desktop: { height: isTinyDesk ? 112 : 96 } },
    row: {
      mobile: { paddingRight: 0, paddingLeft: isNarrowPhone ? padding / 2 : padding },
      desktop: { paddingLeft: isTinyDesk ? padding / 2 : padding * 1.3 },
    },
    status: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      mobile: { fontSize: theme.FONT_SIZE_XSMALL },
      desktop: { flex: 0.5, ...(isTinyDesk && { fontSize: theme.FONT_SIZE_XSMALL }) },
    },
    registered: { color: theme.SUCCESS_COLOR },
    pending: { color: theme.ERROR_COLOR },
    controls: {
      flexDirection: isTinyDesk ? 'column' : 'row',
      justifyContent: 'flex-end',
      minWidth: isSmallDesk ? 0 : 310,
    },
    control: { minWidth: isSmallDesk ? 84 : 112 },
    chevron: { width: isNarrowPhone ? 36 : 50, marginLeft: -padding * 0.75, alignItems: 'center' },
  };
}, patientRowStyles);
