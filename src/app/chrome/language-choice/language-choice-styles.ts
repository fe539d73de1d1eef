/*
 * Styles for the language field and for the modal around it; the modal's sheet builds on
 * confirmModalStyles and derives the button's text colour from its background, keeping the two
 * matched.
 */
import { confirmModalStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

export const languageSelectStyles = rarezeStyleFactory((theme) => ({
  languages: { paddingTop: theme.DEFAULT_PADDING * 0.5 },
}));

export const selectLanguageModalStyles = rarezeStyleFactory(
  (theme) => ({
    confirmButton: { flex: 1 },
    confirmButtonContainer: {
      backgroundColor: theme.MAIN_COLOR,
      minHeight: theme.DEFAULT_BUTTON_HEIGHT,
    },
    confirmButtonCaption: { color: theme.textColor(theme.MAIN_COLOR) },
  }),
  confirmModalStyles,
);
