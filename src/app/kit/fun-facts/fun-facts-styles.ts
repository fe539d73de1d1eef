/*
 * Builds the styles of the fun fact card from the theme: a strip pinned to the bottom of its
 * parent, a centred card in it with an icon and texts, and a small close button laid over the
 * card's top right corner. The padding and the background are worked out first, because several
 * styles derive from them.
 */
import { rarezeStyleFactory } from '@/framework';

export const funFactsStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // The color of the fact's text is derived from this background too, so the two change together.
  const background = theme.contrastColor(theme.MAIN_COLOR);
  return {
    container: { position: 'absolute', bottom: padding, left: 0, right: 0, alignItems: 'center' },
    card: {
      flexDirection: 'row',
      alignItems: 'center',
      width: 400,
      maxWidth: '92%',
      padding: padding * 0.5,
      gap: padding * 0.5,
      borderWidth: 1,
      borderColor: theme.GREY02_COLOR,
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
      backgroundColor: background,
    },
    icon: { fontSize: theme.FONT_SIZE_MEGA, color: theme.MAIN_COLOR },
    texts: { flex: 1, paddingRight: padding * 0.5 },
    heading: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XSMALL, color: theme.MAIN_COLOR },
    fact: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.textColor(background, 6) },
    closeButton: { position: 'absolute', top: 0, right: 0 },
    closeButtonInternalContainer: {
      width: 30,
      height: 30,
      minWidth: 0,
      minHeight: 0,
      borderWidth: 0,
      paddingVertical: 0,
      paddingHorizontal: 0,
    },
    closeButtonIcon: { fontSize: theme.FONT_SIZE_TINY },
  };
});
