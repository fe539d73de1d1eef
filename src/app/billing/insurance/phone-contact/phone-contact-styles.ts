/*
 * Centres a name above a row of icon and number, all in the main colour; the spacing follows the
 * theme's padding, while the row's minimum height is fixed.
 */
import { rarezeStyleFactory } from '@/framework';

export const phoneContactStyles = rarezeStyleFactory((theme) => ({
  container: { alignItems: 'center', paddingTop: theme.DEFAULT_PADDING * 0.75 },
  name: {
    ...theme.FONT_SEMIBOLD,
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.MAIN_COLOR,
    textAlign: 'center',
  },
  phone: { flexDirection: 'row', alignItems: 'center', gap: theme.DEFAULT_PADDING * 0.25, minHeight: 44 },
  icon: { fontSize: theme.ICON_SIZE_SMALL, color: theme.MAIN_COLOR },
  number: { fontSize: theme.FONT_SIZE_SMALL, color: theme.MAIN_COLOR },
}));
