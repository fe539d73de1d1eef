import { phiForUser } from '@/api';
import type { PHIRecord, Store, User } from '@/store';
import type { RequestWorker } from './create-visit';

/** The record of the patient's health document. One who has none gets it; nothing is answered when that fails. */
export async function ensureHealthRecord(
  worker: Pick<RequestWorker, 'rarezeAPI' | 'vozezaAPI'>,
  store: Store,
  patient: User,
): Promise<PHIRecord | undefined> {
  const { selectors, getState, multiDispatchUpdate } = store;
  if (patient.vault_health_doc_id) return selectors.getUserHealthRecord(getState(), patient);
  try {
    const made = await worker.vozezaAPI('addDocument', {
      vaultID: patient.vault_vault_id ?? '',
      // A dependant has no token: the guardian's opens their vault.
      vaultAccessToken: patient.vault_access_token ?? selectors.getMasterUser(getState())?.vault_access_token,
      document: {},
    });
    const vault_health_doc_id = made?.document_id;
    if (!vault_health_doc_id) return undefined;
    await worker.rarezeAPI('updateUser', { user: patient, userData: { vault_health_doc_id } });
    const phi = [phiForUser({ ...patient, vault_health_doc_id })];
    await multiDispatchUpdate({ data: { users: [{ id: patient.id, vault_health_doc_id }], phi } });
    return selectors.getUserHealthRecord(getState(), patient);
  } catch (error) {
    console.warn('A health document could not be made: ', error);
    return undefined;
  }
}
