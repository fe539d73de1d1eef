import { rarezeStyleFactory } from '@/framework';

export const pharmacySearchListStyles = rarezeStyleFactory((theme) => ({
  listContainer: { flexGrow: 0, height: 460 },
  narrow: { height: 300 },
  row: { borderBottomWidth: 1, borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
  emptyRow: { height: theme.DEFAULT_ROW_HEIGHT, justifyContent: 'center', paddingHorizontal: 16 },
  emptyMessage: {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.FONT_MAKO,
    textAlign: 'center',
  },
}));
