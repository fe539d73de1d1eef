/*
 * Registers files of a visit that already lie in its vault, and takes them off the visit's list
 * again. Both handlers change `visit.attachments` first and then announce the change to the visit.
 * Adding is open to callers without a session, so it rests on knowing the file's id; removing goes
 * through `reachVisit`.
 */
import { type Call, OK, type OpenCall, open, type Routes } from '../core/calls';
import { number, required } from '../core/input';
import { missing, Refusal } from '../core/refusals';
import { tellVisit } from '../realtime/announce';
import { reachVisit } from '../rights';

/** Registers a file that is in the visit's vault already. Invited people do it too, some without a session. */
function addAttachment({ world, params, data, user }: OpenCall) {
  const visit = world.visits.get(params['id']);
  if (!visit) throw missing('This visit', 'visit-not-found');
  const { blob_id, filename } = required(data, 'blob_id', 'filename');
  // Only who uploaded to the vault can know the file's id.
  if (!world.vault.file(visit.vault_id, blob_id)) throw missing('This file', 'attachment-not-found');
  // A file that is listed already gets a plain OK, with no second entry and no second
  // announcement, so a repeated request does no harm.
  if (!visit.attachments.some((one) => one.blob_id === blob_id)) {
    const attachment = world.own('attachments').add({
      blob_id,
      filename,
      user_id: user?.id ?? number(data['uid']),
      created_at: new Date().toISOString(),
    });
    visit.attachments.push(attachment as (typeof visit.attachments)[number]);
    tellVisit(world, visit, 'visitAttachmentAdded', { attachment });
  }
  return OK;
}

function removeAttachment({ world, user, params, data }: Call) {
  const visit = reachVisit(world, user, params['id'], 'call');
  const { attachment_blob_id } = required(data, 'attachment_blob_id');
  const attachment = visit.attachments.find(({ blob_id }) => blob_id === attachment_blob_id);
  if (!attachment) throw new Refusal(404, 'This file was not found.', 'attachment-not-found');
  // Only the visit's list changes: the file in the vault and the row in the attachments table are
  // not touched here.
  visit.attachments = visit.attachments.filter((one) => one !== attachment);
  tellVisit(world, visit, 'visitAttachmentRemoved', { attachment });
  return OK;
}

export const attachmentRoutes: Routes = {
  'POST v2 /visits/:id/attachment_upload': open(addAttachment),
  'POST v2 /visits/:id/remove_attachment': removeAttachment,
};
