/*
 * Lays out the row of tiles and the drop zone. The tile styles are passed in as a base, because
 * the spinner and the drop note reuse `tile` and `box` and so match the files beside them.
 */
import { rarezeStyleFactory } from '@/framework';
import { attachmentStyles } from '../attachment/attachment-styles';

export const attachmentsFragmentStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  // Common to the drop text and the size limit. `as const` keeps 'center' a literal type, which
  // `textAlign` needs after the spread.
  const note = { ...theme.FONT_REGULAR, color: theme.GREY05_COLOR, textAlign: 'center' } as const;
  return {
    tiles: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      // Any wider, and a phone of 360 has room for only two tiles in a row.
      columnGap: padding * 0.5,
    },
    dropNote: {
      gap: padding / 4,
      padding: padding / 4,
      borderWidth: 1,
      borderStyle: 'dashed',
      borderColor: theme.GREY03_COLOR,
      backgroundColor: 'transparent',
    },
    dropNoteAlone: { width: '100%', height: 200, gap: padding / 2, padding },
    dropText: { ...note, fontSize: theme.FONT_SIZE_TINY },
    dropIcon: { fontSize: theme.FONT_SIZE_LARGE, color: theme.GREY05_COLOR },
    dropActive: {
      borderRadius: theme.DEFAULT_BORDER_RADIUS,
      backgroundColor: theme.transparentColor(theme.MAIN_COLOR, 0.15),
    },
    limit: { ...note, fontSize: theme.FONT_SIZE_TINY, fontStyle: 'italic', paddingVertical: padding / 2 },
  };
}, attachmentStyles);
