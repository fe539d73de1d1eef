/*
 * Builds the style sheet that the demo pages share. The theme supplies the colours and one base
 * distance, from which the gaps and inner margins are derived, and basePageStyles goes to the
 * factory as its second argument. The icon page hands demoStyles on in the same way when it makes
 * its own styles.
 */
import { basePageStyles } from '@/app/chrome';
import { rarezeStyleFactory } from '@/framework';

export const demoStyles = rarezeStyleFactory((theme) => {
  // Must be a number, since two styles halve it: with 16, buttonContainer gets a gap of 8 and a
  // bottom padding of 16, and darkBackground a padding of 8.
  const padding = theme.DEFAULT_PADDING;
  return {
    pageContainer: { flexGrow: 1 },
    pageStyle: { flexGrow: 1, alignSelf: 'stretch', alignItems: 'stretch', justifyContent: 'flex-start' },
    mainContainer: { flexGrow: 1 },
    mainColumn: { alignItems: 'stretch', desktop: { minWidth: 0, paddingTop: 0 } },
    pageLink: { minWidth: 0, paddingHorizontal: 0, desktop: { minWidth: 0 } },
    pageLinks: { flexDirection: 'row', flexWrap: 'wrap', columnGap: padding, paddingBottom: padding },
    buttonContainer: {
      flexGrow: 0,
      flexShrink: 0,
      flexBasis: 'auto',
      flexDirection: 'row',
      flexWrap: 'wrap',
      gap: padding / 2,
      padding: 0,
      paddingBottom: padding,
    },
    pageContentContainer: { flexGrow: 1, flexShrink: 0, flexDirection: 'column' },
    demoPageContainer: { flexGrow: 1, flexShrink: 0 },
    containerBackground: { backgroundColor: theme.GREY01_COLOR },
    expand: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
    borderBottomContainer: { paddingBottom: padding },
    wrappingRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: padding },
    whiteBackground: { backgroundColor: theme.contrastColor(theme.MAIN_COLOR) },
    darkBackground: { backgroundColor: theme.MAIN_COLOR, padding: padding / 2 },
    gradientBackground: { backgroundImage: `linear-gradient(${theme.MAIN_COLOR}, ${theme.GREY05_COLOR})` },
  };
}, basePageStyles);
