/*
 * Styles the card panel. The 48 in the symbol's width repeats SYMBOL_SIZE.width, so the two must
 * change together.
 */
import { rarezeStyleFactory } from '@/framework';

export const creditCardPanelStyles = rarezeStyleFactory((theme) => ({
  container: {
    alignSelf: 'stretch',
    desktop: { alignSelf: 'center', width: '100%', maxWidth: theme.MAIN_COLUMN_NARROW_WIDTH },
  },
  symbol: { width: 48 + theme.DEFAULT_FIELD_PADDING },
  checkBox: { paddingVertical: theme.DEFAULT_PADDING * 0.5 },
}));
