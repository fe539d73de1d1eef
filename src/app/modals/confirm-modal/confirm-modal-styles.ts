import { rarezeStyleFactory } from '../../../framework';
import { messageModalStyles } from '../message-modal/message-modal-styles';

export const confirmModalStyles = rarezeStyleFactory(
  {},
  'app/modals/confirm-modal/confirm-modal-styles',
  () => ({}),
  messageModalStyles,
);
