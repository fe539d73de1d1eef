import type { Changes, ReadOptions, SaveOptions } from '@/api';
import type { HealthDocument, ID, LoadOptions, Visit } from '@/store';
import { loadVisitIntoSession } from '@/store';
import { ComponentActions } from './component-actions';

/** How to read or to save a document. */
export interface DocumentOptions extends ReadOptions, SaveOptions {
  /** The awaiting state while it loads, "data" when not given; false for none. */
  awaitingState?: string | false;
}

/** A record that may name a document or a file in the vault. */
export interface VaultRecord {
  vaultID?: string | null;
  id?: ID | null;
  documentID?: ID | null;
  blobID?: ID | null;
  blob_id?: ID | null;
  document?: HealthDocument | null;
}

function isInVault(record: VaultRecord | null | undefined): record is VaultRecord {
  return Boolean(record?.vaultID && (record.id || record.documentID || record.blobID || record.blob_id));
}

/** Health documents, and the visit that a person works with. */
export class ComponentDocuments<P = {}, S = {}> extends ComponentActions<P, S> {
  /** The document of the record, loaded from the vault when the held copy is missing or old. */
  async getHealthDocument(
    record: VaultRecord | null | undefined,
    options: DocumentOptions = {},
  ): Promise<HealthDocument | null | undefined> {
    if (!isInVault(record)) return undefined;
    if (!this.vozezaAPI('phiDocumentNeedsLoading', this, record, options)) return record.document;
    const read = () => this.vozezaAPI('getPHIDocument', this, record, options);
    return (await this._runWaiting(options, read)) as HealthDocument | undefined;
  }

  /** Merges the changes into the document and writes it back. */
  async updateHealthDocument(
    record: VaultRecord | null | undefined,
    changes?: Changes | null,
    options: DocumentOptions = {},
  ) {
    if (!isInVault(record)) return undefined;
    return this._runWaiting(options, () =>
      this.vozezaAPI('updatePHIDocument', this, record, changes ?? {}, options),
    );
  }

  loadVisitIntoSession(visit: Visit, options: LoadOptions = {}) {
    const load = () => loadVisitIntoSession.call(this, visit, options);
    return options.awaitingState === false ? load() : this.waitOn(options.awaitingState ?? 'data', load);
  }

  /** Runs the work under an awaiting state. Work without one that fails is tried once more, with "data". */
  async _runWaiting<T>(
    { awaitingState = 'data' }: DocumentOptions,
    run: () => T | PromiseLike<T>,
  ): Promise<T> {
    if (awaitingState !== false) return this.waitOn(awaitingState, run);
    try {
      return await run();
    } catch {
      return this.waitOn('data', run);
    }
  }
}
