import { rarezeStyleFactory } from '../../../framework';
import { confirmModalStyles } from '../confirm-modal/confirm-modal-styles';

export const autoLogoutModalStyles = rarezeStyleFactory(
  {},
  'app/modals/auto-logout-modal/auto-logout-modal-styles',
  ({ MAIN_COLOR }) => ({ highlightedText: { color: MAIN_COLOR } }),
  confirmModalStyles,
);
