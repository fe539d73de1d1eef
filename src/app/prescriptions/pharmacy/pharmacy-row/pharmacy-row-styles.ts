/*
 * Styles a pharmacy row as three parts side by side, an icon, the texts and the choice, on the
 * base of the generic row's styles. Only the texts grow, so a long name is cut short and doesn't
 * push the button out.
 */
import { genericRowStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const pharmacyRowStyles = rarezeStyleFactory((theme) => {
  // Shared by the address and specialties lines. The latter sets its `fontSize` after the spread,
  // as the later value wins.
  const secondary = { fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_MAKO };
  // `choice` and `selectButton` have the same least width, which keeps the texts of selected and
  // selectable rows equally wide.
  return {
    rowContainer: { flexBasis: 'auto', flexShrink: 0, mobile: { paddingVertical: 0 } },
    pharmacyContainer: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10 },
    selectable: { paddingHorizontal: 16 },
    active: { backgroundColor: theme.BACKGROUND_BLUE },
    iconContainer: { flexGrow: 0, width: 28 },
    icon: { fontSize: theme.ICON_SIZE_SMALL, color: theme.MAIN_COLOR },
    infoContainer: { flex: 1, gap: 1 },
    recommended: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_TINY, color: theme.SUCCESS_COLOR },
    caption: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, color: theme.FONT_ASPHALT },
    address: { ...theme.FONT_REGULAR, ...secondary },
    label: theme.FONT_SEMIBOLD,
    specialties: { ...theme.FONT_ITALIC, ...secondary, fontSize: theme.FONT_SIZE_TINY },
    choice: { flexGrow: 0, flexShrink: 0, minWidth: 84, width: 'auto', alignItems: 'center' },
    selectButton: {
      minWidth: 84,
      minHeight: 0,
      height: 38,
      paddingHorizontal: 12,
      borderWidth: 1,
      borderColor: theme.BORDER_COLOR,
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
    },
    choiceText: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL, color: theme.MAIN_COLOR },
  };
}, genericRowStyles);
