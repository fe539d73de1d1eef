/*
 * Derives the spinner's style sheet from the theme: two colours that contrast with the main one,
 * and styles for container, hiding and message.
 */
import { rarezeStyleFactory } from '@/framework';

export const loadingSpinnerStyles = rarezeStyleFactory((theme) => ({
  SPINNER_CONTRAST_COLOR: theme.contrastColor(theme.MAIN_COLOR),
  SPINNER_INVERSE_CONTRAST_COLOR: theme.inverseContrastColor(theme.MAIN_COLOR),
  containerStyle: { alignItems: 'center', justifyContent: 'center' },
  hiddenStyle: { opacity: 0 },
  spinnerMessageStyle: { color: theme.MAIN_COLOR, flex: 1, textAlign: 'center', paddingTop: 10 },
}));
