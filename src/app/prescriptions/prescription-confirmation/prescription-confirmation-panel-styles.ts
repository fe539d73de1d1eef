/*
 * Builds the review panel's styles from the theme. The text styles are layered: value is the base,
 * detail a smaller copy in another colour, and the title, name and warning start from one of these
 * two, so a change to value reaches them as well.
 */
import { tabletInset } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const prescriptionConfirmationPanelStyles = rarezeStyleFactory((theme) => {
  const value = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.FONT_ASPHALT };
  // Later keys win over spread ones, so the size and colour must follow the spread.
  const detail = { ...value, fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_MAKO };
  return {
    container: { paddingVertical: 16, paddingHorizontal: theme.DEFAULT_FIELD_PADDING, gap: 16 },
    section: { gap: 8, paddingTop: 12, borderTopWidth: 1, borderColor: theme.DEFAULT_BORDER_COLOR },
    sectionTitle: { ...value, ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_MEDIUM },
    value,
    name: { ...value, ...theme.FONT_SEMIBOLD },
    detail,
    specialties: { ...theme.FONT_ITALIC, fontSize: theme.FONT_SIZE_TINY },
    prescription: { gap: 2, paddingBottom: 4 },
    warning: {
      ...detail,
      marginTop: 4,
      padding: 8,
      color: theme.ISSUE_COLOR,
      backgroundColor: theme.SORBET_COLOR,
    },
    buttons: {
      flexDirection: 'row',
      gap: 12,
      tablet: { paddingHorizontal: tabletInset(theme, theme.DEFAULT_FIELD_PADDING) },
    },
    button: { flexGrow: 1 },
  };
});
