/*
 * Styles a section with a bottom border, a title row and a content area, with other caption and
 * content insets on desktop.
 */
import { rarezeStyleFactory } from '@/framework';

export const detailsInfoSectionStyles = rarezeStyleFactory((theme) => {
  // The side insets are fractions of this and scale together: with 12, the caption is moved in by
  // 6, the edit area by 4 and the content by 12.
  const padding = theme.DEFAULT_PADDING;
  return {
    container: {
      flex: 0,
      paddingVertical: 8,
      borderBottomWidth: 1,
      borderColor: theme.DEFAULT_BORDER_COLOR,
    },
    titleRow: { flexDirection: 'row', alignItems: 'center', marginBottom: 5 },
    caption: {
      ...theme.FONT_REGULAR,
      flexShrink: 1,
      fontSize: theme.FONT_SIZE_TINY,
      color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6),
      paddingLeft: padding * 0.5,
      desktop: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_XMEDIUM, paddingLeft: 0 },
    },
    editArea: {
      flexDirection: 'row',
      alignItems: 'center',
      marginLeft: 'auto',
      paddingRight: padding / 3,
    },
    editIcon: { color: theme.MAIN_COLOR },
    editLinkText: { fontSize: theme.FONT_SIZE_SMALL },
    content: { paddingHorizontal: padding, desktop: { paddingLeft: 0 } },
  };
});
