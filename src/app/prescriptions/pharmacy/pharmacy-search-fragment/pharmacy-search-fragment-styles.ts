/*
 * Styles both layouts of the pharmacy search: the narrow one, with a filter panel and the map
 * above the list, and the wide one, with a filter row over two columns.
 */
import { rarezeStyleFactory } from '@/framework';

/**
 * `narrowMap` takes 30% of the app's height up to 330: a height of 800 gives 240, one of 1200
 * gives 330 instead of 360. `leftColumn` is 420 wide but yields to half of a narrow window.
 */
export const pharmacySearchFragmentStyles = rarezeStyleFactory((theme) => ({
  addressRow: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    minHeight: theme.DEFAULT_FIELD_HEIGHT,
    desktop: { marginBottom: 12 },
  },
  wideField: { flex: 1 },
  filterButton: {
    width: theme.DEFAULT_FIELD_HEIGHT,
    height: theme.DEFAULT_FIELD_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
  },
  filterPanel: { paddingVertical: 12, gap: theme.DEFAULT_FIELD_SPACING },
  filterTitle: {
    ...theme.FONT_SEMIBOLD,
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.FONT_ASPHALT,
    paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
    mobile: { paddingBottom: 8 },
  },
  applyButton: { marginTop: 8, marginHorizontal: theme.DEFAULT_FIELD_PADDING },
  narrowMap: { flexGrow: 0, height: Math.min(330, Math.round(theme.APP_HEIGHT * 0.3)) },
  filterRow: { flexDirection: 'row', alignItems: 'center', gap: 32, marginBottom: 16 },
  columns: { flexDirection: 'row', gap: 16 },
  leftColumn: { width: 420, maxWidth: '50%' },
  wideMap: { flexBasis: 0 },
  question: { alignSelf: 'stretch', gap: 8 },
  questionText: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.FONT_ASPHALT },
}));
