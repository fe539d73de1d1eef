import { asTrackableRecord } from '../helpers/trackable-records';
import type { User } from '../records/users';

/** A patient's health document as it is named before it is loaded, with the key of who reads it. */
export function generateHealthRecordFromUser(
  patient: User | null | undefined,
  viewer: User | null | undefined,
) {
  if (!patient || !viewer) return undefined;
  const record = {
    awaitingData: true,
    blob: false,
    vaultID: patient.vault_vault_id,
    id: patient.vault_health_doc_id,
    documentID: patient.vault_health_doc_id,
    vaultAccessToken: viewer.vault_access_token,
    ts: Date.now(),
  };
  return asTrackableRecord(record, 'user', patient.id);
}
