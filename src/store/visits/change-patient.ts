import type { ComponentBase } from '@/framework';
import type { User } from '../records/users';
import type { Visit } from '../records/visits';
import type { Store } from '../screen-store';

type Worker = Pick<ComponentBase, 'rarezeAPI' | 'getHealthDocument' | 'enterSession'> & {
  getStore(): Store | undefined;
};

/** Gives the session's visit to another patient, with that patient's own insurance. */
export async function updateVisitPatient(
  this: Worker,
  visit: Visit | undefined,
  patient: User,
): Promise<void> {
  const store = this.getStore();
  if (!store || !visit || visit.patient_id === patient.id) return;
  const record = store.selectors.getPHIDocument(store.getState(), patient.vault_health_doc_id);
  const document = await this.getHealthDocument(record, { awaitingState: false, force: true });
  const answer = await this.rarezeAPI('updateVisitPatient', {
    visitID: visit.id,
    patientID: patient.id,
    insurance: document?.insurance ?? {},
  });
  if (answer?.visit) Object.assign(answer.visit, { pricing: {} });
  // Another visit may be worked with by now.
  if (store.selectors.getCurrentVisitID(store.getState()) === visit.id)
    void this.enterSession({ visit: { patientID: patient.id } });
  await store.multiDispatchUpdate({ data: answer });
}
