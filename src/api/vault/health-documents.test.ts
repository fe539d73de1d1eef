/*
 * Runs `VozezaAPIEngine` against a small vault made of the variables below: the replaced fetch
 * serves `kept`, takes writes into it and notes each method in `requests`. A test plays the
 * colleague by assigning `kept` between calls, and steers timing and failures with `gate`,
 * `status` and `losesAnswers`. Store, engine and vault are made anew before each test. By default
 * only the date is faked; tests that wait for the later looks fake all timers.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { platformForTests } from '@/platform';
import { DataStore, type HealthDocument } from '@/store';
import { createResolvable, type Resolvable } from '@/utils';
import { encodeDocument, parseDocument, VozezaAPIEngine } from '.';

/**
 * Names the document but holds none, so the engine has to go to its store or to the vault.
 */
const record = { id: 'doc', vaultID: 'vault' };
const reader = { trackPHIAccess: vi.fn() };

/**
 * Assigned in `beforeEach`: the list of own saves hangs on the store's sign-in, so a shared store
 * would carry saves from one test to the next.
 */
let store: DataStore;
let engine: VozezaAPIEngine;
/** The document as the vault has it. */
let kept: HealthDocument;
/** "GET", "PATCH" … in their order. */
let requests: string[];
/** Requests wait for it when it is set. */
let gate: Resolvable | undefined;
/**
 * Other than 200, it fails reads and writes alike, and a write then leaves `kept` as it was.
 */
let status: number;
/** Of writes that are carried out. */
let losesAnswers: boolean;

/**
 * Undefined until the engine has first told the store of the document; `read` and `save` then fall
 * back to `record`.
 */
const entry = () => store.getState().data.phi.doc;
const read = (options?: Parameters<VozezaAPIEngine['getPHIDocument']>[2]) =>
  engine.getPHIDocument(reader, entry() ?? record, options);
const save = (changes: Parameters<VozezaAPIEngine['updatePHIDocument']>[2], localUpdateOnly = false) =>
  engine.updatePHIDocument(reader, entry() ?? record, changes, { localUpdateOnly });

beforeEach(() => {
  // Promises and timeouts run for real, while `advanceTimersByTime` moves the clock that decides
  // whether a copy is stale.
  vi.useFakeTimers({ toFake: ['Date'] });
  platformForTests.use();
  kept = { remark: 'first' };
  requests = [];
  gate = undefined;
  status = 200;
  losesAnswers = false;
  platformForTests.setFetch(async (_address, { method = 'GET', body } = {}) => {
    // Noted before the gate, so a test can see that a request has been made while it is still
    // held.
    requests.push(method);
    const answer = { document: encodeDocument(kept) };
    // Each request keeps the gate it met. Clearing `gate` later lets new requests through without
    // freeing the older one.
    const waiting = gate;
    // What a read gets is the document when it was asked; what a write brings counts when it is answered.
    await waiting;
    if (status !== 200) return Response.json({ result: 'error', message: 'Vault closed' }, { status });
    // Comes before the check for lost answers: the 504 then stands for a write that did take
    // place.
    if (method === 'PATCH') kept = parseDocument(JSON.parse(String(body)).document);
    if (losesAnswers && method === 'PATCH') return Response.json({}, { status: 504 });
    return Response.json(method === 'PATCH' ? { result: 'success' } : answer);
  });
  store = new DataStore();
  // Gives the engine a master user, whose token goes with the requests and whose id 5 turns up as
  // `updated_by`.
  store.multiDispatchUpdate({
    data: {
      users: [{ id: 5, email: 'a@b.test', vault_access_token: 'secret' }],
      session: { masterUserID: 5 },
    },
  });
  engine = new VozezaAPIEngine({
    getConfigManager: () => ({ getConfig: () => ({ services: { vozeza: { host: 'vault.test' } } }) }),
    getStore: () => store,
    triggerAnalyticsEvent: () => undefined,
  });
});

afterEach(() => {
  platformForTests.reset();
  vi.useRealTimers();
});

describe('reading', () => {
  it('asks the vault once for all readers, and again after two minutes', async () => {
    expect(engine.phiDocumentNeedsLoading(reader, record)).toBe(true);
    // With the first answer held back, the second reader must find the pending promise in the
    // store and share it. Otherwise two GETs would be counted.
    gate = createResolvable();
    const readers = [read(), read()];
    expect(entry()?.awaitingData).toBeInstanceOf(Promise);
    expect(engine.phiDocumentNeedsLoading(reader, entry())).toBe(true);
    gate.resolve();
    expect(await Promise.all(readers)).toEqual([kept, kept]);
    expect(entry()).toMatchObject({ awaitingData: false, document: kept, vaultID: 'vault' });
    // 119 seconds are within the limit of 120, so this read makes no request. The 2 seconds
    // further down bring the age to 121 and cause the second GET; `force` causes the third.
    vi.advanceTimersByTime(119_000);
    await read();
    expect(engine.phiDocumentNeedsLoading(reader, entry())).toBe(false);
    // A record that only names the document has none to give.
    expect(engine.phiDocumentNeedsLoading(reader, record)).toBe(true);
    expect(await engine.getPHIDocument(reader, record)).toEqual(kept);
    expect(requests).toEqual(['GET']);
    vi.advanceTimersByTime(2_000);
    await read();
    await read({ force: true });
    expect(requests).toEqual(['GET', 'GET', 'GET']);
  });

  it('tries again after a failed load', async () => {
    status = 503;
    await expect(read()).rejects.toThrow('Vault closed');
    // True, unlike a promise or false, means that nobody is loading and the next reader has to
    // start.
    expect(entry()?.awaitingData).toBe(true);
    status = 200;
    expect(await read()).toEqual(kept);
  });

  it('takes an attachment by its file, not by its own id', async () => {
    const addresses: string[] = [];
    platformForTests.setFetch(async (address) => {
      addresses.push(address);
      return new Response('picture');
    });
    // Both ids are present, and `blob_id` has to win: the address and the store's key both use
    // 'file', not 12.
    const attachment = { id: 12, blob_id: 'file', filename: 'photo.jpg', vaultID: 'vault' };
    expect(await engine.getPHIDocument(reader, attachment)).toMatch(/^blob:/);
    expect(addresses[0]).toMatch('https://vault.test/v1/vaults/vault/blobs/file?ts=');
    expect(store.getState().data.phi.file).toMatchObject({ awaitingData: false });
  });
});

describe('saving', () => {
  it('writes nothing over a document that did not come with its answer', async () => {
    platformForTests.setFetch(async (_address, { method = 'GET' } = {}) => {
      requests.push(method);
      return Response.json({ success: true });
    });
    await expect(save({ reason: 'cough' })).rejects.toThrow('invalid response');
    // The missing PATCH is the point: merging into an assumed empty document would have replaced
    // the whole of the vault's one.
    expect(requests).toEqual(['GET']);
  });

  it('sends a change made here and the next one together', async () => {
    await read();
    await save({ reason: 'cough' }, true);
    // Even a forced read gives the local copy while it is dirty, since loading would lose the
    // unsent change.
    expect([await read({ force: true }), requests]).toMatchObject([{ reason: 'cough' }, ['GET']]);
    // Builds on the dirty copy without reading first, hence a single PATCH that carries both
    // changes.
    await save({ vitals: { pulse: 60 } });
    expect(requests).toEqual(['GET', 'PATCH']);
    expect(kept).toMatchObject({ reason: 'cough', vitals: { pulse: 60 }, meta: { updated_by: 5 } });
    expect(entry()).toMatchObject({ awaitingData: false, dirty: false, document: kept });
  });

  it('never writes over what someone else has written, nor over its own last save', async () => {
    await read();
    kept = { remark: 'by someone else' };
    // Started together, the saves must still take turns. If all three read the same document
    // first, the last PATCH would drop the other two changes.
    await Promise.all([save({ a: 1 }), save({ b: 2 }), save({ c: 3 })]);
    expect(kept).toMatchObject({ remark: 'by someone else', a: 1, b: 2, c: 3 });
  });

  it('takes no document that was read before a save', async () => {
    await read();
    gate = createResolvable();
    const reading = read({ force: true });
    // The held GET must have taken its copy of `kept` before the save begins, or it would not be
    // out of date.
    await vi.waitFor(() => expect(requests).toEqual(['GET', 'GET']));
    const slow = gate;
    gate = undefined;
    await save({ a: 1 });
    // The old answer arrives only now. The reader is given the store's newer document in its
    // place, and the store isn't set back.
    slow.resolve();
    expect(await reading).toMatchObject({ a: 1 });
    expect(entry()?.document).toMatchObject({ a: 1 });
  });

  it('takes a save whose answer was lost for what it is', async () => {
    await read();
    losesAnswers = true;
    expect(await save({ note: 'café 😀', left: undefined })).toMatchObject({ note: 'café 😀' });
    // The requests in turn: the first read, the save's own read, the write with the lost answer,
    // and the look that finds the save's name in the document.
    expect([requests, entry()?.document]).toEqual([['GET', 'GET', 'PATCH', 'GET'], kept]);
  });

  it("makes a change again that a colleague's save has undone, however slow it was, and logs no reading for it", async () => {
    vi.useFakeTimers();
    reader.trackPHIAccess.mockClear();
    // A function, so that the allergy is added to whatever list is found. A fixed list would wipe
    // out 'Milk' when the change is made again.
    const add = (allergy: string) => save(({ list }) => ({ list: [...((list as string[]) ?? []), allergy] }));
    // Has no `meta.saves`. A document built from it therefore looks like one that was made without
    // knowing this device's saves.
    const before = kept;
    await add('Latex');
    await add('Nuts');
    // The first overwrite comes at 2 seconds, before the look at 5. The repair at 5 starts new
    // pauses, with looks at 10 and 35, so the second overwrite at 27 is found by the look at 35.
    for (const seconds of [2, 5]) {
      await vi.advanceTimersByTimeAsync(seconds * 1000);
      kept = { ...before, remark: 'second', list: ['Milk'] };
      await vi.advanceTimersByTimeAsync(20_000);
      expect(kept).toMatchObject({ remark: 'second', list: ['Milk', 'Latex', 'Nuts'] });
    }
    // A colleague who has seen the change, and takes it back, has the last word.
    kept = { ...kept, list: ['Milk'] };
    await vi.advanceTimersByTimeAsync(60_000);
    expect(kept).toMatchObject({ list: ['Milk'] });
    requests = [];
    await vi.advanceTimersByTimeAsync(200_000);
    expect([requests, reader.trackPHIAccess.mock.calls]).toEqual([[], []]);
  });

  it('makes nothing again once the person has signed out, also when they do so during the look', async () => {
    vi.useFakeTimers();
    const before = kept;
    await save({ vitals: { height: 150 } });
    kept = before;
    gate = createResolvable();
    // The look at 5 seconds has sent its GET, which now hangs at the gate, so the sign-out falls
    // between question and answer.
    await vi.advanceTimersByTimeAsync(6_000);
    requests = [];
    store.endSignIn();
    gate.resolve();
    await vi.advanceTimersByTimeAsync(60_000);
    expect(requests).toEqual([]);
  });

  it('still writes what was saved just before the sign-out', async () => {
    await read();
    await save({ a: 1 }, true);
    // Brings no change of its own; it writes the dirty copy. What it needs must be taken at the
    // call, because the store is emptied right after.
    const saving = save({});
    store.dispatch(store.actions.resetData());
    store.endSignIn();
    await saving;
    expect(kept).toMatchObject({ a: 1 });
    expect(entry()).toBeUndefined();
  });

  it('leaves nothing to the next person', async () => {
    await read();
    await save({ a: 1 }, true);
    gate = createResolvable();
    const late = read({ force: true, staleTime: 0 }).catch(() => undefined);
    // The sign-in ends before the reset here, the reverse of the test above. In either order the
    // entry has to stay gone.
    store.endSignIn();
    store.dispatch(store.actions.resetData());
    gate.resolve();
    await late;
    expect(entry()).toBeUndefined();
  });
});
