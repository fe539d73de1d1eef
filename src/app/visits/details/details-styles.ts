/*
 * Builds two style sheets from the theme for the panels that describe a visit. The second takes
 * the first as its base, so the details panel uses `block`, `heading` and `text` without declaring
 * them. Renaming one of these three therefore touches both panels.
 */
import { rarezeStyleFactory } from '@/framework';

export const visitAttendeesFragmentStyles = rarezeStyleFactory((theme) => ({
  block: { gap: 8 },
  // The title is then that of the panel around it.
  blockBelowTitle: { paddingTop: theme.DEFAULT_PADDING / 2 },
  heading: { ...theme.FONT_LIGHT, fontSize: theme.FONT_SIZE_MEDIUM, color: theme.FONT_ASPHALT },
  text: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_SMALL, color: theme.FONT_ASPHALT },
}));

/**
 * `label` and `worded` carry no font size of their own: they are laid over `text` from the base
 * sheet.
 */
export const visitInfoFragmentStyles = rarezeStyleFactory(
  (theme) => ({
    container: { alignSelf: 'stretch', gap: 24, paddingVertical: theme.DEFAULT_PADDING / 2 },
    loading: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: theme.DEFAULT_PADDING },
    detailRow: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
    // A long value wraps, and leaves the words of its label whole.
    detailLabel: { flexShrink: 0, maxWidth: '60%' },
    detailValue: { flexShrink: 1, textAlign: 'right' },
    questions: { gap: 16 },
    question: { gap: 2 },
    label: { color: theme.FONT_MAKO },
    worded: { fontStyle: 'italic' },
    rating: { alignSelf: 'flex-start', minHeight: 0, paddingHorizontal: 0 },
  }),
  [visitAttendeesFragmentStyles],
);
