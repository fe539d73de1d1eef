import { writeOnce } from '@/api';
import { findVisit } from '@/app/visits';
import type { ComponentBase } from '@/framework';
import type { User, VisitType } from '@/store';

/** What a provider chooses for a visit that is made on the spot, without the patient's request. */
export interface QuickEntry {
  visitType: VisitType;
  provider: User;
  /** The code of a state. */
  patientLocation: string | null;
}

export type QuickEntryChoices = { [Name in keyof QuickEntry]: QuickEntry[Name] | null };

export const NOTHING_CHOSEN: QuickEntryChoices = { visitType: null, provider: null, patientLocation: null };

/** The providers depend on the visit type, and on the patient's state where that type asks for it. */
export const canChooseProvider = ({ visitType, patientLocation }: QuickEntryChoices) =>
  Boolean(visitType && (patientLocation || !visitType.allow_visit_patient_location_override));

export const isComplete = (choices: QuickEntryChoices): choices is QuickEntry =>
  canChooseProvider(choices) && choices.provider !== null;

/** Puts the patient into the waiting room, with the insurance that the vault has now. */
export async function createQuickEntryVisit(
  component: ComponentBase,
  patient: User,
  { visitType, provider, patientLocation }: QuickEntry,
): Promise<void> {
  const record = component.getStore(({ state, selectors }) => selectors.getUserHealthRecord(state, patient));
  const document = await component.getHealthDocument(record, { force: true });
  const made = await writeOnce(component.getStore(), {
    subject: `quick entry of ${patient.id}`,
    send: async () => {
      const answer = await component.rarezeAPI('createVisit', {
        kind: 'quick_entry',
        practiceID: visitType.practice_id ?? '',
        provider,
        prefersFirstAvailable: false,
        patient,
        attachments: [],
        visitTypeID: visitType.id,
        insurance: document?.insurance ?? undefined,
        aasmState: 'submitted',
        requestQuestions: { reason: { name: 'reason', response: 'Quick Entry Visit' } },
        patientLocation,
      });
      await component.getStore()?.multiDispatchUpdate({ data: answer?.data });
      return answer;
    },
    find: () =>
      findVisit(
        component,
        { patient_id: patient.id, status: 'waiting' },
        // The patient may also be waiting after a request of their own.
        ({ kind, visit_type_id, preferred_physician_id }) =>
          kind === 'quick_entry' && visit_type_id === visitType.id && preferred_physician_id === provider.id,
      ),
  });
  if (!made) return;
  component.showToastSuccess(component.sayWhose(component.langTerm('visit_successfully_created'), patient));
}
