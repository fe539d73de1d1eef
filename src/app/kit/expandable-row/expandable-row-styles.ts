/*
 * Extends the styles of the generic row with those of the arrow: a strip at the right edge, the
 * room that the content leaves for it, and the icon's look when open or closed.
 */
import { rarezeStyleFactory } from '@/framework';
import { genericRowStyles } from '../generic-row/generic-row-styles';

export const expandableRowStyles = rarezeStyleFactory(
  (theme) => {
    // Serves as the strip's width and as the content's right padding, so the two must stay equal.
    // With a padding of 12 and an icon size of 16 it is 12 + 8 = 20.
    const arrowWidth = theme.DEFAULT_PADDING + theme.ICON_SIZE_SMALL * 0.5;
    const background = theme.contrastColor(theme.MAIN_COLOR);
    return {
      rowContainer: { desktop: { cursor: 'pointer' } },
      // Texts must not run into the arrow.
      rowContentExpandable: { paddingRight: arrowWidth },
      arrowContainer: {
        position: 'absolute',
        top: 0,
        right: 0,
        bottom: 0,
        width: arrowWidth,
        alignItems: 'center',
        justifyContent: 'center',
      },
      arrowIcon: { fontSize: theme.FONT_SIZE_TINY },
      arrowIconActive: { color: theme.textColor(background) },
      arrowIconInactive: { color: theme.textColor(background, 5) },
    };
  },
  [genericRowStyles],
);
