/*
 * Styles for a visit type's expandable row, with spacing, sizes and colours derived from the
 * theme.
 */
import { expandableRowStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const visitTypeRowStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // The left padding of expandable content, which keeps it clear of the arrow placed at the left
  // edge. With a padding of 16 and an icon of 16 it would be 16 + 8 = 24.
  const arrowWidth = padding + theme.ICON_SIZE_SMALL / 2;
  // Shared by the text and the header of the details; the header spreads the semibold font after
  // it, so that this one wins over the regular font.
  const small = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color: theme.GREY04_COLOR };
  return {
    rowContainer: { flexBasis: 'auto', mobile: { paddingVertical: 0 } },
    rowContent: { paddingLeft: padding, paddingRight: padding },
    rowContentExpandable: { paddingLeft: arrowWidth, paddingRight: padding },
    arrowContainer: { left: 0, right: 'auto', bottom: 'auto', height: theme.DEFAULT_ROW_HEIGHT },
    line: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: padding / 2,
      minHeight: theme.DEFAULT_ROW_HEIGHT,
    },
    column: { flex: 1, gap: 2 },
    name: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XMEDIUM, color: theme.GREY06_COLOR },
    text: small,
    available: { color: theme.MAIN_COLOR },
    buttonColumn: { desktop: { width: 165 } },
    button: { mobile: { minWidth: 96 } },
    details: { paddingBottom: padding * 0.75, gap: 2 },
    detailsHeader: { ...small, ...theme.FONT_SEMIBOLD, paddingTop: padding / 4 },
  };
}, expandableRowStyles);
