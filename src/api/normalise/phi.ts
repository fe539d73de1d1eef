import { type Attachment, asTrackableRecord, type PHIInput, type User, type Visit } from '@/store';
import { noe } from '@/utils';

/** Where a health document or file lives in the vault. */
export interface PHIReference extends PHIInput {
  vaultAccessToken?: string | null;
}

type VaultOwner = Visit & { vault_vault_id?: string | null; vault_health_doc_id?: string | null };

export const phiForUser = (user: User): PHIReference =>
  asTrackableRecord(
    { id: user.vault_health_doc_id, vaultID: user.vault_vault_id, vaultAccessToken: user.vault_access_token },
    'user',
    user.id,
  );

const phiForVisit = (visit: VaultOwner): PHIReference =>
  asTrackableRecord(
    {
      id: visit.vault_health_doc_id || visit.health_doc_id,
      vaultID: visit.vault_vault_id || visit.vault_id,
    },
    'visit',
    visit.id,
  );

const phiForAttachment = (visit: VaultOwner, attachment: Attachment): PHIReference =>
  asTrackableRecord(
    {
      id: attachment.blob_id,
      vaultID: visit.vault_vault_id || visit.vault_id,
      fileName: attachment.filename,
    },
    'attachment',
    attachment.id,
  );

/** A visit's attachments, then its health document. */
export const phiOfVisit = (visit: Visit): PHIReference[] => [
  ...(visit.attachments ?? []).filter(Boolean).map((attachment) => phiForAttachment(visit, attachment)),
  phiForVisit(visit),
];

/** Those that name a document: others would blank an entry that the store already has. */
export const inVault = (records: PHIReference[]) => records.filter(({ id, vaultID }) => !noe(id, vaultID));
