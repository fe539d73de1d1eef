import { rarezeStyleFactory } from '../../../framework';
import { messageModalStyles } from '../message-modal/message-modal-styles';

export const alertModalStyles = rarezeStyleFactory(
  {},
  'app/modals/alert-modal/alert-modal-styles',
  () => ({ container: { zIndex: 100 } }),
  messageModalStyles,
);
