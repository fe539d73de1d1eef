import { patientRowBaseStyles } from '@/app/people';
import { rarezeStyleFactory } from '@/framework';

export const patientRowPanelStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // The side bar can take half of this width.
  const isSmallDesk = theme.SCREEN_WIDTH < 1200;
  return {
    ROW_ICON_SIZE: 18,
    // The end of a long name may be all that tells two patients apart.
    NAME_LINES: theme.IS_MOBILE ? 4 : 2,
    rowContainer: { minHeight: 90, justifyContent: 'center', desktop: { height: 96 } },
    row: { mobile: { paddingRight: 0 }, desktop: { paddingLeft: padding * 1.3 } },
    status: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      mobile: { fontSize: theme.FONT_SIZE_XSMALL },
      desktop: { flex: 0.5 },
    },
    registered: { color: theme.SUCCESS_COLOR },
    pending: { color: theme.ERROR_COLOR },
    controls: { flexDirection: 'row', justifyContent: 'flex-end', minWidth: isSmallDesk ? 0 : 310 },
    control: { minWidth: isSmallDesk ? 84 : 112 },
    chevron: { width: 50, marginLeft: -padding * 0.75, alignItems: 'center' },
  };
}, patientRowBaseStyles);
