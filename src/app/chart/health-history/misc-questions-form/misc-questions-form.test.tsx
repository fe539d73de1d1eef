import { act, createRef } from 'react';
import { expect, it } from 'vitest';
import { showWithService, until } from '@/app/people/for-tests';
import type { HealthDocument } from '@/store';
import { MiscQuestionsForm } from './misc-questions-form';

it('answers read as they were given, also right after they were saved', async () => {
  const questions = [
    {
      label: 'Smoking',
      kind: 'radio-options',
      options: [{ label: 'Never' }, { label: 'Daily' }],
      value: '1',
    },
    { label: 'Since', kind: 'date', value: '03/09/2025' },
    { label: 'Agreed', kind: 'checkbox', value: true },
    { label: 'Injury', kind: 'string', required: false },
  ];
  const vault = {
    phiDocumentNeedsLoading: () => true,
    getPHIDocument: async () => ({ phh: { questions } }),
  };
  const { close, show, write } = await showWithService({ vozezaAPI: vault });
  await write({
    users: [{ id: 1, email: '1@x.test', vault_health_doc_id: 'patient' }],
    phi: [{ id: 'patient', vaultID: 'vault' }],
    session: { visit: { patientID: 1 } },
  });
  const form = createRef<InstanceType<typeof MiscQuestionsForm>>();
  const answers = 'SmokingDailySince03/09/2025AgreedYesInjuryNo response given.';
  await show(<MiscQuestionsForm ref={form} />);
  await until(() => expect(document.body.textContent).toContain(answers));
  await show(<MiscQuestionsForm ref={form} editMode />);
  Object.assign(form.current!, { updateHealthDocument: async () => undefined });
  await act(() => form.current!.saveQuestions());
  await show(<MiscQuestionsForm ref={form} />);
  expect(document.body.textContent).toContain(answers);
  await close();
});

it('tells everybody who reads the answers how old they are', async () => {
  const meta = { phh: { questions: { updated_at: new Date(2025, 2, 4, 12).getTime() } } };
  const document = { phh: { questions: [{ label: 'Pregnant', value: 'No' }] }, meta };
  const { close, page, show, write } = await showWithService({
    vozezaAPI: { phiDocumentNeedsLoading: () => false },
  });
  await write({
    users: [
      { id: 1, email: '1@x.test', vault_health_doc_id: 'patient' },
      { id: 2, email: '2@x.test', role: 'physician' },
    ],
    phi: [{ id: 'patient', vaultID: 'vault', document }],
    session: { currentUserID: 2, masterUserID: 2, visit: { patientID: 1 } },
  });
  await show(<MiscQuestionsForm />);
  await until(() => expect(page.textContent).toContain('PregnantNoLast updated - 03/04/2025'));
  await close();
});

it('what only this practice asks is not read as answered, and follows what another practice has asked', async () => {
  const smoking = { id: 1, name: 'question-1', label: 'Smoking', value: 'Never' };
  const diabetes = { id: 7, name: 'question-1', label: 'Diabetes', value: 'No' };
  let stored: HealthDocument = {};
  const vault = {
    phiDocumentNeedsLoading: () => true,
    getPHIDocument: async () => stored,
    updatePHIDocument: async (
      _reader: unknown,
      _record: unknown,
      change: (document: HealthDocument) => HealthDocument,
    ) => {
      stored = change(stored);
    },
  };
  const { close, page, show, write } = await showWithService({ vozezaAPI: vault });
  await write({
    users: [1, 2].map((id) => ({ id, email: `${id}@x.test`, vault_health_doc_id: `patient${id}` })),
    phi: [1, 2].map((id) => ({ id: `patient${id}`, vaultID: 'vault' })),
    practices: [{ id: 3, misc_questions: { questions: [diabetes] } }],
    session: { currentPracticeID: 3, visit: { patientID: 1 } },
  });
  const form = createRef<InstanceType<typeof MiscQuestionsForm>>();
  await show(<MiscQuestionsForm ref={form} />);
  await until(() => expect(page.textContent).toBe('DiabetesNo response given.'));
  stored = { phh: { questions: [smoking] } };
  await write({ session: { visit: { patientID: 2 } } });
  await until(() => expect(page.textContent).toBe('SmokingNeverDiabetesNo response given.'));
  await show(<MiscQuestionsForm ref={form} editMode />);
  // Another practice asks as well, on another device.
  const asthma = { label: 'Asthma', value: 'Yes' };
  stored = { phh: { questions: [smoking, asthma] } };
  await act(() => form.current!.saveQuestions());
  expect(stored).toEqual({ phh: { questions: [smoking, diabetes, asthma] } });
  await close();
});
