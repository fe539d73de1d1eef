import { rarezeStyleFactory, type StyleSheet } from '@/framework';

/** On wide views the steps of a request keep their titles in one place. */
export const PAGE_WIDTH = 960;

/** For a page that is as tall as the screen, and whose list scrolls. */
export const listPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    const padding = theme.DEFAULT_PADDING;
    const fixed = {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 0,
      minHeight: 0,
      minWidth: 0,
      overflow: 'hidden',
    } as const;
    return {
      basePage: fixed,
      basePageContainer: fixed,
      pageContainer: fixed,
      pageRootContainer: fixed,
      mainContainer: fixed,
      mainColumn: fixed,
      pageStyle: { ...fixed, desktop: { width: '100%', maxWidth: PAGE_WIDTH, alignSelf: 'center' } },
      sectionTitle: {
        ...theme.FONT_SEMIBOLD,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.GREY06_COLOR,
        paddingHorizontal: padding,
        paddingTop: padding,
        paddingBottom: padding / 2,
      },
    };
  }, baseSheet);

/** For a page with a message or a short form in its middle. */
export const centeredPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    const padding = theme.DEFAULT_PADDING;
    const text = { ...theme.FONT_REGULAR, color: theme.GREY06_COLOR, textAlign: 'center' } as const;
    return {
      pageStyle: {
        flexGrow: 1,
        desktop: { width: '100%', maxWidth: theme.MAIN_COLUMN_WIDTH, alignSelf: 'center' },
      },
      middle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: padding * 0.75, padding },
      icon: { fontSize: 70, color: theme.MAIN_COLOR },
      headLine: { ...text, fontSize: theme.FONT_SIZE_MEDIUM },
      text: { ...text, fontSize: theme.FONT_SIZE_SMALL },
    };
  }, baseSheet);
