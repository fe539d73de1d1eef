/*
 * Builds the styles of a person's row on top of `genericRowStyles`; `patientRowBaseStyles` extends
 * them in turn.
 */
import { genericRowStyles } from '@/app/kit';
import { rarezeStyleFactory } from '@/framework';

/** What the rows of patients and of providers share. */
export const personRowStyles = rarezeStyleFactory((theme) => {
  // The colours of name, detail and icon all derive from this background, with 6, 5 and 4 as their
  // steps.
  const background = theme.contrastColor(theme.MAIN_COLOR);
  const padding = theme.DEFAULT_PADDING;
  // With a padding of 16, the row has 16 at its sides, or 8 on desktop, and its container 4 above
  // and below, or 8 on mobile. `minWidth: 0` lets long texts shrink instead of pushing the
  // controls out.
  return {
    rowContainer: { paddingVertical: padding * 0.25, mobile: { paddingVertical: padding * 0.5 } },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: padding * 0.5,
      paddingHorizontal: padding,
      desktop: { paddingHorizontal: padding * 0.5 },
    },
    avatar: { flexShrink: 0 },
    texts: { flex: 1, minWidth: 0, justifyContent: 'center', gap: 2 },
    name: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_XXMEDIUM,
      color: theme.textColor(background, 6),
    },
    detail: {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_XSMALL,
      color: theme.textColor(background, 5),
    },
    rightIcon: { fontSize: theme.ICON_SIZE_SMALL, color: theme.textColor(background, 4) },
  };
}, genericRowStyles);
