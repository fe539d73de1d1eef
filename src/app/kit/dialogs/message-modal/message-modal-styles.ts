import { rarezeStyleFactory } from '@/framework';
import { genericModalStyles } from '../generic-modal/generic-modal-styles';

export const messageModalStyles = rarezeStyleFactory(
  (theme) => ({
    container: { maxWidth: theme.SCREEN_WIDTH - 2 * theme.DEFAULT_PADDING },
    titleBarTitle: { desktop: { paddingTop: theme.DEFAULT_PADDING } },
    titleBarTitleText: { mobile_browser: { whiteSpace: 'pre-wrap' } },
    // A word that is longer than a line, such as an address, breaks and doesn't push the text out of the dialog.
    contentText: { maxWidth: '100%', textAlign: 'center', mobile_browser: { whiteSpace: 'pre-wrap' } },
  }),
  genericModalStyles,
);
