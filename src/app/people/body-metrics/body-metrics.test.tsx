/*
 * Drives the body metrics form through its fields and checks three things: the texts shown, the
 * toasts, and the writes that reach a mocked updatePHIDocument. Most tests start with showMetrics,
 * which puts two patients with a visit each into the store, makes the first visit current, shows
 * the component and returns a function that lists the writes so far. The tests that delay or
 * refuse the reading of documents set up their own service instead. All of them leave their page
 * in the same variable, which is closed after each test.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { press, type } from '@/app/kit/for-tests';
import { runPendingUnloadTasks } from '@/platform';
import type { HealthDocument } from '@/store';
import { inputOf, showWithService, until } from '../for-tests';
import { BodyMetrics } from './body-metrics';

/**
 * Each test has to assign it, since afterEach closes it without a check.
 */
let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

/**
 * 20 kg is 44.09 lb, the text that the tests expect once pounds are chosen.
 */
const CHILD = { height: 110, heightUnit: 'cm', weight: 20, weightUnit: 'kg' } as const;
const entry = (id: string, document: HealthDocument) => ({ id, vaultID: 'vault', document });
const find = (testID: string) => document.querySelector(`[data-testid=${testID}]`)!;
/**
 * One number serves for both, because the visits are set up with the id of their patient.
 */
const select = (id: number) => shown.write({ session: { visit: { visitID: id, patientID: id } } });

/** Two visits of two patients; the first patient has these metrics from before. Answers what is written. */
async function showMetrics(phh = {}, firstFailure?: Error) {
  const updatePHIDocument = vi.fn(
    async (_reader: unknown, _record: { id: string }, changes: object) => changes,
  );
  // Only the first write fails. Later ones fall back to the implementation above and succeed.
  if (firstFailure) updatePHIDocument.mockRejectedValueOnce(firstFailure);
  shown = await showWithService({ vozezaAPI: { phiDocumentNeedsLoading: () => false, updatePHIDocument } });
  await shown.write({
    users: [1, 2].map((id) => ({ id, email: `${id}@x.test`, vault_health_doc_id: `patient${id}` })),
    visits: [1, 2].map((id) => ({ id, patient_id: id, health_doc_id: `visit${id}` })),
    phi: [entry('patient1', { phh }), entry('patient2', {}), entry('visit1', {}), entry('visit2', {})],
  });
  await select(1);
  await shown.show(<BodyMetrics />);
  // Changes may be an object or a function of the stored document. A function is run here on
  // inVault, so a test can ask what the same call would write over another document.
  return (inVault: HealthDocument = {}) =>
    updatePHIDocument.mock.calls.map(([, { id }, changes]) => [
      id,
      typeof changes === 'function' ? changes(inVault) : changes,
    ]);
}

it('fills a visit from the patient’s last metrics, in their own units and without a toast', async () => {
  const written = await showMetrics({ vitals: CHILD });
  // The patient's own record gets no write, as the metrics came from there.
  await until(() => expect(written()).toEqual([['visit1', { vitals: CHILD }]]));
  expect([inputOf('ePrescribeWeight').value, shown.toasts]).toEqual(['20', []]);
  // What a colleague has just entered is newer.
  const vitals = { ...CHILD, weight: 26 };
  // This evaluates the recorded call once more. Both measures are present in that document, so
  // nothing is filled in and 26 stays.
  expect(written({ vitals })).toEqual([['visit1', { vitals }]]);

  // In another unit they are as old as before: nothing is written, which would date them today.
  for (const testID of [
    'ePrescribeWeightUnits',
    'option-lb',
    'ePrescribeHeightUnits',
    'ePrescribeHeightUnitImperial',
  ])
    await press(find(testID));
  // Nothing was entered, only units were changed, so this must not add a write.
  await act(() => runPendingUnloadTasks());
  // Their own save comes back, or they have been read again: a number must not be typed under the former unit.
  await shown.write({ phi: [entry('visit1', { vitals: CHILD })] });
  // The stored 20 kg equals the 44.09 lb on display, so the fields stay as they are. The one write
  // is the filling at the start.
  expect([inputOf('ePrescribeWeight').value, written()]).toMatchObject(['44.09', { length: 1 }]);
});

it('shows the metrics that are at hand while they are read again, and when that fails', async () => {
  shown = await showWithService({
    vozezaAPI: {
      // Forces a reading, which then fails.
      phiDocumentNeedsLoading: () => true,
      getPHIDocument: () => Promise.reject(new Error('No vault')),
    },
  });
  await shown.write({
    users: [{ id: 1, vault_health_doc_id: 'patient1' }],
    visits: [{ id: 1, patient_id: 1, health_doc_id: 'visit1' }],
    phi: [entry('patient1', {}), entry('visit1', { vitals: CHILD })],
  });
  await select(1);
  await shown.show(<BodyMetrics />);
  await until(() => expect(shown.toasts).toMatchObject([{ type: 'error' }]));
  // The text comes from the document that was in the store when the component was created, so the
  // failed reading takes nothing away.
  expect(inputOf('ePrescribeWeight').value).toBe('20');
});

it.each([
  ['the visit’s', { visit1: { vitals: CHILD } }],
  ['the patient’s last', { patient1: { phh: { vitals: CHILD } } }],
])('the units that are chosen before %s metrics have come stay', async (_name, vault) => {
  const documents: Record<string, HealthDocument> = vault;
  let answer!: () => void;
  const reading = new Promise<void>((resolve) => {
    answer = resolve;
  });
  shown = await showWithService({
    vozezaAPI: {
      phiDocumentNeedsLoading: () => true,
      // Each reading waits for the same promise, so no document arrives before answer is called.
      // An id that the case doesn't list gives undefined.
      getPHIDocument: (_reader: unknown, { id }: { id: string }) => reading.then(() => documents[id]),
      updatePHIDocument: async () => undefined,
    },
  });
  await shown.write({
    users: [{ id: 1, vault_health_doc_id: 'patient1' }],
    visits: [{ id: 1, patient_id: 1, health_doc_id: 'visit1' }],
    phi: [entry('patient1', {}), entry('visit1', {})],
  });
  await select(1);
  await shown.show(<BodyMetrics />);
  // Back to the unit that stood there.
  for (const unit of ['kg', 'lb']) {
    await press(find('ePrescribeWeightUnits'));
    await press(find(`option-${unit}`));
  }
  // Only now do the documents arrive, after both choices of a unit.
  answer();
  // The metrics come as 20 kg but are shown in pounds. Choosing lb counts as a choice even though
  // an empty form starts with it.
  await until(() => expect(inputOf('ePrescribeWeight').value).toBe('44.09'));
});

it('writes nothing that is incomplete, to the patient either', async () => {
  const written = await showMetrics();
  await type(inputOf('ePrescribeWeight'), '44');
  await act(async () => inputOf('ePrescribeWeight').blur());
  await until(() => expect(shown.toasts).toMatchObject([{ type: 'error' }]));
  // A weight without a height is not complete, so neither record is written.
  expect(written()).toEqual([]);
});

it.each([
  ['are saved', '0', true],
  ['are told as lost when they are incomplete', '', false],
])('metrics that are being typed when the session ends %s', async (_name, inches, isSaved) => {
  const written = await showMetrics();
  await type(inputOf('ePrescribeWeight'), '44');
  await type(inputOf('ePrescribeHeightFt'), '4');
  // 4 ft with empty inches gives no height at all, while 4 ft 0 in gives 48 in.
  if (inches) await type(inputOf('ePrescribeHeightIN'), inches);
  // Saves through the registered unload task, without waiting for the autosave delay.
  const outcome = await act(() => runPendingUnloadTasks());
  expect([outcome, written().length > 0]).toEqual([isSaved, isSaved]);
});

it('metrics that could not be saved are written once a field is left again', async () => {
  // The first write is the one to the visit. When it fails, the patient's is not tried and the
  // entry stays unsaved.
  const written = await showMetrics({}, new Error('No vault'));
  await type(inputOf('ePrescribeHeightFt'), '4');
  await type(inputOf('ePrescribeHeightIN'), '0');
  await type(inputOf('ePrescribeWeight'), '44');
  const leaveField = () => act(async () => inputOf('ePrescribeWeight').blur());
  await leaveField();
  await until(() => expect(shown.toasts).toMatchObject([{ type: 'error', message: 'No vault' }]));
  // The field needs the focus again before it can be left a second time.
  await act(async () => inputOf('ePrescribeWeight').focus());
  await leaveField();
  // The failed attempt is in the list too, hence visit1 twice.
  await until(() => expect(written().map(([id]) => id)).toEqual(['visit1', 'visit1', 'patient1']));
});

it('keeps what is typed through a change of the store, and never gives it to the next patient', async () => {
  const written = await showMetrics();
  await type(inputOf('ePrescribeHeightFt'), '4');
  await type(inputOf('ePrescribeHeightIN'), '0');
  await type(inputOf('ePrescribeWeight'), '44');
  // A stored weight of 20 kg arrives while 44 is unsaved, and must not replace it.
  await shown.write({ phi: [entry('visit1', { vitals: CHILD })] });
  expect(inputOf('ePrescribeWeight').value).toBe('44');

  // The entry carries the records of its own visit, so it is written to the first patient although
  // the second is current by then.
  await select(2);
  const vitals = { height: 48, heightUnit: 'in', weight: 44, weightUnit: 'lb' };
  await until(() =>
    expect(written()).toEqual([
      ['visit1', { vitals }],
      ['patient1', { phh: { vitals } }],
    ]),
  );
  // Neither the second visit nor its patient has metrics, so the field must be empty.
  expect(inputOf('ePrescribeWeight').value).toBe('');
});
