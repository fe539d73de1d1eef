import { holdSession } from '@/platform';
import { type HealthDocument, type ID, mergeMeta, type PHIInput, type SignIn } from '@/store';
import { get, getOrMake, isPromise, noe, now, oneAtATime, sleep } from '@/utils';
import { wasRefused, withRoutes } from '../engines';
import { type HealthDocumentChanges, type MergeOptions, mergeHealthDocument } from './merge-health-document';
import { type VaultAddress, VaultEngine, vaultRoutes } from './vault-engine';

/** How long a document in the store is taken as it is, in milliseconds. */
const STALE_TIME = 120_000;
/** The pauses before each look whether a colleague's save has undone one of this device, in milliseconds. */
const LOOKS = [5_000, 25_000];
/** How long a colleague's save may take, and so undo one that this device has made meanwhile. Milliseconds. */
const SLOWEST_SAVE = 60_000;
/** How many saves a document names: more than are made within a minute. */
const KNOWN_SAVES = 60;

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
  /** The store doesn't hear of what was read. */
  skipStoreUpdate?: boolean;
}

export interface SaveOptions extends MergeOptions {
  /** Changes only the store's copy, which is then `dirty`: the next save writes it. */
  localUpdateOnly?: boolean;
}

/**
 * A function gets the document that the change goes into, so that two quick changes can't undo each other. It is called
 * again, with what was found, where a colleague's slow save has undone the change.
 */
export type Changes = HealthDocumentChanges | ((document: HealthDocument) => HealthDocumentChanges);

type Change = (document: HealthDocument) => HealthDocument;

/** A save of this device. The vault takes whole documents, so a colleague's slow save can bring one without it. */
interface OwnSave {
  /** The document lists it, and so does every version that is made from that document. */
  name: string;
  change: Change;
  /** As of `now()`. */
  at: number;
}

/** What this device does with one document of the vault. */
interface Activity {
  signIn: SignIn | undefined;
  /** Saves wait for each other. */
  inTurn: ReturnType<typeof oneAtATime>;
  saves: OwnSave[];
}

const makeActivities = () => new Map<ID, Activity>();

/** The document vault with what charting needs: documents read once, changed part by part, never overwritten. */
export class VozezaAPIEngine extends withRoutes(VaultEngine, vaultRoutes) {
  /** Whether `getPHIDocument` has more to give than the record's own document. */
  phiDocumentNeedsLoading(
    _reader: DocumentReader,
    record: DocumentReference | null | undefined,
    { force = false }: ReadOptions = {},
  ): boolean {
    if (!record) return false;
    const entry = this.findEntry(record);
    return force || entry.document !== record.document || isDue(entry, STALE_TIME);
  }

  /** The document, or a file's local address, read from the vault when the store's copy is old or missing. */
  async getPHIDocument(
    reader: DocumentReader,
    record: DocumentReference | null | undefined,
    { force = false, staleTime = STALE_TIME, raw = false, skipStoreUpdate = false }: ReadOptions = {},
  ): Promise<unknown> {
    if (!record) return undefined;
    let entry = this.findEntry(record);
    if (!entry.dirty && (force || isDue(entry, staleTime))) {
      reader.trackPHIAccess(entry);
      entry = await this.load(entry, skipStoreUpdate);
    }
    return raw ? entry : entry.document;
  }

  /** Merges changes into the document and writes it, or keeps them here. Answers the merged document. */
  async updatePHIDocument(
    reader: DocumentReader,
    record: DocumentReference | null | undefined,
    changes: Changes,
    { localUpdateOnly = false, ...options }: SaveOptions = {},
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
    if (!localUpdateOnly) return this.save(record, change);
    return this.activityOf(record).inTurn(async () => {
      await this.getPHIDocument(reader, record);
      const entry = this.host.getStore()?.getState().data.phi[keyOf(record)] ?? record;
      // In place: no screen is drawn anew for it.
      return Object.assign(entry, { document: change(entry.document ?? {}), dirty: true }).document;
    });
  }

  private save(record: DocumentReference, change: Change): Promise<HealthDocument> {
    // Read now: a save that waits for its turn is written also after a sign-out.
    const entry = this.findEntry(record);
    const address = this.addressOf(entry);
    const activity = this.activityOf(entry);
    const save = activity.inTurn(async () => {
      const { dirty, document } = this.findEntry(entry);
      const before = dirty ? document : (await this.read(entry, address, activity)).document;
      const name = Math.random().toString(36).slice(2, 10);
      const after = nameSave(change(before ?? {}), name);
      await this.write({ ...address, documentID: keyOf(entry), document: after }, name);
      activity.saves = [...recentOf(activity), { name, change, at: now() }];
      this.tell(entry, activity, { document: after, dirty: false });
      void this.lookAgain(entry, activity);
      return after;
    });
    return holdSession(save);
  }

  /** Where the answer was lost, the vault is asked whether it has the document. */
  private async write(props: Parameters<this['updateDocument']>[0], name: string): Promise<void> {
    try {
      await this.updateDocument(props);
    } catch (failure) {
      if (wasRefused(failure)) throw failure;
      const found = await this.getDocument(props).catch(() => undefined);
      if (!listSaves(found?.document).includes(name)) throw failure;
    }
  }

  /** Saves the last changes again where a colleague's slow save has undone them. */
  private async lookAgain(entry: DocumentReference, activity: Activity): Promise<void> {
    const last = activity.saves.at(-1);
    // A later save looks for this one, too, and a sign-out ends the looking.
    const isOver = () => last !== activity.saves.at(-1) || activity.signIn?.hasEnded;
    for (const wait of LOOKS) {
      await sleep(wait);
      if (isOver()) return;
      const props = { ...this.addressOf(entry), documentID: keyOf(entry) };
      // Without an answer, the next look will do.
      const found = await this.getDocument(props).catch(() => undefined);
      if (isOver()) return;
      if (found && listUndone(found.document, activity).length > 0)
        await this.save(entry, (document) => document).catch(() => undefined);
    }
  }

  /** Several readers share one request. */
  private async load(entry: DocumentReference, skipStoreUpdate: boolean): Promise<DocumentReference> {
    if (isPromise(entry.awaitingData)) return entry.awaitingData as Promise<DocumentReference>;
    const activity = this.activityOf(entry);
    const last = activity.saves.at(-1);
    const tell = (change: PHIInput) => !skipStoreUpdate && this.tell(entry, activity, change);
    const reading = this.read(entry, this.addressOf(entry), activity).then(
      (loaded) => {
        // A save that has ended since the reading began is newer.
        if (last !== activity.saves.at(-1)) return this.findEntry(entry);
        tell(loaded);
        return loaded;
      },
      (error) => {
        // The next reader starts a new load.
        if (last === activity.saves.at(-1)) tell({ awaitingData: true });
        throw error;
      },
    );
    tell({ awaitingData: reading });
    return reading;
  }

  /** What the vault has, with the changes of this device that a colleague's slow save has undone. */
  private async read(entry: DocumentReference, address: VaultAddress, activity: Activity): Promise<PHIInput> {
    const id = keyOf(entry);
    const fileName = entry.fileName || entry.filename;
    if (isFile(entry)) {
      const file = await this.getBlob({ ...address, blobID: id, fileName: fileName || String(id) });
      return file as unknown as PHIInput;
    }
    const found = await this.getDocument({ ...address, documentID: id });
    const document = listUndone(found?.document, activity).reduce(
      (before, { name, change }) => nameSave(change(before), name),
      found?.document ?? {},
    );
    return { ...(found as PHIInput), document };
  }

  private tell(entry: DocumentReference, activity: Activity, change: PHIInput): void {
    const store = this.host.getStore();
    // After a sign-out the answer is dropped.
    if (!store || activity.signIn?.hasEnded) return;
    const item: PHIInput = { ...change, id: keyOf(entry), vaultID: entry.vaultID };
    mergeMeta(entry, item);
    store.dispatch(store.actions.updatePHI(item));
  }

  private activityOf(record: DocumentReference): Activity {
    const signIn = this.host.getStore()?.signIn;
    const activities = signIn?.own(makeActivities) ?? makeActivities();
    return getOrMake(activities, keyOf(record), () => ({ signIn, inTurn: oneAtATime(), saves: [] }));
  }

  /** The record with what the store knows of it, which may be newer. */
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

const recentOf = ({ saves }: Activity) => saves.filter(({ at }) => now() - at < SLOWEST_SAVE);

const listSaves = (document: HealthDocument | null | undefined): string[] =>
  get(document, 'meta.saves') ?? [];

const listUndone = (document: HealthDocument | null | undefined, activity: Activity) =>
  recentOf(activity).filter(({ name }) => !listSaves(document).includes(name));

const nameSave = (document: HealthDocument, name: string): HealthDocument => ({
  ...document,
  meta: { ...(document['meta'] as object), saves: [...listSaves(document), name].slice(-KNOWN_SAVES) },
});

/** An attachment's own id is another one than its file's. */
const keyOf = ({ blob_id, blobID, id, documentID }: DocumentReference): ID =>
  blob_id || blobID || id || documentID || '';

const isFile = ({ blob_id, blobID, fileName, filename }: DocumentReference) =>
  !noe(blob_id) || !noe(blobID) || !noe(fileName) || !noe(filename);

function isDue({ awaitingData, ts }: DocumentReference, staleTime: number): boolean {
  return awaitingData === undefined || Boolean(awaitingData) || now() - (ts ?? 0) > staleTime;
}
