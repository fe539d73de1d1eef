// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type API, VozezaAPIEngine } from '@/api';
import { clearPendingUnloadTasks } from '@/platform';
import { type ChartQuestion, DataStore, type HealthDocument } from '@/store';
import { sleep } from '@/utils';
import { standIn } from '@/utils/for-tests';
import { answerEdit, findAnswer, removalEdit } from './chart-document';
import { ChartDraft, type DraftHost } from './chart-draft';

const PLAN = { label: 'Plan' };
const EXAM = { label: 'Exam', required: true };
const RECORD = { id: 'document', vaultID: 'vault' };

let kept: HealthDocument;
let isDown: boolean;
let losesAnswers: boolean;
let store: DataStore;
let vault: VozezaAPIEngine;
let app: DraftHost;
let draft: ChartDraft;

beforeEach(() => {
  vi.useFakeTimers();
  kept = {};
  isDown = false;
  losesAnswers = false;
  store = new DataStore();
  store.dispatch(store.actions.updatePHI({ ...RECORD, document: kept }));
  vault = new VozezaAPIEngine({
    getConfigManager: () => undefined,
    getStore: () => store,
    triggerAnalyticsEvent: () => undefined,
  });
  vi.spyOn(vault, 'getDocument').mockImplementation(async () => ({
    ...RECORD,
    document: structuredClone(kept),
  }));
  vi.spyOn(vault, 'updateDocument').mockImplementation(async (props) => {
    await sleep(1000);
    if (isDown) throw new Error('Down');
    kept = JSON.parse(JSON.stringify(props?.document));
    if (losesAnswers) throw new Error('Timed out');
    return RECORD;
  });
  app = {
    getAPI: () => standIn<API>({ vozezaAPI: vault }),
    isMounted: () => true,
    pushToast: vi.fn(),
    trackPHIAccess() {},
    airbrakeNotify() {},
  };
  draft = ChartDraft.of(app, store, RECORD.id);
  draft.watch(() => undefined);
});
afterEach(() => {
  clearPendingUnloadTasks();
  vi.useRealTimers();
});

const pass = (milliseconds = 10_000) => vi.advanceTimersByTimeAsync(milliseconds);
const type = (question: ChartQuestion, text: string) =>
  draft.hold(String(question.label), answerEdit(question, text, {}, [PLAN, EXAM]));
const keptAnswers = () => [PLAN, EXAM].map((question) => findAnswer(kept, question)?.value);
const writeElsewhere = (question: ChartQuestion, value: string) => {
  kept = { chart: [{ ...question, value }], meta: { updated_at: 1 } };
};
/** As a prescription does: it reads the document afresh, and the store takes what it wrote. */
const writeAnotherPart = () => void vault.updatePHIDocument(app, RECORD, { vitals: { height: 170 } });

test('the first save lists every question, and turns quote entities into quotes', async () => {
  type(PLAN, '&quot;Rest&#39;&quot; &lt;');
  await pass();
  expect(kept.chart).toEqual([
    { label: 'Plan', value: '"Rest\'" &lt;' },
    { ...EXAM, value: null, position: 1 },
  ]);
});

test('what is typed while a write is under way follows in the next', async () => {
  type(PLAN, 'Rest');
  await pass(5500);
  type(PLAN, 'Rest and fluids');
  await pass();
  expect([keptAnswers()[0], draft.isStale]).toEqual(['Rest and fluids', false]);
});

test('an edit that came after the early check is found by the write', async () => {
  type(PLAN, 'Mine');
  expect(await draft.verify()).toBe(true);
  writeElsewhere(PLAN, 'Theirs');
  await pass();
  expect([keptAnswers()[0], draft.isStale]).toEqual(['Theirs', true]);
  expect(app.pushToast).toHaveBeenCalledOnce();
});

test.each([
  ['the same answer is not overwritten', PLAN, ['Theirs', undefined]],
  ['another answer stays beside it', EXAM, ['Mine', 'Theirs']],
])("when a write of another part brings somebody's edit along, %s", async (_name, question, answers) => {
  type(PLAN, 'Mine');
  writeElsewhere(question, 'Theirs');
  writeAnotherPart();
  await pass();
  expect(keptAnswers()).toEqual(answers);
});

test.each([
  ["is not taken for somebody else's", () => undefined, 'Rest and fluids'],
  ['is known again when a write of another part brings it along', writeAnotherPart, 'Rest and fluids'],
  ["doesn't let a later edit be overwritten", () => writeElsewhere(PLAN, 'Theirs'), 'Theirs'],
])('a write whose answer was lost %s', async (_name, meanwhile, answer) => {
  losesAnswers = true;
  type(PLAN, 'Rest');
  await pass(7000);
  losesAnswers = false;
  type(PLAN, 'Rest and fluids');
  meanwhile();
  await draft.verify();
  await pass();
  expect(keptAnswers()[0]).toBe(answer);
});

test('an attestation keeps nothing of the one before it, and can be removed', async () => {
  const question: ChartQuestion = { label: 'Attestation', attestation_type: 'signature' };
  void draft.save(answerEdit(question, 'By form', { generated_from_dynamic_template_id: 4 }, []));
  await pass();
  type(question, 'By hand');
  await pass();
  expect(kept.attestations).toEqual({ signature: { ...question, value: 'By hand' } });
  void draft.save(removalEdit(question));
  await pass();
  expect(kept.attestations).toEqual({});
});

test('a save that keeps failing is given up at a sign-out, and the next person finds nothing of it', async () => {
  isDown = true;
  type(PLAN, 'Rest');
  await pass(30_000);
  expect(vi.mocked(vault.updateDocument).mock.calls.length).toBeGreaterThan(1);
  store.dispatch(store.actions.resetData());
  await pass();
  isDown = false;
  store.dispatch(store.actions.updatePHI({ ...RECORD, document: {} }));
  await pass(120_000);
  expect([kept, ChartDraft.of(app, store, RECORD.id).document]).toEqual([{}, {}]);
});
