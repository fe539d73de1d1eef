/*
 * Styles for a block of body metrics: a title row, a note, a sub-header and rows of fields side by
 * side. Colours are worked out from one background and most spacing from the theme's own measures,
 * so the block follows the theme.
 */
import { rarezeStyleFactory } from '@/framework';

export const bodyMetricsStyles = rarezeStyleFactory((theme) => {
  // Both text colours are derived from this background; the note asks textColor for 5 where the
  // others ask for 6.
  const background = theme.contrastColor(theme.MAIN_COLOR);
  const color = theme.textColor(background, 6);
  const padding = theme.DEFAULT_PADDING;
  // Spread into note and subHeader, so both keep the same inset.
  const sides = { paddingHorizontal: theme.DEFAULT_FIELD_PADDING };
  return {
    bodyMetricsContainer: {
      flexGrow: 0,
      flexShrink: 0,
      alignSelf: 'stretch',
      paddingVertical: padding * 0.5,
    },
    titleRow: { flexDirection: 'row', alignItems: 'center', gap: padding * 0.25 },
    title: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, color },
    note: {
      ...sides,
      ...theme.FONT_ITALIC,
      fontSize: theme.FONT_SIZE_XSMALL,
      color: theme.textColor(background, 5),
    },
    subHeader: {
      ...sides,
      ...theme.FONT_SEMIBOLD,
      fontSize: theme.FONT_SIZE_XSMALL,
      color,
      paddingTop: padding * 0.5,
    },
    row: { flexDirection: 'row', alignItems: 'flex-start', columnGap: theme.DEFAULT_FIELD_SPACING },
    number: { flex: 1, minWidth: 0 },
    // Three fields share a phone's width: their texts need the room.
    narrowInput: { paddingRight: 0 },
    noIcon: { display: 'none' },
    unit: { width: 150, mobile: { width: 205 } },
  };
});
