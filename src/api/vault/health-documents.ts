import { holdSession } from '@/platform';
import { type HealthDocument, type ID, mergeMeta, type PHIInput } from '@/store';
import { getOrMake, noe, now, sleep } from '@/utils';
import { wasRefused, withRoutes } from '../engines';
import { type HealthDocumentChanges, type MergeOptions, mergeHealthDocument } from './merge-health-document';
import { hasSave, nameSave, type OwnSave, restore, saysMore } from './undone-changes';
import { type VaultAddress, VaultEngine, vaultRoutes } from './vault-engine';

/** How long a document in the store is taken as it is, in milliseconds. */
const STALE_TIME = 120_000;
/** How long a copy with changes is written as it stands. Later on, others may have written as well. */
const COPY_TIME = 2_000;
/** Each look at a document that is on the screen is noted as a reading of it, so one does for all who show it. */
const LOOK_TIME = 5_000;
/**
 * The pauses before each look for what was saved here, in milliseconds. Each is noted as a reading of the record, so there
 * are few: one for a colleague's save of the usual slowness, one for nearly all others.
 */
const LOOKS = [5_000, 25_000];
const SLOWEST_SAVE = 60_000;

/** The component that asks. */
export interface DocumentReader {
  /** Notes for the audit that someone reads the record. */
  trackPHIAccess(record: unknown): unknown;
}

/** Names a document, or a file by its blob id: the store's entry, an attachment with its vault … */
export interface DocumentReference extends PHIInput {
  blobID?: ID | null;
  ts?: number;
}

export interface ReadOptions {
  /** Reads the vault however fresh the store's copy is. */
  force?: boolean;
  staleTime?: number;
  /** Answers the whole entry in place of its document. */
  raw?: boolean;
  /**
   * Reads a copy for changing it: the store doesn't hear of it, and changes saved with `localUpdateOnly`
   * collect in it until a save writes them all at once.
   */
  skipStoreUpdate?: boolean;
}

export interface SaveOptions extends MergeOptions {
  /** Keeps the change here, for a later save to write. */
  localUpdateOnly?: boolean;
  onLeftOut?: OwnSave['onLeftOut'];
}

/** A function gets the document that the change goes into, so that two quick changes can't undo each other. */
export type Changes = HealthDocumentChanges | ((document: HealthDocument) => HealthDocumentChanges);

type Change = (document: HealthDocument) => HealthDocument;

/** A document with changes that the vault doesn't have yet, or read for making some. */
interface HeldCopy {
  document: HealthDocument;
  changes: Change[];
  /** Milliseconds since the epoch. */
  readAt: number;
}

/** What goes on with one document of the vault. */
interface Activity {
  /** The running load. All who want the document wait for it. */
  load?: Promise<PHIInput>;
  /** When that began, or the one before it, as of `now()`. */
  askedAt: number;
  copy?: HeldCopy;
  /** The saves, one after another. */
  saving: Promise<unknown>;
  /** How often it was saved: what was read before that is out of date. */
  saves: number;
  /** What was saved here lately, which a colleague's slow save may still undo. With the time, as of `now()`. */
  recent: (OwnSave & { at: number })[];
}

/** The document vault with what charting needs: documents read once, changed part by part, never overwritten. */
export class VozezaAPIEngine extends withRoutes(VaultEngine, vaultRoutes) {
  private activities = new Map<ID, Activity>();

  /** At sign-out: nothing of the last person's documents stays here. */
  forgetDocuments(): void {
    this.activities = new Map();
  }

  /** The copy that collects changes; nothing when the store's entry says it all. */
  getHeldDocument(record: DocumentReference | null | undefined): HealthDocument | undefined {
    return record ? this.activityOf(record).copy?.document : undefined;
  }

  /** Whether `getPHIDocument` has more to give than the record's own document. */
  phiDocumentNeedsLoading(
    _reader: DocumentReader,
    record: DocumentReference | null | undefined,
    { force = false }: ReadOptions = {},
  ): boolean {
    if (!record) return false;
    const entry = this.findEntry(record);
    const hasNewer = Boolean(this.getHeldDocument(record)) || entry.document !== record.document;
    return force || hasNewer || isDue(entry, STALE_TIME);
  }

  /** The document, or a file's local address, read from the vault when the store's copy is old or missing. */
  async getPHIDocument(
    reader: DocumentReader,
    record: DocumentReference | null | undefined,
    { force = false, staleTime = STALE_TIME, raw = false, skipStoreUpdate = false }: ReadOptions = {},
  ): Promise<unknown> {
    if (!record) return undefined;
    const { copy } = this.activityOf(record);
    let entry = this.findEntry(record);
    if (copy && copy.changes.length > 0) entry = { ...entry, document: copy.document, dirty: true };
    if (!entry.dirty && (force || copy || isDue(entry, staleTime))) {
      entry = await this.load(reader, entry, skipStoreUpdate);
    }
    return raw ? entry : entry.document;
  }

  /** Looks whether a document has changed. Only then the store hears of it, and screens are drawn anew. */
  async followPHIDocument(reader: DocumentReader, record: DocumentReference): Promise<void> {
    const entry = this.findEntry(record);
    const activity = this.activityOf(record);
    // Whoever changes it tells of it, and several components may show the same.
    if (entry.dirty || activity.copy?.changes.length || getAge(activity.askedAt) < LOOK_TIME) return;
    reader.trackPHIAccess(entry);
    // Without an answer, the next look will do.
    const found = await this.readOnce(entry, activity).catch(() => undefined);
    if (found?.document && saysMore(found.document, entry.document ?? {})) this.tell(entry, activity, found);
  }

  /** Merges changes into the document and writes it, or keeps them here. Answers the merged document. */
  async updatePHIDocument(
    reader: DocumentReader,
    record: DocumentReference | null | undefined,
    changes: Changes,
    { localUpdateOnly = false, onLeftOut, ...options }: SaveOptions = {},
  ): Promise<HealthDocument | undefined> {
    if (!record) return undefined;
    const user = this.getMasterUser();
    const change: Change = (document) =>
      mergeHealthDocument(
        document,
        typeof changes === 'function' ? changes(document) : changes,
        options,
        user,
      );

    const activity = this.activityOf(record);
    if (localUpdateOnly) {
      while (!activity.copy) await this.openCopy(reader, record, activity);
      // No waiting from here on: a save that ends meanwhile would let go of the copy.
      activity.copy.changes.push(change);
      activity.copy.document = change(activity.copy.document);
      return activity.copy.document;
    }
    return this.saveInTurn(reader, record, activity, change, onLeftOut);
  }

  private saveInTurn(
    reader: DocumentReader,
    record: DocumentReference,
    activity: Activity,
    change: Change,
    onLeftOut?: OwnSave['onLeftOut'],
  ) {
    // Taken now: whoever signs out while a save waits for its turn has still written it.
    const address = this.addressOf(this.findEntry(record));
    const save = activity.saving.then(async () => {
      const own = await this.save(reader, record, address, activity, change);
      activity.recent = [...recentOf(activity), { ...own, onLeftOut, at: now() }];
      void this.lookAgain(reader, record, activity);
      return own.after;
    });
    activity.saving = save.catch(() => undefined);
    return holdSession(save);
  }

  /** Makes the last changes again that a colleague's slow save has undone. */
  private async lookAgain(reader: DocumentReader, record: DocumentReference, activity: Activity) {
    const { saves } = activity;
    // The next save looks for both, and the next person on this device has no business with it.
    const isOver = () => saves !== activity.saves || this.activities.get(keyOf(record)) !== activity;
    for (const wait of LOOKS) {
      await sleep(wait);
      if (isOver()) return;
      const entry = this.findEntry(record);
      reader.trackPHIAccess(entry);
      // The store doesn't hear of it: a screen that is typed in would be drawn anew. Without an answer, the next look will do.
      const found = await this.read(entry, this.addressOf(entry), activity).catch(() => undefined);
      if (isOver()) return;
      if (found?.document && saysMore(restore(found.document, recentOf(activity)), found.document))
        await this.saveInTurn(reader, record, activity, (restored) => restored).catch(() => undefined);
    }
  }

  private async openCopy(reader: DocumentReader, record: DocumentReference, activity: Activity) {
    const { saves } = activity;
    const document = (await this.getPHIDocument(reader, record, { skipStoreUpdate: true })) as HealthDocument;
    if (saves === activity.saves) activity.copy ??= copyOf(document);
  }

  private async save(
    reader: DocumentReader,
    record: DocumentReference,
    address: VaultAddress,
    activity: Activity,
    change: Change,
  ): Promise<OwnSave> {
    const entry = this.findEntry(record);
    const { copy } = activity;
    const written = [...(copy?.changes ?? [])];
    let held: HealthDocument;
    if (copy && written.length > 0 && now() - copy.readAt < COPY_TIME) held = copy.document;
    else if (entry.dirty) held = applyAll(written, entry.document);
    else {
      reader.trackPHIAccess(entry);
      const { document } = await this.read(entry, address, activity);
      held = applyAll(written, restore(document ?? {}, recentOf(activity)));
    }
    const document = nameSave(change(held), Math.random().toString(36).slice(2, 10));
    await this.write(keyOf(entry), address, document);
    activity.saves += 1;
    // What was changed here in the meantime goes on top of what the vault has now.
    const later = (activity.copy?.changes ?? []).filter((item) => !written.includes(item));
    activity.copy = later.length > 0 ? copyOf(document, later) : undefined;
    this.tell(entry, activity, { document, dirty: false });
    return { before: held, after: document };
  }

  /** Where the answer was lost, the vault is asked whether it has the document. */
  private async write(documentID: ID, address: VaultAddress, document: HealthDocument): Promise<void> {
    try {
      await this.updateDocument({ ...address, documentID, document });
    } catch (failure) {
      if (wasRefused(failure)) throw failure;
      const found = await this.getDocument({ ...address, documentID }).catch(() => undefined);
      if (!hasSave(found?.document ?? {}, { after: document })) throw failure;
    }
  }

  private async load(reader: DocumentReader, entry: DocumentReference, skipStoreUpdate: boolean) {
    const activity = this.activityOf(entry);
    const isRunning = activity.load !== undefined;
    const load = this.readOnce(entry, activity);
    if (!isRunning && !skipStoreUpdate) this.tell(entry, activity, { awaitingData: load });
    reader.trackPHIAccess(entry);
    try {
      const loaded = await load;
      if (!activity.copy?.changes.length) {
        activity.copy = skipStoreUpdate ? copyOf(loaded.document) : undefined;
      }
      if (!skipStoreUpdate) this.tell(entry, activity, loaded);
      return loaded;
    } catch (error) {
      // Whoever asks next starts a new load.
      if (!skipStoreUpdate) this.tell(entry, activity, { awaitingData: true });
      throw error;
    }
  }

  /**
   * Whoever asks while it is on its way gets the same. What a colleague's slow save has undone is in it: it will be made
   * again, and would then be taken for somebody else's change.
   */
  private readOnce(entry: DocumentReference, activity: Activity): Promise<PHIInput> {
    if (activity.load) return activity.load;
    activity.askedAt = now();
    activity.load = this.read(entry, this.addressOf(entry), activity)
      .then((found) =>
        found.document ? { ...found, document: restore(found.document, recentOf(activity)) } : found,
      )
      .finally(() => {
        activity.load = undefined;
      });
    return activity.load;
  }

  private async read(entry: DocumentReference, address: VaultAddress, activity: Activity): Promise<PHIInput> {
    const { saves } = activity;
    const id = keyOf(entry);
    const fileName = entry.fileName || entry.filename;
    const loaded = isFile(entry)
      ? await this.getBlob({ ...address, blobID: id, fileName: fileName || String(id) })
      : await this.getDocument({ ...address, documentID: id });
    // Saved while it was on its way: what came may be the document from before.
    return saves === activity.saves ? (loaded as PHIInput) : this.read(entry, address, activity);
  }

  private tell(entry: DocumentReference, activity: Activity, change: PHIInput): void {
    const store = this.host.getStore();
    // After a sign-out the answer is for nobody.
    if (!store || this.activities.get(keyOf(entry)) !== activity) return;
    const item: PHIInput = { ...change, id: keyOf(entry), vaultID: entry.vaultID };
    mergeMeta(entry, item);
    store.dispatch(store.actions.updatePHI(item));
  }

  private activityOf(record: DocumentReference): Activity {
    return getOrMake(this.activities, keyOf(record), () => ({
      saving: Promise.resolve(),
      saves: 0,
      askedAt: 0,
      recent: [],
    }));
  }

  /** What the store knows of the record by now, which may be more than the record tells. */
  private findEntry(record: DocumentReference): DocumentReference {
    const stored = this.host.getStore()?.getState().data.phi[keyOf(record)];
    const entry = { ...record, ...stored, vaultID: stored?.vaultID || record.vaultID };
    mergeMeta(record, entry);
    mergeMeta(stored, entry);
    return entry;
  }

  private getMasterUser() {
    const store = this.host.getStore();
    return store?.selectors.getMasterUser(store.getState());
  }

  private addressOf({ vaultID }: DocumentReference): VaultAddress {
    return { vaultID: vaultID ?? '', vaultAccessToken: this.getMasterUser()?.vault_access_token };
  }
}

const recentOf = ({ recent }: Activity) => recent.filter(({ at }) => now() - at < SLOWEST_SAVE);

const copyOf = (document: HealthDocument | null | undefined, changes: Change[] = []): HeldCopy => ({
  document: applyAll(changes, document),
  changes,
  readAt: now(),
});

const applyAll = (changes: readonly Change[], document: HealthDocument | null | undefined) =>
  changes.reduce((before, apply) => apply(before), document ?? {});

/** An attachment's own id is another one than its file's. */
const keyOf = ({ blob_id, blobID, id, documentID }: DocumentReference): ID =>
  blob_id || blobID || id || documentID || '';

const isFile = ({ blob_id, blobID, fileName, filename }: DocumentReference) =>
  !noe(blob_id) || !noe(blobID) || !noe(fileName) || !noe(filename);

/** What seems to come from the future is old as well: the clock was set back. */
const getAge = (time: number) => Math.abs(now() - time);

function isDue({ awaitingData, ts }: DocumentReference, staleTime: number): boolean {
  return awaitingData === undefined || Boolean(awaitingData) || getAge(ts ?? 0) > staleTime;
}
