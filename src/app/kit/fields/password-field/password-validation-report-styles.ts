/*
 * Styles for the list of password rules: a title, a subtitle and one line per rule, with a bullet
 * that gives way to a check mark.
 */
import { rarezeStyleFactory } from '@/framework';
import { fieldStyles } from '../field/field-styles';

export const passwordValidationReportStyles = rarezeStyleFactory(
  (theme) => {
    const contrast = theme.contrastColor(theme.MAIN_COLOR);
    // Shared by title, subtitle and lines, and its colour by the bullet. The title spreads it
    // first, so that its own font and colour win.
    const text = {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_XSMALL,
      color: theme.textColor(contrast, 5),
    };
    // Row heights follow the font: a size of 12 would give rows at least 21 high.
    return {
      SUCCESS_COLOR: theme.SUCCESS_COLOR,
      report: {
        paddingHorizontal: theme.DEFAULT_FIELD_PADDING,
        paddingBottom: theme.DEFAULT_PADDING * 0.5,
        desktop: { paddingTop: theme.DEFAULT_PADDING * 0.25 },
      },
      topLine: {
        height: 2,
        marginBottom: theme.DEFAULT_PADDING * 0.5,
        backgroundColor: theme.fadedColor(theme.MAIN_COLOR, 0.15),
      },
      title: { ...text, ...theme.FONT_SEMIBOLD, color: theme.textColor(contrast, 6) },
      subtitle: { ...text, paddingBottom: theme.DEFAULT_UNIT_SIZE },
      line: { flexDirection: 'row', alignItems: 'center', minHeight: theme.FONT_SIZE_XSMALL * 1.75 },
      iconContainer: { width: theme.DEFAULT_PADDING, alignItems: 'flex-start' },
      bulletIcon: { fontSize: 5, color: text.color },
      checkIcon: { fontSize: theme.FONT_SIZE_TINY, color: theme.SUCCESS_COLOR },
      lineText: text,
      lineTextValid: { color: theme.SUCCESS_COLOR },
    };
  },
  [fieldStyles],
);
