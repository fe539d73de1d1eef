/*
 * These tests check how the questionnaire form turns stored questions into text for reading. They
 * cover the kinds of answers, the difference between patient and provider, and the line between a
 * real answer and a value preset by the practice's form. Each test sets up its own service and
 * store and closes them at the end.
 */
import { act, createRef } from 'react';
import { expect, it } from 'vitest';
import { showWithService, until } from '@/app/people/for-tests';
import { MiscQuestionsForm } from './misc-questions-form';

it('answers read as they were given, also right after they were saved', async () => {
  // Each kind stores its value in its own way. The radio value is a position counted from zero, as
  // text, so "1" picks "Daily". The last question has no value at all.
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
  // Labels and answers run together because textContent puts nothing between elements.
  const answers = 'SmokingDailySince03/09/2025AgreedYesInjuryNo response given.';
  await show(<MiscQuestionsForm ref={form} />);
  await until(() => expect(document.body.textContent).toContain(answers));
  await show(<MiscQuestionsForm ref={form} editMode />);
  // Replaces the writing step, as this service offers no way to update. saveQuestions itself still
  // runs.
  Object.assign(form.current!, { updateHealthDocument: async () => undefined });
  await act(() => form.current!.saveQuestions());
  await show(<MiscQuestionsForm ref={form} />);
  // Checked without waiting, so the answers have to be right in the first rendering after the
  // save.
  expect(document.body.textContent).toContain(answers);
  await close();
});

it.each([
  ['the patient', 1, /^PregnantNoEditLast updated - 03\/04\/2025/],
  ['a provider', 2, /^PregnantNo$/],
])('%s reads the answers that were given, whatever this practice asks', async (_name, userID, text) => {
  // Months count from zero here, so this is March 4, the 03/04/2025 expected for the patient. It
  // is noon in local time.
  const meta = { phh: { questions: { updated_at: new Date(2025, 2, 4, 12).getTime() } } };
  // The stored question differs from the one the practice asks, so finding "Pregnant" and not
  // "Diabetes" shows that the stored answers are used.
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
    practices: [{ id: 3, misc_questions: { questions: [{ label: 'Diabetes' }] } }],
    session: { currentPracticeID: 3, currentUserID: userID, masterUserID: userID, visit: { patientID: 1 } },
  });
  await show(<MiscQuestionsForm />);
  // Both patterns are anchored at the start, and the provider's at the end too, so an edit button
  // or a date would fail that case.
  await until(() => expect(page.textContent).toMatch(text));
  await close();
});

it('what the practice’s form begins with is not read as an answer', async () => {
  const { close, page, show, write } = await showWithService({
    vozezaAPI: { phiDocumentNeedsLoading: () => true, getPHIDocument: async () => ({}) },
  });
  await write({
    users: [{ id: 1, email: '1@x.test', vault_health_doc_id: 'patient' }],
    phi: [{ id: 'patient', vaultID: 'vault' }],
    practices: [{ id: 3, misc_questions: { questions: [{ label: 'Diabetes', value: 'No' }] } }],
    session: { currentPracticeID: 3, visit: { patientID: 1 } },
  });
  await show(<MiscQuestionsForm />);
  // The service returns an empty document, so the "No" preset in the practice's form must not
  // appear as something the patient said.
  await until(() => expect(page.textContent).toContain('DiabetesNo response given.'));
  await close();
});
