/*
 * Holds one base look for the column's text, smaller on mobile, and small variants such as inTime
 * and overdue that change nothing but the colour. On desktop the date lines share a wrapping row.
 */
import { rarezeStyleFactory } from '@/framework';

export const visitDetailsColumnStyles = rarezeStyleFactory((theme) => ({
  container: { gap: 2 },
  text: {
    ...theme.FONT_REGULAR,
    flexShrink: 1,
    fontSize: theme.FONT_SIZE_SMALL,
    color: theme.FONT_MAKO,
    mobile: { fontSize: theme.FONT_SIZE_XSMALL },
  },
  visitType: { color: theme.FONT_ASPHALT },
  dates: { rowGap: 2, desktop: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 16 } },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6, maxWidth: '100%' },
  icon: { fontSize: theme.FONT_SIZE_XSMALL, color: theme.FONT_MAKO },
  inTime: { color: theme.SUCCESS_COLOR },
  overdue: { color: theme.ERROR_COLOR },
}));
