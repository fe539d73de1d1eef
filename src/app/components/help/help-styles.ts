/*
 * Sizes the help text for mobile and desktop, and adapts the generic modal's styles to hold it.
 */
import { rarezeStyleFactory, type Style } from '../../../framework';
import { genericModalStyles } from '../../modals/generic-modal/generic-modal-styles';

/**
 * On mobile one padding is left free at each side: an APP_WIDTH of 400 and a padding of 20 give
 * 360. On desktop the text takes 30 percent of the screen's width.
 */
export const helpFragmentStyles = rarezeStyleFactory({}, 'app/components/help/help-styles', (theme) => ({
  container: {
    flexGrow: 1,
    flexShrink: 1,
    mobile: { width: theme.APP_WIDTH - 2 * theme.DEFAULT_PADDING },
    desktop: { alignSelf: 'center', width: theme.SCREEN_WIDTH * 0.3 },
  },
  /** Of the text's own page. */
  WEBVIEW_CSS: {
    '*': { textAlign: 'center', verticalAlign: 'middle' },
    '#content-root': { display: 'flex', flexDirection: 'column', justifyContent: 'center' },
    'div,form': { display: 'flex', flexDirection: 'column' },
  } as Record<string, Style>,
}));

export const helpModalStyles = rarezeStyleFactory(
  {},
  'app/components/help/help-styles',
  (theme) => ({
    container: { mobile: { maxWidth: theme.APP_WIDTH } },
    // Without a title the close button reaches into the text.
    titleBar: { zIndex: 1 },
  }),
  genericModalStyles,
);
