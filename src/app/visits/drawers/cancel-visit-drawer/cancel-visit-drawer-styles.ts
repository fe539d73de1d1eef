/*
 * Adds two entries for the cancel drawer to the shared drawer styles, which it takes as its base.
 */
import { rarezeStyleFactory } from '@/framework';
import { drawerContentStyles } from '../drawer-content-styles';

export const cancelVisitDrawerStyles = rarezeStyleFactory(
  (theme) => ({
    visitTypeName: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_TINY, marginTop: -theme.DEFAULT_PADDING },
    form: { alignSelf: 'stretch' },
  }),
  [drawerContentStyles],
);
