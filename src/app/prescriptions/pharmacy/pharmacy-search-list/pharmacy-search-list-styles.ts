import { rarezeStyleFactory } from '@/framework';

export const pharmacySearchListStyles = rarezeStyleFactory((theme) => ({
  listContainer: { flexGrow: 0, height: 460 },
  narrow: {
    height: 300,
    // In the side bar of a small desk the buttons below it stay in sight.
    desktop: { height: Math.max(200, Math.min(300, Math.round(theme.APP_HEIGHT * 0.7) - 314)) },
  },
  row: { borderBottomWidth: 1, borderColor: theme.DEFAULT_ITEM_SEPARATOR_COLOR },
  emptyRow: { height: theme.DEFAULT_ROW_HEIGHT, justifyContent: 'center', paddingHorizontal: 16 },
  emptyMessage: {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.FONT_MAKO,
    textAlign: 'center',
  },
}));
