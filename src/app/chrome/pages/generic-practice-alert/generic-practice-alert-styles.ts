/*
 * Lays the alert out as a gradient behind a centred message, over whichever base sheet it is
 * given.
 */
import { FILL, rarezeStyleFactory, type StyleSheet } from '@/framework';

export const genericPracticeAlertPageStyles = (baseSheet: StyleSheet) =>
  rarezeStyleFactory((theme) => {
    const padding = theme.DEFAULT_PADDING;
    // The zero minHeight on content and text lets a long message shrink and scroll in its own box,
    // while poweredBy, with flexShrink 0, keeps its height.
    return {
      page: { ...FILL, overflow: 'hidden', backgroundColor: theme.MAIN_COLOR },
      pageStyle: { flexGrow: 1 },
      mainColumn: { desktop: { paddingTop: 0 } },
      gradient: { ...FILL, width: '100%', height: '100%' },
      content: {
        flexGrow: 1,
        flexShrink: 1,
        minHeight: 0,
        justifyContent: 'center',
        padding,
        desktop: { alignSelf: 'center', width: 600 },
      },
      text: { flexGrow: 0, flexShrink: 1, minHeight: 0 },
      poweredBy: { width: 75, height: 38.2, flexShrink: 0, alignSelf: 'center', marginBottom: padding },
    };
  }, baseSheet);
