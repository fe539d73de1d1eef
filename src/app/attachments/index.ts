// A visit's files.

export { ATTACHMENT_LIMIT_MB, AttachmentsFragment } from './attachments-fragment/attachments-fragment';
export { AttachmentsPanel } from './attachments-panel/attachments-panel';
