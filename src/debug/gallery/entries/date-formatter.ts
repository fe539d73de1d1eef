/*
 * Builds the formatter that shapes typed digits as month, day and year.
 */
import { generateFormatter } from './generate-formatter';

const TWO_DIGITS = {
  validator: /^\d{2}$/,
  autoNext: true,
  // Pads `1` to `01`; blank text answers false, so the typed separator is dropped.
  onNext: (text: string) => text.trim() !== '' && text.padStart(2, '0'),
};

export const dateFormatter = generateFormatter('{month}/{day}/{year}', {
  month: TWO_DIGITS,
  day: TWO_DIGITS,
  year: { validator: /^\d{4}$/, autoNext: true },
});
