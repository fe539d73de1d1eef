/*
 * Styles of the summary pages, built on those of the enrollment pages. They cover the card's
 * header, the list of links with its lines, the buttons and the texts beneath them.
 */
import { enrollmentBasePageStyles } from '@/app/chrome';
import { rarezeStyleFactory } from '@/framework';

export const summaryBasePageStyles = rarezeStyleFactory((theme) => {
  // Most distances are fractions of this one. The info block rounds its half down, so a padding of
  // 15 would give 7 there, while the header would keep 7.5.
  const padding = theme.DEFAULT_PADDING;
  // Not painted anywhere here, as the page stays transparent. It serves to derive the
  // description's text colour.
  const background = theme.contrastColor(theme.MAIN_COLOR);
  // Shared by the border above the links and the spacers between them, so the lines look alike.
  const line = theme.DEFAULT_BORDER_COLOR;
  return {
    pageStyle: {
      backgroundColor: 'transparent',
      justifyContent: 'flex-start',
      // Across a desk's whole screen, a detail would stand far from its caption.
      desktop: { alignSelf: 'center', width: '100%', maxWidth: 600 },
    },
    headerContainer: {
      backgroundColor: 'transparent',
      paddingTop: padding / 2,
      paddingBottom: padding,
      paddingHorizontal: padding,
    },
    linksContainer: { borderTopWidth: 1, borderTopColor: line },
    linkSpacer: { height: 1, backgroundColor: line },
    summaryLinkInternalContainer: {
      justifyContent: 'flex-start',
      borderWidth: 0,
      borderRadius: 0,
      desktop: { width: '100%' },
    },
    chevronIconContainer: { position: 'absolute', right: padding / 2 },
    buttonsContainer: { padding },
    defaultExtraButtonText: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      fontStyle: 'italic',
      textAlign: 'center',
      paddingTop: padding / 4,
    },
    infoBlock: { paddingVertical: Math.floor(padding / 2), paddingHorizontal: padding },
    descriptionHeadLine: { ...theme.FONT_SEMIBOLD, color: theme.MAIN_COLOR },
    description: { color: theme.textColor(background, 4) },
    buttonNotLastStyle: { borderBottomWidth: 0 },
  };
}, enrollmentBasePageStyles);
