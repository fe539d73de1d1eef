/*
 * Sets the table's own spacings, used where its props give none, and a side padding for tablets.
 */
import { rarezeStyleFactory } from '@/framework';

export const tableViewStyles = rarezeStyleFactory((theme) => ({
  FIELD_SPACING_X: theme.DEFAULT_FIELD_SPACING,
  FIELD_SPACING_Y: theme.DEFAULT_FIELD_SPACING,
  container: {
    flexGrow: 0,
    flexShrink: 0,
    flexBasis: 'auto',
    tablet: { paddingHorizontal: theme.DEFAULT_TABLET_PADDING },
  },
}));
