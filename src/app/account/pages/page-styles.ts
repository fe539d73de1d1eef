import { rarezeStyleFactory, type StyleSheet } from '@/framework';

/** A page of one column: a header, a form or a few words, and buttons. */
export const columnPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    const padding = theme.DEFAULT_PADDING;
    const text = {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      textAlign: 'center',
      color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6),
    } as const;
    const narrow = {
      paddingHorizontal: padding * 0.75,
      alignSelf: 'center',
      width: '100%',
      maxWidth: 460,
    } as const;
    return {
      pageStyle: {
        justifyContent: 'flex-start',
        desktop: { alignSelf: 'center', width: '100%', maxWidth: theme.MAIN_COLUMN_WIDTH },
      },
      pageHeaderIcon: { color: theme.MAIN_COLOR },
      // A phone's fields bring their own padding.
      form: { desktop: { paddingHorizontal: padding * 0.75 } },
      narrowForm: { desktop: narrow },
      narrowContent: narrow,
      belowHeaderBar: { paddingTop: padding * 0.5 },
      consent: { paddingTop: padding * 0.5 },
      centered: { alignItems: 'center', paddingVertical: padding * 0.5, gap: padding * 0.25 },
      textRow: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 4 },
      text,
      strongText: { ...text, ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XMEDIUM },
    };
  }, baseSheet);

/** The last page of a flow: a large icon above a few words. */
export const closingPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory(
    (theme) => ({
      pageStyle: { mobile: { justifyContent: 'center' } },
      pageHeader: { paddingBottom: 0 },
      pageHeaderIcon: { fontSize: theme.IS_MOBILE ? theme.FONT_SIZE_EPIC : 151.25 },
      pageLogo: { fontSize: theme.ICON_SIZE_XLARGE },
    }),
    columnPageStyles(baseSheet),
  );
