import { rarezeStyleFactory } from '@/framework';

export const formStyles = rarezeStyleFactory((theme) => ({
  FIELD_SPACING_X: theme.DEFAULT_FIELD_SPACING,
  FIELD_SPACING_Y: theme.DEFAULT_FIELD_SPACING,
  container: {
    flexGrow: 0,
    flexShrink: 0,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-start',
    justifyContent: 'flex-start',
    tablet: { paddingHorizontal: theme.DEFAULT_TABLET_PADDING },
  },
  // Inside another form or a dialog, a tablet's margins would leave the fields no room.
  nestedContainer: { paddingHorizontal: 0 },
}));
