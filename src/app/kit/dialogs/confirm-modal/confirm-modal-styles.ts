/*
 * Takes over the message modal's styles without adding any.
 */
import { rarezeStyleFactory } from '@/framework';
import { messageModalStyles } from '../message-modal/message-modal-styles';

export const confirmModalStyles = rarezeStyleFactory(() => ({}), messageModalStyles);
