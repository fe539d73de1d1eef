/*
 * Lays out a row of large option buttons on top of the generic dialog's styles. On mobile the
 * container loses its rounded corners and side padding.
 */
import { rarezeStyleFactory } from '@/framework';
import { genericModalStyles } from '../generic-modal/generic-modal-styles';

export const optionsModalStyles = rarezeStyleFactory((theme) => {
  // Also returned as a value of its own; a default padding of 15 gives about 10.
  const MODAL_BUTTONS_MARGIN = theme.DEFAULT_PADDING * 0.6666;
  return {
    MODAL_BUTTONS_MARGIN,
    container: { mobile: { borderRadius: 0, maxWidth: theme.SCREEN_WIDTH } },
    contentContainer: { mobile: { paddingHorizontal: 0, paddingBottom: 0 } },
    contentScrollContainer: {
      flexDirection: 'row',
      alignItems: 'stretch',
      justifyContent: 'space-around',
    },
    modalOptionButton: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      padding: MODAL_BUTTONS_MARGIN,
      desktop: { minHeight: theme.DEFAULT_BUTTON_HEIGHT },
      mobile: { minHeight: theme.APP_WIDTH * 0.3333 },
      tablet: { minHeight: theme.DEFAULT_BUTTON_HEIGHT },
    },
  };
}, genericModalStyles);
