import type { ComponentBase } from '@/framework';
import type { User } from '../records/users';
import type { Visit } from '../records/visits';
import type { Store } from '../screen-store';

type Worker = Pick<ComponentBase, 'rarezeAPI' | 'getHealthDocument' | 'enterSession'> & {
  getStore(): Store | undefined;
};

/**
 * Gives a visit to another patient, with that patient's own insurance. An account in whose name the patient was entered
 * has theirs as long as they have none.
 */
export async function updateVisitPatient(
  this: Worker,
  visit: Visit | undefined,
  patient: User,
  enteredAs?: User,
): Promise<void> {
  const store = this.getStore();
  if (!store || !visit || visit.patient_id === patient.id) return;
  const readInsurance = async ({ vault_health_doc_id }: User) => {
    const record = store.selectors.getPHIDocument(store.getState(), vault_health_doc_id);
    return (await this.getHealthDocument(record, { awaitingState: false, force: true }))?.insurance;
  };
  const answer = await this.rarezeAPI('updateVisitPatient', {
    visitID: visit.id,
    patientID: patient.id,
    insurance: (await readInsurance(patient)) ?? (enteredAs && (await readInsurance(enteredAs))) ?? {},
  });
  if (answer?.visit) Object.assign(answer.visit, { pricing: {} });
  // Another visit may have been opened meanwhile.
  if (store.selectors.getCurrentVisitID(store.getState()) === visit.id)
    void this.enterSession({ visit: { patientID: patient.id } });
  await store.multiDispatchUpdate({ data: answer });
}
