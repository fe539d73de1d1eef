/*
 * Adds to the sheet of the visit view panel the two texts that a history by year needs: a
 * section's heading, and the line that stands under a year without visits.
 */
import { rarezeStyleFactory } from '@/framework';
import { visitViewPanelStyles } from '../visit-view-panel/visit-view-panel-styles';

export const visitsPanelStyles = rarezeStyleFactory(
  (theme) => {
    // The heading's left padding uses the same factors as `sectionHeaderTitle`. With a padding of
    // 20 on a desktop the heading starts at 26 and the text of an empty year at 66, so the text is
    // indented.
    const padding = theme.DEFAULT_PADDING;
    return {
      historySectionHeaderTitle: {
        ...theme.FONT_SEMIBOLD,
        color: theme.ASPHALTH_COLOR,
        fontSize: theme.FONT_SIZE_MEDIUM,
        paddingBottom: padding / 4,
        mobile: { paddingTop: padding / 2, paddingLeft: padding * 0.666 },
        desktop: { paddingTop: padding, paddingLeft: padding * 1.3 },
      },
      emptySectionText: {
        ...theme.FONT_REGULAR,
        color: theme.MAKO_COLOR,
        paddingVertical: padding / 2,
        mobile: { textAlign: 'center' },
        desktop: { paddingLeft: padding * 3.3, paddingBottom: padding },
      },
    };
  },
  [visitViewPanelStyles],
);
