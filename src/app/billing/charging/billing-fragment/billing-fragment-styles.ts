/*
 * Derives the styles of the visit's charging form from the theme. The centred text is defined once
 * and spread into the variants that differ in size or colour, so a change to it reaches them all.
 */
import { rarezeStyleFactory } from '@/framework';

export const billingFragmentStyles = rarezeStyleFactory((theme) => {
  const padding = theme.DEFAULT_PADDING;
  const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR), 6);
  const centered = {
    ...theme.FONT_REGULAR,
    fontSize: theme.FONT_SIZE_SMALL,
    textAlign: 'center',
    color,
  } as const;
  // The fragment combines some of these: standalone goes with block for more vertical padding, and
  // heading adds only the font to text or charged.
  return {
    container: { alignSelf: 'stretch', desktop: { paddingTop: padding * 0.5 } },
    block: {
      alignItems: 'center',
      gap: padding * 0.25,
      paddingHorizontal: padding,
      paddingVertical: padding * 0.5,
    },
    standalone: { paddingVertical: padding * 1.5 },
    text: centered,
    heading: theme.FONT_SEMIBOLD,
    charged: { ...centered, fontSize: theme.FONT_SIZE_LARGE, color: theme.MAIN_COLOR },
    warningIcon: { fontSize: theme.ICON_SIZE_XMEDIUM, color: theme.ERROR_COLOR },
    band: { backgroundColor: theme.MAIN_COLOR, paddingTop: padding * 0.75 },
    bandText: { ...centered, color: theme.MAIN_CONTRAST_COLOR },
  };
});
