/*
 * Builds the style sheet of the user card, in which the picture's spacing, the name and the texts
 * each have a small, a medium and a large style. The card picks them by names put together from
 * its size.
 */
import { rarezeStyleFactory } from '@/framework';

export const userCardStyles = rarezeStyleFactory((theme) => {
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6);
  const name = { ...theme.FONT_SEMIBOLD, color };
  const text = { ...theme.FONT_LIGHT, color };
  // The space under the picture grows with the card: a padding of 16 would give 4, 8 and 12.
  const padding = theme.DEFAULT_PADDING;
  return {
    columnContainer: {
      flex: 0,
      maxWidth: '100%',
      minHeight: 145,
      alignItems: 'center',
      justifyContent: 'center',
    },
    avatarSmall: { paddingBottom: padding * 0.25 },
    avatarMedium: { paddingBottom: padding * 0.5 },
    avatarLarge: { paddingBottom: padding * 0.75 },

    rowContainer: { flex: 0, width: '100%', flexDirection: 'row', alignItems: 'flex-start' },
    rowTexts: {
      flex: 1,
      alignSelf: 'center',
      alignItems: 'flex-start',
      paddingLeft: padding * 0.5,
    },

    nameSmall: { ...name, fontSize: theme.FONT_SIZE_SMALL },
    nameMedium: { ...name, fontSize: theme.FONT_SIZE_XMEDIUM },
    nameLarge: { ...name, fontSize: theme.FONT_SIZE_MEDIUM },
    textSmall: { ...text, fontSize: theme.FONT_SIZE_TINY },
    textMedium: { ...text, fontSize: theme.FONT_SIZE_XSMALL },
    textLarge: { ...text, fontSize: theme.FONT_SIZE_SMALL },
  };
});
