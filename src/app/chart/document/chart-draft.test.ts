/*
 * Tests ChartDraft against a vault played by the variable kept: reading clones it, writing
 * replaces it after one second, and flags make writes fail or lose their answers. Edits go in
 * through hold, as typing does, or through save, which answers 'saved' or 'refused'. Fake timers
 * run the clock, so a test types, lets time pass, changes kept as a colleague would, and then
 * looks at kept, the draft and the toasts. The chart counts as open until leave is called, and
 * that decides whether refused words stay in sight or are told of in a toast.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type API, VozezaAPIEngine } from '@/api';
import { clearPendingUnloadTasks, runPendingUnloadTasks } from '@/platform';
import { type ChartQuestion, DataStore, type HealthDocument } from '@/store';
import { sleep } from '@/utils';
import { standIn } from '@/utils/for-tests';
import { answerEdit, findAnswer, removalEdit, signatureEdit } from './chart-document';
import { ChartDraft, type DraftHost } from './chart-draft';
import { listUnsavedWords } from './unsaved-words';

const PLAN = { label: 'Plan' };
const EXAM = { label: 'Exam', required: true };
const RECORD = { id: 'document', vaultID: 'vault' };

/**
 * What the vault has stored. Writes and colleagues assign a new object instead of changing the old
 * one, so a reference taken earlier still shows the earlier version.
 */
let kept: HealthDocument;
let isDown: boolean;
let losesAnswers: boolean;
/** So that a lost answer can't be looked up, either. */
let isCutOff: boolean;
let store: DataStore;
let vault: VozezaAPIEngine;
let app: DraftHost;
let draft: ChartDraft;
let leave: () => void;

beforeEach(() => {
  vi.useFakeTimers();
  kept = {};
  isDown = false;
  losesAnswers = false;
  isCutOff = false;
  store = new DataStore();
  store.dispatch(store.actions.updatePHI({ ...RECORD, document: kept }));
  vault = new VozezaAPIEngine({
    getConfigManager: () => undefined,
    getStore: () => store,
    triggerAnalyticsEvent: () => undefined,
  });
  vi.spyOn(vault, 'getDocument').mockImplementation(async () => {
    if (isCutOff) throw new Error('Cut off');
    return { ...RECORD, document: structuredClone(kept) };
  });
  vi.spyOn(vault, 'updateDocument').mockImplementation(async (props) => {
    // The flags are read after the second has passed, so what counts is their value when a write
    // ends, not when it begins.
    await sleep(1000);
    if (isDown) throw new Error('Down');
    // The JSON round trip drops keys that are undefined, which is how a removed attestation
    // disappears from kept.
    kept = JSON.parse(JSON.stringify(props?.document));
    // With losesAnswers the write has been kept by now, and only its sender doesn't learn of it.
    isCutOff = losesAnswers;
    if (losesAnswers) throw new Error('Timed out');
    return RECORD;
  });
  app = {
    getAPI: () => standIn<API>({ vozezaAPI: vault }),
    pushToast: vi.fn(),
    popToast: vi.fn(),
    airbrakeNotify() {},
    getPatientInHand: () => undefined,
  };
  draft = ChartDraft.of(app, store, RECORD.id);
  leave = draft.watch(() => undefined);
});
afterEach(() => {
  clearPendingUnloadTasks();
  vi.useRealTimers();
});

/**
 * The default outlasts the pause before a held text is written and the second that the write
 * takes.
 */
const pass = (milliseconds = 10_000) => vi.advanceTimersByTimeAsync(milliseconds);
/**
 * The basis is the document as the draft shows it at this moment, so a colleague's change that
 * arrives later counts as unseen.
 */
const type = (question: ChartQuestion, text: string) =>
  draft.hold(String(question.label), answerEdit([draft.document!], question, text, {}, [PLAN, EXAM]));
const listMessages = () => vi.mocked(app.pushToast).mock.calls.map(([toast]) => toast?.message);
/**
 * Undefined stands for an answer without an entry, null for an entry that is listed but
 * unanswered.
 */
const keptAnswers = () => [PLAN, EXAM].map((question) => findAnswer(kept, question)?.value);
/**
 * Replaces all of kept, so that answers to other questions vanish: after Rest in Plan, writing
 * Exam leaves Exam alone.
 */
const writeElsewhere = (question: ChartQuestion, value: string) => {
  kept = { chart: [{ ...question, value }], meta: { updated_at: 1 } };
};
/** As a prescription does: it reads the document afresh, and the store takes what it wrote. */
const writeAnotherPart = () =>
  void vault.updatePHIDocument({ trackPHIAccess() {} }, RECORD, { vitals: { height: 170 } });

test("what a colleague's slow write has undone is written again, and what they changed knowingly isn't", async () => {
  type(PLAN, 'Rest');
  await pass(7000);
  expect(keptAnswers()[0]).toBe('Rest');
  // Plan is empty again, which is a version that the edit knows, so Rest can be written once more.
  writeElsewhere(EXAM, 'Clear');
  await pass();
  expect(keptAnswers()).toEqual(['Rest', 'Clear']);

  type(PLAN, 'Rest and fluids');
  await pass(7000);
  // Fluids matches none of the versions that the edit knows (empty, Rest, Rest and fluids), so it
  // counts as a colleague's own change and stays.
  writeElsewhere(PLAN, 'Fluids');
  await pass();
  expect(keptAnswers()[0]).toBe('Fluids');
});

test("words that a colleague's slow write has undone stay in sight, and can be gone on with", async () => {
  type(PLAN, 'Rest');
  await pass(7000);
  writeElsewhere(EXAM, 'Clear');
  await draft.refresh();
  expect(findAnswer(draft.document, PLAN)?.value).toBe('Rest');
  type(PLAN, 'Rest and fluids');
  await pass();
  expect([keptAnswers(), draft.isStale]).toEqual([['Rest and fluids', 'Clear'], false]);
});

test.each([
  ['shows them in the open chart', false],
  ['says so once the chart was left', true],
])(
  'words that a colleague has signed the chart without are not lost in silence: it %s',
  async (_name, isLeft) => {
    const unsigned = kept;
    type(PLAN, 'Rest');
    await pass(7000);
    if (isLeft) leave();
    // Plan reads as empty here, as it did at the beginning, but the signer is part of what an
    // answer rests on, so writing Rest again is ruled out.
    kept = { ...unsigned, chartSigner: { npi: '1' } };
    await pass(40_000);
    expect([draft.isStale, vi.mocked(app.pushToast).mock.calls.length]).toEqual(
      isLeft ? [false, 1] : [true, 0],
    );
    expect(listUnsavedWords(draft.document!, kept, undefined)).toEqual(
      isLeft ? [] : [{ label: 'Plan', text: 'Rest' }],
    );
    expect([kept.chartSigner, keptAnswers()[0]]).toEqual([{ npi: '1' }, undefined]);
  },
);

test("a signature that a colleague's slow write has undone comes back with what was signed, and nothing else", async () => {
  type(PLAN, 'Rest');
  await pass();
  const signed = draft.save(signatureEdit([draft.document!], 'chartSigner', { id: 1, npi: '1' }));
  await pass(2000);
  // This write lacks the signature and has another Exam. The chart comes back as it was signed,
  // with Exam null, while the height stays because no signature rests on vitals.
  kept = {
    chart: [
      { ...PLAN, value: 'Rest' },
      { ...EXAM, value: 'Late' },
    ],
    vitals: { height: 170 },
  };
  await pass();
  expect([await signed, keptAnswers(), kept]).toMatchObject([
    'saved',
    ['Rest', null],
    { chartSigner: { npi: '1' }, vitals: { height: 170 } },
  ]);
});

test('the first save lists every question, and turns quote entities into quotes', async () => {
  type(PLAN, '&quot;Rest&#39;&quot; &lt;');
  await pass();
  // The bracket entity stays, as only quotes are decoded. Exam gets position 1 from its index in
  // the list of questions.
  expect(kept.chart).toEqual([
    { label: 'Plan', value: '"Rest\'" &lt;' },
    { ...EXAM, value: null, position: 1 },
  ]);
});

test('a question whose answer was deleted keeps its place in the chart', async () => {
  type(PLAN, 'Rest');
  type(EXAM, 'Clear');
  await pass();
  void draft.save(removalEdit([draft.document!], PLAN));
  await pass();
  expect(keptAnswers()).toEqual([null, 'Clear']);
  type(PLAN, 'Fluids');
  await pass();
  // Had the removal dropped the entry, Fluids would have been appended and the order would be
  // Clear, Fluids.
  expect(kept.chart?.map((entry) => entry?.value)).toEqual(['Fluids', 'Clear']);
});

test('what is typed while a write is under way follows in the next', async () => {
  type(PLAN, 'Rest');
  await pass(5500);
  type(PLAN, 'Rest and fluids');
  await pass();
  expect([keptAnswers()[0], draft.isStale]).toEqual(['Rest and fluids', false]);
});

test("a colleague's answer to the same question stays, and the other notes are saved all the same", async () => {
  type(PLAN, 'Mine');
  type(EXAM, 'Clear');
  await draft.refresh();
  writeElsewhere(PLAN, 'Theirs');
  await pass();
  expect([keptAnswers(), draft.isStale, app.pushToast]).toEqual([
    ['Theirs', 'Clear'],
    true,
    expect.anything(),
  ]);
  // What was refused can be read until the chart is left.
  expect([findAnswer(draft.document, PLAN)?.value, vi.mocked(app.pushToast).mock.calls]).toEqual([
    'Mine',
    [],
  ]);
  leave();
  await pass();
  expect(app.pushToast).toHaveBeenCalledOnce();
  expect(findAnswer(ChartDraft.of(app, store, RECORD.id).document, PLAN)?.value).toBe('Theirs');
});

test.each([
  ['another answer', EXAM, 0, ['Rest', 'Theirs'], /^You have not signed/],
  ['another answer', EXAM, 5000, ['Rest', 'Theirs'], /^You have not signed/],
  ['the same answer', PLAN, 0, ['Theirs', undefined], /^Your last changes were.* You have not signed/],
])(
  'whoever confirms a signature and leaves reads that a colleague has kept it out with %s (%#)',
  async (_name, question, stay, answers, message) => {
    type(PLAN, 'Rest');
    const outcome = draft.save(signatureEdit([draft.document!], 'chartSigner', { id: 1 }));
    writeElsewhere(question, 'Theirs');
    await pass(stay);
    void draft.flush();
    leave();
    await pass();
    expect([await outcome, kept.chartSigner, keptAnswers()]).toEqual(['refused', undefined, answers]);
    // Exactly one toast is expected, even where both the answer and the signature were refused;
    // its text then holds both sentences.
    const [[toast] = [], ...others] = vi.mocked(app.pushToast).mock.calls;
    expect([toast, others]).toMatchObject([
      { outlastsPages: true, message: expect.stringMatching(message) },
      [],
    ]);

    // Once they have signed, that isn't true any more.
    draft = ChartDraft.of(app, store, RECORD.id);
    void draft.save(signatureEdit([draft.document!], 'chartSigner', { id: 1 }));
    await pass();
    expect(app.popToast).toHaveBeenCalledWith(toast?.id);
  },
);

test('that another try will follow is said only until a colleague has changed the same answer', async () => {
  const close = vi.fn();
  // The function that pushToast returns closes the toast, so a call of close shows that the
  // promise of another try was withdrawn.
  vi.mocked(app.pushToast).mockReturnValue(close);
  isDown = true;
  type(PLAN, 'Mine');
  await pass();
  expect([vi.mocked(app.pushToast).mock.calls.length, close.mock.calls.length]).toEqual([1, 0]);
  isDown = false;
  writeElsewhere(PLAN, 'Theirs');
  await pass();
  expect([draft.isStale, close.mock.calls.length]).toEqual([true, 1]);
});

test('whoever leaves a chart reads of the refused signature also when notes were refused after it', async () => {
  type(PLAN, 'Rest');
  void draft.save(signatureEdit([draft.document!], 'chartSigner', { id: 1 }));
  writeElsewhere(EXAM, 'Theirs');
  // Settles what is due without moving the clock, so that the signature meets the Exam answer
  // before Plan changes too.
  await pass(0);
  writeElsewhere(PLAN, 'Theirs');
  await pass();
  expect([draft.isStale, vi.mocked(app.pushToast).mock.calls]).toEqual([true, []]);
  leave();
  await pass();
  expect(listMessages()).toEqual([expect.stringMatching(/^Your last changes were.* You have not signed/)]);
});

test('a refused signature is told of, once, when one page with the chart gives way to another', async () => {
  void draft.save(signatureEdit([draft.document!], 'chartSigner', { id: 1 }));
  writeElsewhere(PLAN, 'Theirs');
  await pass();
  leave();
  leave = draft.watch(() => undefined);
  // No time passes between leaving and this check, so the message has to come at the moment of
  // leaving.
  expect([draft.isStale, listMessages()]).toEqual([false, [expect.stringMatching(/^You have not signed/)]]);
  leave();
  await pass();
  expect(listMessages()).toHaveLength(1);
});

test("whoever left a chart whose saves were failing reads that a colleague's words have come first", async () => {
  isDown = true;
  type(PLAN, 'Mine');
  leave();
  await pass(2000);
  writeElsewhere(PLAN, 'Theirs');
  await draft.refresh();
  await pass();
  expect(listMessages()).toEqual([
    expect.stringMatching(/^Your notes are not saved yet/),
    expect.stringMatching(/^Your last changes were not saved/),
  ]);
});

test('no signature goes under an attestation that a colleague has just written', async () => {
  const signature = signatureEdit([{}], 'chartSigner', { id: 1 });
  // The basis is an empty document, whose list of attested values is empty, and this attestation
  // adds one, so what the signature rests on differs.
  kept = { attestations: { signature: { label: 'Attestation', value: 'Signed by Daniel Whitlock' } } };
  const outcome = draft.save(signature);
  await pass();
  expect([await outcome, kept.chartSigner]).toEqual(['refused', undefined]);
});

test.each([
  ['the same answer is not overwritten', PLAN, ['Theirs', undefined]],
  ['another answer stays beside it', EXAM, ['Mine', 'Theirs']],
])("when a write of another part brings somebody's edit along, %s", async (_name, question, answers) => {
  type(PLAN, 'Mine');
  writeElsewhere(question, 'Theirs');
  // Brings the colleague's answer into the store while the typed text still waits; the edit's
  // basis was taken before that and lacks it.
  writeAnotherPart();
  await pass();
  expect(keptAnswers()).toEqual(answers);
});

test.each([
  ['an answer', () => answerEdit([{}], PLAN, 'From a template', {}, [])],
  ['a deletion', () => removalEdit([{}], PLAN)],
  ['a signature', () => signatureEdit([{}], 'chartSigner', { id: 1 })],
])(
  '%s that began before a colleague wrote is refused, and allowed once their words were seen',
  async (_name, make) => {
    writeElsewhere(PLAN, 'Theirs');
    const outcome = draft.save(make());
    await pass();
    expect([await outcome, draft.isStale, keptAnswers()[0]]).toEqual(['refused', true, 'Theirs']);
    // The edit's read and apply don't use the basis, so replacing it yields the same edit, now
    // resting on the words that the draft has loaded.
    const second = draft.save({ ...make(), basis: [draft.document!] });
    await pass();
    expect([await second, draft.isStale]).toEqual(['saved', false]);
  },
);

test.each([
  ["is not taken for somebody else's", () => undefined, 'Rest and fluids'],
  ['is known again when a write of another part brings it along', writeAnotherPart, 'Rest and fluids'],
  ["doesn't let a later edit be overwritten", () => writeElsewhere(PLAN, 'Theirs'), 'Theirs'],
])('a write whose answer was lost %s', async (_name, meanwhile, answer) => {
  losesAnswers = true;
  type(PLAN, 'Rest');
  await pass(7000);
  losesAnswers = false;
  isCutOff = false;
  type(PLAN, 'Rest and fluids');
  meanwhile();
  await draft.refresh();
  await pass();
  expect(keptAnswers()[0]).toBe(answer);
});

test('an attestation keeps nothing of the one before it, and can be removed', async () => {
  const question: ChartQuestion = { label: 'Attestation', attestation_type: 'signature' };
  void draft.save(answerEdit([{}], question, 'By form', { generated_from_dynamic_template_id: 4 }, []));
  await pass();
  // Typed without an origin, so the template's id is undefined in the new attestation. It has to
  // be there as a key to override the 4 when the two are merged.
  type(question, 'By hand');
  await pass();
  expect(kept.attestations).toEqual({ signature: { ...question, value: 'By hand' } });
  void draft.save(removalEdit([draft.document!], question));
  await pass();
  expect(kept.attestations).toEqual({});
});

test('the last save of a session goes on until nothing is left that was typed meanwhile', async () => {
  type(PLAN, 'Rest');
  const isDone = runPendingUnloadTasks();
  // The first write is halfway through its second. Two writes in a row take 2 seconds, so 3.5 in
  // all suffice only if the new text doesn't wait out the usual pause after typing.
  await pass(500);
  type(PLAN, 'Rest and fluids');
  await pass(3000);
  expect([await isDone, keptAnswers()[0]]).toEqual([true, 'Rest and fluids']);
});

test('a save that keeps failing is given up at a sign-out, and the next person finds nothing of it', async () => {
  isDown = true;
  type(PLAN, 'Rest');
  await pass(30_000);
  expect(vi.mocked(vault.updateDocument).mock.calls.length).toBeGreaterThan(1);
  // Resetting the store's data plays the sign-out. The vault then works again for 120 seconds, so
  // a retry that was still alive would show up in kept.
  store.dispatch(store.actions.resetData());
  await pass();
  isDown = false;
  store.dispatch(store.actions.updatePHI({ ...RECORD, document: {} }));
  await pass(120_000);
  expect([kept, ChartDraft.of(app, store, RECORD.id).document]).toEqual([{}, {}]);
});
