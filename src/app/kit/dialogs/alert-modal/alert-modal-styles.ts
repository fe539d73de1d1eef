/*
 * Adds a stacking order of 100 to the message modal's container.
 */
import { rarezeStyleFactory } from '@/framework';
import { messageModalStyles } from '../message-modal/message-modal-styles';

export const alertModalStyles = rarezeStyleFactory(
  () => ({ container: { zIndex: 100 } }),
  messageModalStyles,
);
