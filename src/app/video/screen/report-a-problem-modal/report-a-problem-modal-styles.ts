/*
 * Makes the generic modal a box 440 wide on the desktop and a page that fills the application on
 * mobile, where borders and rounded corners go.
 */
import { genericModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const reportAProblemModalStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // On mobile `contentContainer` gives up its side padding, and `inset` returns it to the texts
  // that ask for it. The two `titleSide` cells take equal shares of the title row, so the title
  // between them stays centred however long the back button's caption is.
  return {
    container: {
      desktop: { width: 440, borderRadius: 2 },
      mobile: {
        width: theme.APP_WIDTH,
        maxWidth: theme.APP_WIDTH,
        height: theme.APP_HEIGHT,
        borderRadius: 0,
        borderWidth: 0,
      },
    },
    mobileTitleRow: { flexDirection: 'row', alignItems: 'center', paddingVertical: padding / 4 },
    titleSide: { flex: 1, alignItems: 'flex-start' },
    mobileTitle: { ...theme.FONT_SEMIBOLD, color: theme.FONT_ASPHALT, fontSize: theme.FONT_SIZE_XMEDIUM },
    contentContainer: { mobile: { paddingHorizontal: 0 } },
    contentScrollView: { maxHeight: '100%' },
    contentScrollContainer: { alignItems: 'stretch' },
    inset: { mobile: { paddingHorizontal: padding } },
    description: { paddingVertical: padding / 2 },
    checkBox: { minHeight: 36 },
    explanation: {
      ...theme.FONT_REGULAR,
      color: theme.FONT_MAKO,
      fontSize: theme.FONT_SIZE_XSMALL,
      marginLeft: 25,
      paddingBottom: padding / 3,
    },
    submitButton: { alignSelf: 'center', marginTop: padding * 0.75, mobile: { width: '90%' } },
  };
}, genericModalStyles);
