/*
 * Builds the style sheet for one row of the prescription list out of the theme, and hands it to
 * the factory together with `genericRowStyles`. The row finds each entry by its key, so a key that
 * is renamed here has to be renamed in the row as well.
 */
import { genericRowStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const prescriptionRowStyles = rarezeStyleFactory((theme) => {
  // The detail line and the error text share this font and size, and differ in color alone.
  const small = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL };
  return {
    rowContainer: { flexBasis: 'auto', flexShrink: 0, mobile: { paddingVertical: 0 } },
    content: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10 },
    leftIcon: { fontSize: theme.ICON_SIZE_MEDIUM, color: theme.MAIN_COLOR },
    info: { flex: 1, gap: 2 },
    name: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, color: theme.FONT_ASPHALT },
    detail: { ...small, color: theme.FONT_MAKO },
    rightButton: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
    chevron: { fontSize: theme.ICON_SIZE_XSMALL, color: theme.FONT_MAKO },
    errorToggle: { alignSelf: 'flex-start' },
    errorText: { ...small, color: theme.ERROR_COLOR },
    errorBox: {
      marginBottom: 10,
      padding: 10,
      borderWidth: 1,
      borderColor: theme.ERROR_COLOR,
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
    },
  };
}, genericRowStyles);
