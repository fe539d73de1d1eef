/*
 * Builds the style sheet of the patient's list of visits, with the sheet from listPageStyles
 * handed to the factory as its base.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';
import { listPageStyles } from '../request-page-styles';

export const upcomingVisitPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    // Gaps are fractions of this one value: with a padding of 16, underWay gets a gap of 12 and
    // practice 8 above its text.
    const padding = theme.DEFAULT_PADDING;
    // The small grey text under several entries. It is spread first there, so that a key written
    // after it, such as textAlign, adds to it or wins.
    const text = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.GREY04_COLOR };
    return {
      visitsContainer: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
      visitsContent: { flexGrow: 1 },
      middle: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: padding, padding },
      picture: { width: '100%', height: 240 },
      text,
      middleText: { ...text, textAlign: 'center' },
      practice: { ...text, paddingHorizontal: padding, paddingTop: padding / 2 },
      emptyList: { ...text, paddingHorizontal: padding, paddingBottom: padding },
      underWay: {
        flexDirection: 'row',
        alignItems: 'center',
        gap: padding * 0.75,
        padding,
        borderBottomWidth: 1,
        borderColor: theme.GREY02_COLOR,
        mobile: { flexDirection: 'column', alignItems: 'stretch' },
      },
      underWayTexts: { flexGrow: 1, gap: 4 },
      underWayTitle: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_SMALL, color: theme.MAIN_COLOR },
    };
  }, listPageStyles(baseSheet));
