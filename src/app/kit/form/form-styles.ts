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
    // In a narrow place the margins give way, and the fields keep the width of a phone.
    tablet: { paddingHorizontal: `clamp(0px, (100% - 412px) / 2, ${theme.DEFAULT_TABLET_PADDING}px)` },
  },
  // Another form or a dialog has margins of its own.
  nestedContainer: { paddingHorizontal: 0 },
}));
