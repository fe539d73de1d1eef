import { type HealthDocumentChanges, mergeHealthDocument } from '@/api';
import type { ApplicationServices } from '@/framework';
import { langTerm, type TermKey } from '@/language';
import { addPendingUnloadTask, removePendingUnloadTask } from '@/platform';
import type { HealthDocument, ID, PHIRecord, Store } from '@/store';
import { get, getOrMake, oneAtATime } from '@/utils';
import type { UnfinishedView } from '../chart-fragment/chart-types';
import type { ChartEdit } from './chart-document';

const AUTOSAVE_MS = 5000;
const LONGEST_RETRY_MS = 60_000;

interface HeldEdit extends ChartEdit {
  /** What may stand in its place: what did when the typing began, and what writes without an answer put there. */
  before: Set<string>;
}

export type DraftHost = Pick<
  ApplicationServices,
  'getAPI' | 'isMounted' | 'pushToast' | 'trackPHIAccess' | 'airbrakeNotify'
>;

/** Ends a write from within, once the vault's copy turns out to be somebody else's. */
class Refusal extends Error {}

const stampOf = (document: HealthDocument | null | undefined) => get(document, 'meta.updated_at');

const contentOf = (document: HealthDocument) => JSON.stringify({ ...document, meta: undefined });

/** Nothing typed before a signature may slip in under it afterwards. */
const fingerprint = (edit: ChartEdit, document: HealthDocument) =>
  JSON.stringify([edit.read(document), document.chartSigner]);

function collectChanges(edits: Iterable<ChartEdit>, document: HealthDocument): HealthDocumentChanges {
  const changes: HealthDocumentChanges = {};
  for (const edit of edits) Object.assign(changes, edit.apply({ ...document, ...changes }));
  return changes;
}

const drafts = new WeakMap<Store, Map<ID, ChartDraft>>();

/**
 * What was typed into a visit's chart and isn't in the vault yet. It outlives the screens that show it, so a save
 * that fails after the chart was left is tried again. It is kept apart from the vault engine's own held copy, which
 * any other write of the document (a prescription, the body metrics) would carry along unchecked.
 */
export class ChartDraft {
  /** Somebody else has written the document: nothing is saved until their version has been loaded. */
  isStale = false;

  readonly #edits = new Map<string, HeldEdit>();
  readonly #views = new Set<() => void>();
  /** What failed writes carried. One may have arrived all the same, and is not somebody else's edit. */
  readonly #unanswered = new Set<string>();
  readonly #inTurn = oneAtATime();
  readonly #stopFollowing: () => void;
  readonly #unloadTask = Object.assign(Promise.resolve(), {
    onBeforeUnload: async () => {
      if (!(await this.flush())) throw new Error('The chart was not saved');
    },
  });
  readonly #unfinishedTask = Object.assign(Promise.resolve(), {
    onBeforeUnload: () => Promise.reject(new Error('A view of the chart was left unfinished')),
  });
  #unfinished: UnfinishedView | undefined;
  #seen: HealthDocument | undefined;
  #merged: { from: HealthDocument; document: HealthDocument } | undefined;
  #check: Promise<void> | undefined;
  #pendingSaveTimer: ReturnType<typeof setTimeout> | undefined;
  #failures = 0;
  #closeToast: (() => void) | undefined;

  /** The one draft of that document, for whoever `watch`es it next. */
  static of(app: DraftHost, store: Store, documentID: ID): ChartDraft {
    const known = drafts.get(store) ?? new Map<ID, ChartDraft>();
    drafts.set(store, known);
    return getOrMake(known, documentID, () => new ChartDraft(app, store, documentID));
  }

  private constructor(
    private readonly app: DraftHost,
    private readonly store: Store,
    private readonly documentID: ID,
  ) {
    this.#seen = this.stored;
    this.#stopFollowing = store.subscribe(() => this.#followStore());
  }

  get #record(): PHIRecord | undefined {
    return this.store.selectors.getPHIDocument(this.store.getState(), this.documentID);
  }

  /** As this device last read or wrote it. */
  get stored(): HealthDocument | undefined {
    return this.#record?.document ?? undefined;
  }

  /** With all that was typed since. */
  get document(): HealthDocument | undefined {
    const { stored } = this;
    if (!stored || this.#edits.size === 0) return stored;
    if (this.#merged?.from !== stored)
      this.#merged = {
        from: stored,
        document: { ...stored, ...collectChanges(this.#edits.values(), stored) },
      };
    return this.#merged.document;
  }

  /** It waits here for the chart to be opened again, as when the call ends under the provider's fingers. */
  get unfinished(): UnfinishedView | undefined {
    return this.#unfinished;
  }

  set unfinished(view: UnfinishedView | undefined) {
    this.#unfinished = view;
    if (view) addPendingUnloadTask(this.#unfinishedTask);
    else removePendingUnloadTask(this.#unfinishedTask);
  }

  get isChecked(): boolean {
    return this.#check !== undefined;
  }

  /** The view hears of every change but a keystroke. Answers the function that leaves the chart, and saves it. */
  watch(view: () => void): () => void {
    this.#views.add(view);
    return () => {
      this.#views.delete(view);
      void this.flush();
    };
  }

  /** Keeps the edit in place of the one before it under that key, and saves when the typing pauses. */
  hold(key: string, edit: ChartEdit): void {
    const { stored } = this;
    if (!stored) return;
    const before = this.#edits.get(key)?.before ?? new Set([fingerprint(edit, stored)]);
    this.#edits.set(key, { ...edit, before });
    this.#merged = undefined;
    this.#setPendingSaveTimer(AUTOSAVE_MS);
  }

  /** An early warning, with one read of the vault between two writes. Each write checks for itself. */
  async verify(): Promise<boolean> {
    if (!this.isStale) {
      this.#check ??= this.#compareWithVault();
      await this.#check;
    }
    return !this.isStale && this.stored !== undefined;
  }

  /**
   * Writes what is held, and the edit with it; `basis` is the document as the edit's author saw it. False: refused,
   * for somebody else's text. An edit that was refused or has failed isn't kept.
   */
  save(edit?: ChartEdit, basis = this.document): Promise<boolean> {
    return this.#inTurn(async () => {
      if (!edit && this.#edits.size === 0) return !this.isStale;
      const { document } = this;
      if (this.isStale || !document || !basis || !this.app.isMounted()) return false;
      if (edit && JSON.stringify(edit.read(basis)) !== JSON.stringify(edit.read(document)))
        return this.#refuse();
      try {
        await this.#write(edit);
        return true;
      } catch (error) {
        if (error instanceof Refusal) return this.#refuse();
        this.app.airbrakeNotify({ error, params: { message: 'API error' } });
        throw error;
      }
    });
  }

  /** Saves what is held. Answers whether nothing is left; otherwise the person has been told. */
  async flush(): Promise<boolean> {
    clearTimeout(this.#pendingSaveTimer);
    try {
      const isSaved = (await this.save()) || this.#edits.size === 0;
      if (!isSaved) this.#giveUp();
      return isSaved;
    } catch {
      this.#tell('chart_not_saved_yet');
      this.#setPendingSaveTimer(Math.min(AUTOSAVE_MS * 2 ** this.#failures++, LONGEST_RETRY_MS));
      return false;
    } finally {
      if (this.#views.size === 0 && this.#edits.size === 0 && !this.#unfinished) this.#end();
    }
  }

  async #compareWithVault(): Promise<void> {
    const vault = this.app.getAPI()?.vozezaAPI;
    try {
      const current = await vault?.getPHIDocument(this.app, this.#record, {
        force: true,
        skipStoreUpdate: true,
      });
      if (!this.#isKnown((current ?? {}) as HealthDocument)) this.#refuse();
    } catch {
      // The write will fail too, and say so.
    }
  }

  #isKnown(current: HealthDocument): boolean {
    return stampOf(current) === stampOf(this.stored) || this.#unanswered.has(contentOf(current));
  }

  async #write(edit: ChartEdit | undefined): Promise<void> {
    let written: HeldEdit[] = [];
    const document = await this.app
      .getAPI()
      ?.vozezaAPI.updatePHIDocument(this.app, this.#record, (current) => {
        if (!this.#isKnown(current) || this.#wouldOverwrite()) throw new Refusal();
        written = [...this.#edits.values()];
        const changes = collectChanges(edit ? [...written, edit] : written, current);
        const sent = mergeHealthDocument(current, changes);
        this.#unanswered.add(contentOf(sent));
        for (const held of written) held.before.add(fingerprint(held, sent));
        return changes;
      });
    if (!document) throw new Error(langTerm('health_record_not_loaded'));
    for (const [key, held] of this.#edits) {
      if (written.includes(held)) this.#edits.delete(key);
      // Typed while the write was under way.
      else held.before = new Set([fingerprint(held, document)]);
    }
    this.#unanswered.clear();
    this.#failures = 0;
    this.#closeToast?.();
    if (this.#edits.size === 0) this.#disarm();
    this.#followStore();
  }

  #wouldOverwrite(): boolean {
    const { stored = {} } = this;
    return [...this.#edits.values()].some((edit) => !edit.before.has(fingerprint(edit, stored)));
  }

  #followStore(): void {
    // A sign-out has emptied the store.
    if (!this.#record) {
      this.#end();
      return;
    }
    if (this.stored === this.#seen) return;
    const wasStale = this.isStale;
    this.#seen = this.stored;
    this.#check = undefined;
    this.isStale = this.#wouldOverwrite();
    if (wasStale && this.#edits.size > 0) this.#setPendingSaveTimer(AUTOSAVE_MS);
    for (const view of this.#views) view();
  }

  #refuse(): false {
    this.isStale = true;
    for (const view of this.#views) view();
    return false;
  }

  /** The text stays for as long as it is on a screen, from where it can be copied. */
  #giveUp(): void {
    this.#tell('chart_changes_refused');
    if (this.#views.size > 0) return;
    this.#edits.clear();
    this.#disarm();
  }

  #tell(term: TermKey): void {
    if (this.#record) this.#closeToast = this.app.pushToast({ type: 'error', message: langTerm(term) });
  }

  #setPendingSaveTimer(milliseconds: number): void {
    clearTimeout(this.#pendingSaveTimer);
    if (this.#edits.size === 0) return;
    this.#pendingSaveTimer = setTimeout(() => this.flush(), milliseconds);
    addPendingUnloadTask(this.#unloadTask);
  }

  #disarm(): void {
    clearTimeout(this.#pendingSaveTimer);
    removePendingUnloadTask(this.#unloadTask);
  }

  #end(): void {
    this.unfinished = undefined;
    this.#edits.clear();
    this.#disarm();
    this.#stopFollowing();
    const known = drafts.get(this.store);
    if (known?.get(this.documentID) === this) known.delete(this.documentID);
  }
}
