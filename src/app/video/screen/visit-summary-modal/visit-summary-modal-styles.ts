/*
 * Styles the visit summary as a borderless sheet with a centred column of rows, built from the
 * theme together with the alert modal's styles.
 */
import { alertModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const visitSummaryModalStyles = rarezeStyleFactory((theme) => {
  // Half of this value serves as the title's bottom padding, the gap in a row and the row's
  // padding, so all three scale together when the theme changes.
  const padding = theme.DEFAULT_PADDING;
  return {
    container: {
      zIndex: 200,
      borderRadius: 0,
      borderWidth: 0,
      justifyContent: 'center',
      desktop: { maxWidth: '100%' },
    },
    titleBarTitleText: { paddingBottom: padding / 2, desktop: { fontSize: theme.FONT_SIZE_XMEGA } },
    row: {
      width: 500,
      maxWidth: '100%',
      flexDirection: 'row',
      alignItems: 'center',
      gap: padding / 2,
      padding: padding / 2,
      borderBottomWidth: 1,
      borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR,
    },
    rowIcon: { color: theme.FONT_MAKO, fontSize: theme.FONT_SIZE_HUGE },
    label: { ...theme.FONT_LIGHT, flex: 1, color: theme.FONT_ASPHALT, fontSize: theme.FONT_SIZE_XLARGE },
    status: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL },
    statusIcon: { fontSize: theme.ICON_SIZE_XSMALL },
    completed: { color: theme.MAIN_COLOR },
    incomplete: { color: theme.ERROR_COLOR },
  };
}, alertModalStyles);
