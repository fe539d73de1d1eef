/*
 * Styles a notice as a large icon over centred text, in the middle of the page on mobile and at
 * its top on desktop.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

export const noticeBasePageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    const padding = theme.DEFAULT_PADDING;
    // Follows the screen on mobile, where an APP_WIDTH of 400 gives 140, and is a fixed 90
    // elsewhere. It is returned beside the styles as a plain number.
    const PAGE_ICON_SIZE = theme.IS_MOBILE ? theme.APP_WIDTH * 0.35 : 90;
    return {
      PAGE_ICON_SIZE,
      pageStyle: {
        alignSelf: 'stretch',
        justifyContent: 'center',
        desktop: { alignItems: 'center', justifyContent: 'flex-start' },
      },
      bigIcon: {
        color: theme.MAIN_COLOR,
        fontSize: PAGE_ICON_SIZE,
        textAlign: 'center',
        paddingBottom: padding,
      },
      text: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_MEDIUM,
        textAlign: 'center',
        color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR)),
        paddingHorizontal: padding,
      },
    };
  }, baseSheet);
