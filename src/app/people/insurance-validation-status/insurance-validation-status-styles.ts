/*
 * Styles a row of a small icon and tiny text, where `valid` and `notVerified` add only the colour,
 * to both alike.
 */
import { rarezeStyleFactory } from '@/framework';

export const insuranceValidationStatusStyles = rarezeStyleFactory((theme) => ({
  container: { flexDirection: 'row', alignItems: 'center', gap: theme.DEFAULT_UNIT_SIZE },
  text: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_TINY },
  icon: { fontSize: theme.FONT_SIZE_XSMALL },
  valid: { color: theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 5) },
  notVerified: { color: theme.ERROR_COLOR },
}));
