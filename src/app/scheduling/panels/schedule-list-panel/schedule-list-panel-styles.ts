/*
 * Adds to the visit view panel's styles an indented title in the theme's main color and one
 * extra-large size for both icons of an empty list.
 */
import { visitViewPanelStyles } from '@/app/visits';
import { rarezeStyleFactory } from '@/framework';

export const scheduleListPanelStyles = rarezeStyleFactory(
  (theme) => ({
    titleText: {
      color: theme.MAIN_COLOR,
      paddingLeft: theme.DEFAULT_PADDING,
      paddingTop: theme.DEFAULT_PADDING,
    },
    // The booking form takes a part of the screen.
    emptyRoomMessageIcon: { fontSize: theme.ICON_SIZE_XLARGE },
    noItemsFoundIcon: { fontSize: theme.ICON_SIZE_XLARGE },
  }),
  [visitViewPanelStyles],
);
