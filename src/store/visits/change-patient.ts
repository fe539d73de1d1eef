import type { ComponentBase } from '@/framework';
import type { DataStore } from '../data-store';
import type { User } from '../records/users';
import type { Visit } from '../records/visits';

type Worker = Pick<ComponentBase, 'rarezeAPI' | 'getHealthDocument'> & { getStore(): DataStore | undefined };

/** Gives the session's visit to another patient, with that patient's own insurance. */
export async function updateVisitPatient(
  this: Worker,
  visit: Visit | undefined,
  patient: User,
): Promise<void> {
  const store = this.getStore();
  if (!store || !visit || visit.patient_id === patient.id) return;
  const record = store.selectors.getPHIDocument(store.getState(), patient.vault_health_doc_id);
  const document = await this.getHealthDocument(record, { awaitingState: false });
  const answer = await this.rarezeAPI('updateVisitPatient', {
    visitID: visit.id,
    patientID: patient.id,
    insurance: document?.insurance ?? {},
  });
  if (answer?.visit) Object.assign(answer.visit, { pricing: {} });
  store.dispatch(store.actions.updateSessionVisitPatientID(patient.id));
  await store.multiDispatchUpdate({ data: answer });
}
