/*
 * Adds the styles of the calendar and its time slots to the shared styles for pages whose content
 * scrolls inside a fixed height.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';
import { listPageStyles } from '../request-page-styles';

export const scheduleVisitPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    const padding = theme.DEFAULT_PADDING;
    // A minimum height of 0 lets these boxes become smaller than their content. Without it the
    // scroll area would grow with the calendar instead of scrolling.
    const fill = { flexGrow: 1, flexShrink: 1, flexBasis: 0, minHeight: 0 };
    // The slots stand two in a row, or four on desktop. Their spacing comes from padding, since a
    // gap added to two widths of 50% would break the row.
    return {
      contentContainer: fill,
      scroll: fill,
      column: { desktop: { width: '100%', maxWidth: 640, alignSelf: 'center' } },
      pageDescriptionText: { textAlign: 'left', desktop: { paddingLeft: padding } },
      note: {
        ...theme.FONT_REGULAR,
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.GREY04_COLOR,
        textAlign: 'center',
        paddingTop: padding * 0.75,
        paddingHorizontal: padding,
      },
      timeSlots: { flexDirection: 'row', flexWrap: 'wrap', gap: 0, padding: padding * 0.25 },
      timeSlot: { width: '50%', minWidth: 0, padding: padding / 6, desktop: { width: '25%' } },
      buttons: { paddingVertical: padding / 2 },
    };
  }, listPageStyles(baseSheet));
