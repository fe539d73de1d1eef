/*
 * Styles a section as a column with a header band of fixed height above its children. Both
 * captions share one text style. The header's side padding is cut to a whole number: a theme
 * padding of 20 gives 13.32, so 13.
 */
import { rarezeStyleFactory } from '@/framework';

export const genericSectionStyles = rarezeStyleFactory((theme) => {
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6);
  const text = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color };
  return {
    container: { flexDirection: 'column', alignItems: 'stretch' },
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      height: 40,
      paddingHorizontal: Math.trunc(theme.DEFAULT_PADDING * 0.666),
      backgroundColor: theme.fadedColor(theme.inverseContrastColor(theme.MAIN_COLOR)),
    },
    captionText: text,
    altCaptionContainer: { justifyContent: 'center', marginLeft: 'auto' },
    altCaptionText: text,
    childWrapper: { flexDirection: 'column', alignItems: 'stretch' },
  };
});
