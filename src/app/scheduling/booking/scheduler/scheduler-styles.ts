/*
 * Sizes the scheduler's fields, its booking button and the message shown when a search finds
 * nobody.
 */
import { rarezeStyleFactory } from '@/framework';

export const schedulerStyles = rarezeStyleFactory((theme) => {
  // The title spreads this first and the semibold font after it, so that the font's own settings
  // win over the regular ones.
  const hint = { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_MAKO };
  return {
    container: { flexGrow: 1, flexShrink: 1, minWidth: 0 },
    // In a narrower form the names in the fields couldn't be read.
    horizontal: { flexBasis: 320 },
    button: { width: '100%', minWidth: 0 },
    buttonInside: { minWidth: 0, paddingHorizontal: 4 },
    buttonCell: { justifyContent: 'center', minHeight: theme.DEFAULT_FIELD_HEIGHT },
    notFound: { padding: theme.DEFAULT_PADDING / 2, gap: 4 },
    notFoundTitle: { ...hint, ...theme.FONT_SEMIBOLD, textAlign: 'center', paddingBottom: 4 },
    notFoundText: hint,
  };
});
