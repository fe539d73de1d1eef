/*
 * Holds the spacing and layout of a group of buttons, as a wrapping row or as a column. The two
 * constants at the top are plain numbers which the component reads to work out margins, while the
 * other entries are styles chosen by direction.
 */
import { rarezeStyleFactory } from '@/framework';
import { tabletInset } from '../form/tablet-inset';

/**
 * With a DEFAULT_PADDING of 16, for example, BUTTON_SPACING is 8 and BUTTON_LINK_SPACING is 5 on
 * mobile, rounded down from 5.33, and 0 elsewhere.
 */
export const navigationButtonsStyles = rarezeStyleFactory((theme) => ({
  BUTTON_SPACING: theme.DEFAULT_PADDING * 0.5,
  BUTTON_LINK_SPACING: theme.IS_MOBILE ? Math.floor(theme.DEFAULT_PADDING * 0.3333) : 0,
  container: {
    paddingVertical: theme.DEFAULT_PADDING * 1.25,
    paddingHorizontal: theme.DEFAULT_PADDING,
    tablet: { paddingHorizontal: tabletInset(theme, theme.DEFAULT_PADDING) },
    desktop: { paddingHorizontal: 0 },
  },
  horizontalContainer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    flexWrap: 'wrap',
  },
  horizontalChildContainer: {
    minWidth: theme.DEFAULT_BUTTON_WIDTH,
    flexGrow: 1,
    flexShrink: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    desktop: { flexGrow: 0 },
  },
  verticalContainer: {
    flexDirection: 'column',
    alignItems: 'stretch',
    desktop: { alignItems: 'center' },
  },
  verticalChildContainer: {
    minWidth: theme.DEFAULT_BUTTON_WIDTH,
    flexDirection: 'column',
    justifyContent: 'center',
  },
  buttonStyleVertical: { alignSelf: 'stretch' },
  // On a phone the buttons fill the row, to be easy to hit.
  buttonStyleHorizontal: { mobile: { flexGrow: 1 } },
}));
