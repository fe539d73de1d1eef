/*
 * Styles for the exclamation and the count bubble, built from one shared box and one shared text
 * style. The count bubble adds a rule named after its maxDigits; for values other than 1 and 2
 * there is none, and the padded container stays as it is.
 */
import { rarezeStyleFactory } from '@/framework';

export const badgesStyles = rarezeStyleFactory((theme) => {
  const container = {
    flex: 0,
    minWidth: 20,
    height: 20,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
  } as const;
  const text = { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_TINY, lineHeight: 16 };
  return {
    exclamation: { ...container, width: 20, backgroundColor: theme.ISSUE_COLOR },
    exclamationText: { ...text, color: theme.ISSUE_TEXT_COLOR },
    // Longer counts stretch it to a pill.
    container: { ...container, paddingHorizontal: 6, backgroundColor: theme.MAIN_COLOR },
    size1: { width: 20, paddingHorizontal: 0 },
    size2: { width: 26, height: 26, paddingHorizontal: 0 },
    text: { ...text, color: theme.textColor(theme.MAIN_COLOR) },
    textInSize2: { fontSize: theme.FONT_SIZE_XTINY * 1.1 },
  };
});
