import { type HealthDocumentChanges, mergeHealthDocument } from '@/api';
import type { ApplicationServices } from '@/framework';
import { langTerm, type TermKey } from '@/language';
import { addPendingUnloadTask, removePendingUnloadTask } from '@/platform';
import { getMetaEntityId, type HealthDocument, type ID, type PHIRecord, type Store } from '@/store';
import { getOrMake, oneAtATime } from '@/utils';
import { type ChartEdit, isOvertaken } from './chart-document';
import { type Addendum, type ChartView, isFilledIn } from './chart-views';
import { type DraftState, settle, stateOf, typeOn } from './draft-state';

export type DraftHost = Pick<
  ApplicationServices,
  'getAPI' | 'pushToast' | 'trackPHIAccess' | 'airbrakeNotify' | 'sayWhose' | 'getPatientInHand'
>;

/** "refused": somebody else has changed what would have been replaced. */
export type SaveOutcome = 'saved' | 'refused';

/** Ends a write from within, once the vault's copy turns out to leave nothing to write. */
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
  /** By the answer that they go into. */
  readonly #edits = new Map<unknown, ChartEdit>();
  readonly #views = new Set<() => void>();
  readonly #inTurn = oneAtATime();
  readonly #stopFollowing: () => void;
  readonly #unloadTask = Object.assign(Promise.resolve(), {
    onBeforeUnload: () => this.#saveAll(),
    isPending: () => this.#isPending(),
  });
  /** An edit with its own Save that was refused when the chart was last read. */
  #refused: ChartEdit | undefined;
  #failures = 0;
  #timer: ReturnType<typeof setTimeout> | undefined;
  #closeFailure: (() => unknown) | undefined;

  /** Last opened in place of the answers. It waits here, as when the call ends under the provider's fingers. */
  view: ChartView | undefined;
  addendum: Addendum | undefined;

  /** The one draft of that document, for whoever `watch`es it next. */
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
    return { ...stored, ...collectChanges(this.#edits.values(), stored) };
  }

  get state(): DraftState {
    return stateOf([...this.#edits.values()], this.stored ?? {}, this.#failures);
  }

  /** Words of somebody else stand where some of the person's own should go. */
  get isStale(): boolean {
    return Boolean(this.#refused) || this.#listOvertaken().length > 0;
  }

  /** The view, when something was entered there that isn't stored. */
  get unfinished(): ChartView | undefined {
    return this.view && isFilledIn(this.view) ? this.view : undefined;
  }

  /** The view hears of every change but a keystroke. Answers the function that leaves the chart, and saves it. */
  watch(view: () => void): () => void {
    if (this.#views.size === 0) this.#refused = undefined;
    this.#views.add(view);
    this.#schedule();
    return () => {
      this.#views.delete(view);
      void this.flush();
    };
  }

  /** Keeps the edit in place of the one before it under that key, and saves when the typing pauses. */
  hold(key: string, edit: ChartEdit): void {
    this.#edits.set(key, typeOn(this.#edits.get(key), edit));
    this.#schedule();
  }

  /** Reads what others have written. When that fails, so does the next write, and says so. */
  async refresh(): Promise<void> {
    // The person has seen since what the refusal was about, and may sign that.
    if (this.#refused) {
      this.#refused = undefined;
      this.#tellViews();
    }
    const vault = this.app.getAPI()?.vozezaAPI;
    await vault?.getPHIDocument(this.app, this.#record, { force: true }).catch(() => undefined);
  }

  /** Writes what is held, and the edit with it. An edit that was refused or has failed isn't kept. */
  save(edit?: ChartEdit): Promise<SaveOutcome> {
    return this.#inTurn(async () => {
      this.#refused = undefined;
      try {
        if (edit || 'saveIn' in this.state) await this.#write(edit);
      } catch (error) {
        if (!(error instanceof Refusal)) throw error;
        await this.refresh();
        this.#refused = edit;
        // In the open chart a notice tells of it.
        if (edit?.signs && this.#views.size === 0) this.#tell('chart_not_signed_by_you');
      }
      this.#tellViews();
      return this.#refused || (!edit && this.isStale) ? 'refused' : 'saved';
    });
  }

  /** Saves what is held. The person hears of a failure, and of a refusal once the chart has been left. */
  async flush(): Promise<void> {
    try {
      await this.save();
    } catch (error) {
      this.#failures += 1;
      this.#closeFailure = this.#tell('chart_not_saved_yet');
      this.app.airbrakeNotify({ error, params: { message: 'API error' } });
    }
    if (this.#views.size === 0) this.#dropOvertaken();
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
    written = await vault?.updatePHIDocument(this.app, this.#record, write);
    if (!written) throw new Error(langTerm('health_record_not_loaded'));
    for (const [key, held] of this.#edits) {
      const left = settle(held, sent, written);
      if (left) this.#edits.set(key, left);
      else this.#edits.delete(key);
    }
    this.#failures = 0;
    this.#closeFailure?.();
  }

  /** The changes that a colleague's slow save has undone. What that has changed as well is held again, to be refused. */
  #writeAgain(sent: ChartEdit[], written: HealthDocument, found: HealthDocument): HealthDocumentChanges {
    const section = sent.find(({ signs }) => signs)?.signs;
    // A signature comes back with what was signed, and nothing slips in under it.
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

  /** Their text stays for as long as it is on a screen, from where it can be copied. */
  #dropOvertaken(): void {
    const keys = this.#listOvertaken();
    if (keys.length > 0) this.#tell('chart_changes_refused');
    for (const key of keys) this.#edits.delete(key);
  }

  #tellViews(): void {
    this.#schedule();
    for (const view of this.#views) view();
  }

  /** Wherever the person is by now. */
  #tell(term: TermKey): (() => unknown) | undefined {
    if (!this.#record) return undefined;
    const patient = this.app.getPatientInHand(getMetaEntityId(this.#record) ?? undefined);
    const message = this.app.sayWhose(langTerm(term), patient);
    return this.app.pushToast({ type: 'error', message, outlastsPages: true });
  }

  #schedule(): void {
    clearTimeout(this.#timer);
    const { state } = this;
    if ('saveIn' in state) this.#timer = setTimeout(() => this.flush(), state.saveIn);
    // Each time: a sign-out forgets the tasks that it has run, and more may be typed before it has ended.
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
