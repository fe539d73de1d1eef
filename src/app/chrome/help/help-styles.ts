import { genericModalStyles } from '@/app/kit';
import { rarezeStyleFactory, type Style } from '@/framework';

export const helpFragmentStyles = rarezeStyleFactory((theme) => ({
  container: {
    flexGrow: 1,
    flexShrink: 1,
    mobile: { width: theme.APP_WIDTH - 2 * theme.DEFAULT_PADDING },
    desktop: { alignSelf: 'center', width: theme.SCREEN_WIDTH * 0.3 },
  },
  /** The styles of the page in which the help text stands. */
  WEBVIEW_CSS: {
    '*': { textAlign: 'center', verticalAlign: 'middle' },
    '#content-root': { display: 'flex', flexDirection: 'column', justifyContent: 'center' },
    'div,form': { display: 'flex', flexDirection: 'column' },
  } as Record<string, Style>,
}));

export const helpModalStyles = rarezeStyleFactory(
  (theme) => ({
    container: { mobile: { maxWidth: theme.APP_WIDTH } },
    // Without a title the close button reaches into the text.
    titleBar: { zIndex: 1 },
  }),
  genericModalStyles,
);
