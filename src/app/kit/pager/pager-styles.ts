/*
 * Styles a pager that fills its space: a column for tabs north or south, a row for east or west.
 */
import { rarezeStyleFactory } from '@/framework';

export const pagerStyles = rarezeStyleFactory(() => ({
  container: { flex: 1, overflow: 'hidden' },
  northContainer: { flexDirection: 'column' },
  southContainer: { flexDirection: 'column' },
  eastContainer: { flexDirection: 'row' },
  westContainer: { flexDirection: 'row' },
  pageContainer: { flex: 1, overflow: 'hidden' },
  pageHeader: { flexGrow: 0 },
}));
