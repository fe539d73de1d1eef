import { type HealthDocumentChanges, mergeHealthDocument } from '@/api';
import type { ApplicationServices } from '@/framework';
import { langTerm, type TermKey } from '@/language';
import { addPendingUnloadTask, removePendingUnloadTask } from '@/platform';
import {
  getMetaEntityId,
  type HealthDocument,
  type ID,
  nameFirst,
  type PHIRecord,
  type Store,
} from '@/store';
import { getOrMake, oneAtATime } from '@/utils';
import { type ChartEdit, isOvertaken } from './chart-document';
import { type Addendum, type ChartView, isFilledIn } from './chart-views';
import { type DraftState, settle, stateOf, typeOn } from './draft-state';

export type DraftHost = Pick<
  ApplicationServices,
  'getAPI' | 'pushToast' | 'popToast' | 'airbrakeNotify' | 'getPatientInHand'
>;

/** That the person reads the record was noted as the chart opened. */
const READER = { trackPHIAccess() {} };

/** A save is refused when somebody else has changed what it would replace. */
export type SaveOutcome = 'saved' | 'refused';

/** Thrown within a write when the vault's current document has changed so that nothing can be written. */
class Refusal extends Error {}

function collectChanges(edits: Iterable<ChartEdit>, document: HealthDocument): HealthDocumentChanges {
  const changes: HealthDocumentChanges = {};
  for (const edit of edits) Object.assign(changes, edit.apply({ ...document, ...changes }));
  return changes;
}

const makeDrafts = () => new Map<ID, ChartDraft>();

/**
 * What was typed into a visit's chart and isn't in the vault yet. It outlives the screens that show it, so a save
 * that fails after the chart was left is tried again. It is kept apart from the vault engine's own held copy, which
 * any other write of the document (a prescription, the body metrics) would carry along unchecked.
 */
export class ChartDraft {
  /** What was typed, by the answer that it goes into. */
  readonly #edits = new Map<unknown, ChartEdit>();
  readonly #views = new Set<() => void>();
  readonly #inTurn = oneAtATime();
  readonly #stopFollowing: () => void;
  readonly #unloadTask = Object.assign(Promise.resolve(), {
    onBeforeUnload: () => this.#saveAll(),
    isPending: () => this.#isPending(),
  });
  /** The last edit with its own Save, if it was refused. A notice tells of it until the chart is read again. */
  #refused: ChartEdit | undefined;
  #failures = 0;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #closeFailure: (() => unknown) | undefined;

  /** The template or codes that were last opened. They wait here when the chart is left, as at the end of a call. */
  view: ChartView | undefined;
  addendum: Addendum | undefined;

  /** Each document has one draft. It ends once no chart shows it and all is saved. */
  static of(app: DraftHost, store: Store, documentID: ID): ChartDraft {
    return getOrMake(store.signIn.own(makeDrafts), documentID, () => new ChartDraft(app, store, documentID));
  }

  private constructor(
    private readonly app: DraftHost,
    private readonly store: Store,
    private readonly documentID: ID,
  ) {
    let seen = this.stored;
    this.#stopFollowing = store.subscribe(() => {
      // A sign-out has emptied the store.
      if (!this.#record) this.#end();
      else if (this.stored !== seen) this.#tellViews();
      seen = this.stored;
    });
  }

  get #toastID(): string {
    return `chart ${this.documentID}`;
  }

  get #record(): PHIRecord | undefined {
    return this.store.selectors.getPHIDocument(this.store.getState(), this.documentID);
  }

  /** The document as this device last read or wrote it. */
  get stored(): HealthDocument | undefined {
    return this.#record?.document ?? undefined;
  }

  /** The stored document with all that was typed since. */
  get document(): HealthDocument | undefined {
    const { stored } = this;
    if (!stored || this.#edits.size === 0) return stored;
    return { ...stored, ...collectChanges(this.#edits.values(), stored) };
  }

  get state(): DraftState {
    return stateOf([...this.#edits.values()], this.stored ?? {}, this.#failures);
  }

  /** Whether another person has changed what an unsaved edit or the last refused save would replace. */
  get isStale(): boolean {
    return Boolean(this.#refused) || this.#listOvertaken().length > 0;
  }

  /** The view, when something was entered there that isn't stored. */
  get unfinished(): ChartView | undefined {
    return this.view && isFilledIn(this.view) ? this.view : undefined;
  }

  /** Calls the view after every change but a keystroke. Answers the function that leaves the chart, and saves it. */
  watch(view: () => void): () => void {
    if (this.#views.size === 0) this.#refused = undefined;
    this.#views.add(view);
    this.#schedule();
    return () => {
      this.#views.delete(view);
      // Another page may open the chart anew before the save below has ended.
      if (this.#refused?.signs) this.#tellOfRefused();
      // What a colleague's signature has closed was in sight until now, to be copied into an addendum.
      const isClosed = this.stored?.chartSigner && !this.view?.basis[0]?.chartSigner;
      if (isClosed && this.#views.size === 0) this.view = undefined;
      void this.flush();
    };
  }

  /** Keeps the edit in place of the one before it under that key, and saves when the typing pauses. */
  hold(key: string, edit: ChartEdit): void {
    this.#edits.set(key, typeOn(this.#edits.get(key), edit));
    this.#schedule();
  }

  /** Reads what others have written. A failure is left to the next write, which tells of its own. */
  async refresh(): Promise<void> {
    // The person has seen the colleague's words since, and may sign them.
    if (this.#refused) {
      this.#refused = undefined;
      this.#tellViews();
    }
    const vault = this.app.getAPI()?.vozezaAPI;
    await vault?.getPHIDocument(READER, this.#record, { force: true }).catch(() => undefined);
  }

  /** Writes all that was typed, and with it the given edit, which isn't kept when it is refused or fails. */
  save(edit?: ChartEdit): Promise<SaveOutcome> {
    return this.#inTurn(async () => {
      if (edit) this.#refused = undefined;
      try {
        if (edit || 'saveIn' in this.state) await this.#write(edit);
        if (edit?.signs) this.app.popToast(this.#toastID);
      } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        const refused = edit ?? this.#refused;
        await this.refresh();
        this.#refused = refused;
      }
      const isRefused = edit ? this.#refused : this.#listOvertaken().length > 0;
      this.#tellOfRefused();
      // Its message says that another try will follow.
      if (this.state.is !== 'failing') this.#closeFailure?.();
      this.#tellViews();
      return isRefused ? 'refused' : 'saved';
    });
  }

  /** Saves all that was typed, and tells the person of a failure. */
  async flush(): Promise<void> {
    try {
      await this.save();
    } catch (error) {
      this.#failures += 1;
      this.#closeFailure = this.#tell('chart_not_saved_yet');
      this.app.airbrakeNotify({ error, params: { message: 'API error' } });
    }
    this.#schedule();
    if (this.#views.size === 0 && !this.#isPending()) this.#end();
  }

  async #saveAll(): Promise<void> {
    // More may be typed while a write is under way.
    do await this.flush();
    while (this.state.is === 'typed');
  }

  #isPending(): boolean {
    return this.state.is !== 'saved' || this.unfinished !== undefined || Boolean(this.addendum?.text);
  }

  async #write(edit: ChartEdit | undefined): Promise<void> {
    let sent: ChartEdit[] = [];
    let written: HealthDocument | undefined;
    const vault = this.app.getAPI()?.vozezaAPI;
    const write = (current: HealthDocument) => {
      if (written) return this.#writeAgain(sent, written, current);
      sent = [...this.#edits.values()].filter((held) => !isOvertaken(held, current));
      if (edit && isOvertaken(edit, { ...current, ...collectChanges(sent, current) })) throw new Refusal();
      if (edit) sent.push(edit);
      if (sent.length === 0) throw new Refusal();
      const changes = collectChanges(sent, current);
      const version = mergeHealthDocument(current, changes);
      for (const { basis } of sent) basis.push(version);
      return changes;
    };
    written = await vault?.updatePHIDocument(READER, this.#record, write);
    if (!written) throw new Error(langTerm('health_record_not_loaded'));
    for (const [key, held] of this.#edits) {
      const left = settle(held, sent, written);
      if (left) this.#edits.set(key, left);
      else this.#edits.delete(key);
    }
    this.#failures = 0;
  }

  /** Repeats the changes that a colleague's slow save has undone, except where the colleague has changed the same. */
  #writeAgain(sent: ChartEdit[], written: HealthDocument, found: HealthDocument): HealthDocumentChanges {
    const section = sent.find(({ signs }) => signs)?.signs;
    // A signature comes back together with the very notes that it was given for.
    if (section && !found[section]) {
      const { chart, reason, attestations, chart_codes } = written;
      return { chart, reason, attestations, chart_codes, [section]: written[section] };
    }
    const words = sent.filter(({ signs }) => !signs);
    const overtaken = words.filter((one) => isOvertaken(one, found));
    for (const one of overtaken) {
      this.#edits.set(one, one);
      sent.splice(sent.indexOf(one), 1);
    }
    if (overtaken.length > 0) void this.flush();
    return collectChanges(
      words.filter((one) => !overtaken.includes(one)),
      found,
    );
  }

  #listOvertaken(): unknown[] {
    const { stored = {} } = this;
    return [...this.#edits].filter(([, edit]) => isOvertaken(edit, stored)).map(([key]) => key);
  }

  /** An open chart shows what was refused, to be copied from there. Once it was left, a message says so, and it goes. */
  #tellOfRefused(): void {
    if (this.#views.size > 0) return;
    const overtaken = this.#listOvertaken();
    const terms: TermKey[] = overtaken.length > 0 ? ['chart_changes_refused'] : [];
    if (this.#refused?.signs) terms.push('chart_not_signed_by_you');
    this.#tell(...terms);
    for (const key of overtaken) this.#edits.delete(key);
    this.#refused = undefined;
  }

  #tellViews(): void {
    this.#schedule();
    for (const view of this.#views) view();
  }

  /** The message stays on every page until it is closed: the person may have left the chart long ago. */
  #tell(...terms: TermKey[]): (() => unknown) | undefined {
    if (!this.#record || terms.length === 0) return undefined;
    const patient = this.app.getPatientInHand(getMetaEntityId(this.#record) ?? undefined);
    const message = nameFirst(terms.map((term) => langTerm(term)).join(' '), patient);
    return this.app.pushToast({ type: 'error', message, outlastsPages: true, id: this.#toastID });
  }

  #schedule(): void {
    clearTimeout(this.#timer);
    const { state } = this;
    if ('saveIn' in state) this.#timer = setTimeout(() => this.flush(), state.saveIn);
    // A colleague has changed the same while saves were failing, and whoever left the chart has yet to be told.
    else if (state.is === 'refused' && this.#views.size === 0) void this.flush();
    // Added each time, since a sign-out forgets its tasks, and more may be typed before it has ended.
    addPendingUnloadTask(this.#unloadTask);
  }

  #end(): void {
    this.#edits.clear();
    this.view = undefined;
    this.addendum = undefined;
    clearTimeout(this.#timer);
    removePendingUnloadTask(this.#unloadTask);
    this.#stopFollowing();
    const known = this.store.signIn.own(makeDrafts);
    if (known.get(this.documentID) === this) known.delete(this.documentID);
  }
}
