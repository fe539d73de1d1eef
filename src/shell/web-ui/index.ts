export { answerRequest } from './answer-request';
export { downloadAttachment, signOutByCookie } from './commands';
export { buildWebUIAddress, saveSession, type WebUIParameters } from './hand-over';
export { isGoLink, toServiceAddress, whereToOpen } from './navigation-rule';
