/*
 * Runs the chart against a store and service set up anew by each test, and checks what reaches the
 * page or the document. Most tests write records into the store, show the chart and then poll
 * until the expected text is there. The first one calls the component's method directly through a
 * ref instead. What showWithService returns is shared through one variable, so that the cleanup
 * can reach it.
 */
import { act, createRef } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { findByText, type } from '@/app/kit/for-tests';
import { showWithService, until } from '@/app/people/for-tests';
import type { HealthDocument } from '@/store';
import { ChartFragment } from './chart-fragment';

/**
 * Each test assigns this first. It stands outside the tests so that afterEach can close the page
 * even when an expectation has thrown.
 */
let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => {
  vi.useRealTimers();
  return shown.close();
});

// The same words are posted twice under different times, as happens when a first attempt was
// stored although it seemed to fail. Three posts must leave two notes: the repeated text once, and
// the corrected dose as well.
it('an addendum that seemed to fail is there once, and what was corrected in it since is not lost', async () => {
  shown = await showWithService({});
  const chart = createRef<InstanceType<typeof ChartFragment>>();
  await shown.show(<ChartFragment ref={chart} viewOnly />);
  // Hides the page's own document within this test, and plays the part of the stored one.
  let document: HealthDocument = {};
  // Merges what the change returns into the current object, so that each post finds the notes that
  // earlier posts left.
  const updateHealthDocument = async (
    _record: unknown,
    change: (found: HealthDocument) => HealthDocument,
  ) => {
    document = { ...document, ...change(document) };
  };
  // Set on the instance, so that posting goes to the replacement above.
  Object.assign(chart.current!, { updateHealthDocument });
  const attempts: string[] = [];
  for (const text of ['Take 5 mg.', 'Take 5 mg.', 'Take 50 mg.']) {
    // The length is read before the push, so the seconds run 00, 01, 02. The push comes before the
    // post, so the list handed over includes the current attempt.
    const posted_at = `2026-05-06T10:00:0${attempts.length}Z`;
    attempts.push(posted_at);
    await chart.current!.postAddendumAction(undefined, { user_id: 1, posted_at, text }, attempts);
  }
  expect(document.notes?.map(({ text }) => text)).toEqual(['Take 5 mg.', 'Take 50 mg.']);
});

// The whole text content is compared, so a date made up for the undated note would show as extra
// characters.
it('an addendum without a date does not pass for one of today', async () => {
  shown = await showWithService({ vozezaAPI: { phiDocumentNeedsLoading: () => false } }, 'desktop');
  const notes = [{ text: 'Take 5 mg.' }];
  await shown.write({
    phi: [{ id: 'document', vaultID: 'vault', document: { notes } }],
    visits: [{ id: 10, state: 'completed', vault_id: 'vault', health_doc_id: 'document' }],
    session: { visit: { visitID: 10 } },
  });
  await shown.show(<ChartFragment viewOnly />);
  await until(() => findByText('Take 5 mg.'));
  expect(document.querySelector('[data-testid="chartAddenda"]')?.textContent).toBe('AddendumTake 5 mg.');
});

// The anchored pattern also proves that 'Exam', which has no answer, is left out along with its
// label. The visit has no signed_at, which makes this the unsigned case.
it('a patient reads what was answered in the chart of a past visit, also before it is signed', async () => {
  shown = await showWithService({ vozezaAPI: { phiDocumentNeedsLoading: () => false } }, 'desktop');
  const chart = [{ label: 'Plan', value: 'Rest' }, { label: 'Exam' }];
  await shown.write({
    users: [{ id: 1, email: 'a@x.test', role: 'patient' }],
    phi: [{ id: 'document', vaultID: 'vault', document: { chart } }],
    visits: [{ id: 10, state: 'completed', vault_id: 'vault', health_doc_id: 'document' }],
    session: { currentUserID: 1, visit: { visitID: 10 } },
  });
  await shown.show(<ChartFragment viewOnly showChiefComplaint={false} />);
  await until(() => expect(shown.page.textContent).toMatch(/^ChartPlan\s*Rest$/));
});

// The response holds the position in the options, counted from 0: '1' must read as 'Sore throat',
// not 'Cough'.
it('a chief complaint that the patient chose from a list reads as it did there', async () => {
  shown = await showWithService({ vozezaAPI: { phiDocumentNeedsLoading: () => false } }, 'desktop');
  const reason = { name: 'reason', kind: 'options', options: [{ label: 'Cough' }, { label: 'Sore throat' }] };
  await shown.write({
    phi: [{ id: 'document', vaultID: 'vault', document: { reason: { name: 'reason', response: '1' } } }],
    visit_types: [{ id: 4, active_intake_form: { reasons: [reason] } }],
    visits: [{ id: 10, visit_type_id: 4, state: 'active', vault_id: 'vault', health_doc_id: 'document' }],
    session: { visit: { visitID: 10 } },
  });
  await shown.show(<ChartFragment />);
  // A function, since the field is not on the page until the chart is drawn, and each poll has to
  // look again.
  const field = () => document.querySelector<HTMLTextAreaElement>('textarea[data-testid=chiefComplaint]');
  await until(() => expect(field()?.value).toBe('Sore throat'));
});

// Both answers are typed before either is checked, so an answer stored under the wrong question
// would show up in the other field. Calling showDraft copies the draft into the state once more,
// and the typed words must survive that.
it('each attestation that a practice asks for has an answer of its own, and all stand under the signature', async () => {
  const vozezaAPI = { phiDocumentNeedsLoading: () => false, getPHIDocument: async () => ({}) };
  shown = await showWithService({ vozezaAPI }, 'desktop');
  const ask = (label: string) => ({ label, attestation_type: 'signature' as const });
  const visit = { id: 10, state: 'active', vault_id: 'vault', health_doc_id: 'document' };
  await shown.write({
    practices: [{ id: 3, attestation_questions: [ask('Presence'), ask('Time spent')] }],
    phi: [{ id: 'document', vaultID: 'vault', document: {} }],
    visits: [visit],
    session: { currentPracticeID: 3, visit: { visitID: 10 } },
  });
  const chart = createRef<InstanceType<typeof ChartFragment>>();
  await shown.show(<ChartFragment ref={chart} />);
  const fields = () => [...document.querySelectorAll<HTMLInputElement>('textarea[data-testid^=signature-]')];
  await until(() => expect(fields()).toHaveLength(2));
  await type(fields()[0]!, 'Seen by video.');
  await type(fields()[1]!, '25 minutes.');
  await act(() => chart.current!.showDraft());
  expect(fields().map(({ value }) => value)).toEqual(['Seen by video.', '25 minutes.']);

  // What was typed is taken from the draft and written to the store as a signed chart, so the
  // second half checks the very entries that the fields produced.
  const { attestations } = chart.current!.state.draft!.document!;
  const chartSigner = { full_name_with_prefix: 'Dr. Osei' };
  await shown.write({
    phi: [{ id: 'document', vaultID: 'vault', document: { attestations, chartSigner } }],
    visits: [{ ...visit, signed_at: '2026-05-06T10:00:00Z' }],
  });
  // Shown again for reading: the pattern expects the signer's name, then the two answers on lines
  // of their own, in the order in which the practice asks.
  await shown.show(<ChartFragment viewOnly />);
  const signature = () => document.querySelector('[data-testid=chartSignature]')?.textContent;
  await until(() => expect(signature()).toMatch(/Dr. OseiSeen by video.\n25 minutes.$/));
});
