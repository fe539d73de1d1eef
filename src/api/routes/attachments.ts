import { type APIRoute, type ID, mainRoute, path } from '../engines';
import { VaultEngine, vaultRoutes } from '../vault/vault-engine';
import { type PickedFile, toUploadFile } from './upload-file';
import { getVisit } from './visits';

interface AttachmentProps {
  /** Of the signed-in account. */
  vaultAccessToken: string;
  /** The visit's. */
  vaultID: ID;
  userID: ID;
  visitID: ID;
  attachment: PickedFile;
}

const describeFile = ({ props, request }: APIRoute<AttachmentProps>) => {
  const { blob_id, filename } = request.data as { blob_id: string; filename: string };
  return { blob_id, filename, vaultAccessToken: props.vaultAccessToken, vaultID: props.vaultID };
};

/** Puts a file into the vault and then adds it to the visit. Answers where it is kept. */
export const attachmentUpload = mainRoute({
  require: ['vaultAccessToken', 'vaultID', 'userID', 'visitID', 'attachment'],
  request: ({ visitID }: AttachmentProps) => ({
    method: 'POST',
    url: path`/visits/${visitID}/attachment_upload`,
    needsAuthorization: false,
  }),
  async before(route): Promise<undefined> {
    const { vaultAccessToken, vaultID, userID, visitID, attachment } = route.props;
    const file = toUploadFile(attachment);
    const stored = attachment.blob_id
      ? { blob_id: attachment.blob_id, blob_filename: file.name }
      : await new VaultEngine(route.engine.host).run(vaultRoutes.uploadBlob, {
          vaultAccessToken,
          vaultID,
          blob: file,
        });
    route.request.data = {
      uid: userID,
      id: visitID,
      result: 'success',
      blob_id: stored?.blob_id,
      filename: stored?.blob_filename,
    };
  },
  mayBeEmpty: true,
  mutator: (_body, route) => describeFile(route),
  /** After a lost answer the visit may have the file: a second upload would add it twice. */
  async beforeError(failure, route) {
    if (!route.request.data) throw failure;
    const file = describeFile(route);
    const answer = await route.call(getVisit, { visitID: route.props.visitID }).catch(() => undefined);
    if (!answer?.visit?.attachments?.some(({ blob_id }) => blob_id === file.blob_id)) throw failure;
    route.abort();
    return file;
  },
});

export const removeVisitAttachment = mainRoute({
  require: ['visitID', 'attachmentID'],
  /** `attachmentID` is the id of the file in the vault. */
  request: ({ visitID, attachmentID }: { visitID: ID; attachmentID: ID }) => ({
    method: 'POST',
    url: path`/visits/${visitID}/remove_attachment`,
    data: { attachment_blob_id: attachmentID },
  }),
});
