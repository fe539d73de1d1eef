/*
 * Styles one padded column of logo, picture, title and browser links, with larger type and picture
 * on desktop. Sizes of gaps derive from the default padding: 16 would give 8 between browsers and
 * 6.4 within a row.
 */
import { rarezeStyleFactory, type StyleSheet } from '@/framework';

export const platformNotSupportedPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    const padding = theme.DEFAULT_PADDING;
    const color = theme.textColor(theme.contrastColor(theme.MAIN_COLOR));
    // Shared by title and message. The title spreads it first and then sets its own fontSize,
    // which would be lost in the opposite order.
    const text = {
      ...theme.FONT_REGULAR,
      fontSize: theme.FONT_SIZE_SMALL,
      textAlign: 'center',
      color,
    } as const;
    // The column centres its children, so the logo needs its own alignSelf to span the full width.
    return {
      column: { alignItems: 'center', padding, gap: padding },
      logo: { alignSelf: 'stretch' },
      picture: { width: 110, height: 110, desktop: { width: 140, height: 140 } },
      title: { ...text, fontSize: theme.FONT_SIZE_HUGE, desktop: { fontSize: theme.FONT_SIZE_XHUGE } },
      message: text,
      browsers: { gap: padding * 0.5 },
      browserRow: { flexDirection: 'row', alignItems: 'baseline', gap: padding * 0.4 },
      browserName: {
        fontSize: theme.FONT_SIZE_SMALL,
        color: theme.MAIN_COLOR,
        textDecorationLine: 'underline',
      },
      downloadButton: { minWidth: 320 },
    };
  }, baseSheet);
