/*
 * Keeps documents and files in memory, grouped in one safe per vault id. `create` has to come
 * first: in an unknown vault reads give undefined, and additions store nothing though they still
 * return an id.
 */
import { code } from '../core/codes';
import type { Fields } from '../core/tables';

export interface Blob {
  filename: string;
  type: string;
  bytes: Uint8Array<ArrayBuffer>;
}

interface Safe {
  documents: Map<string, Fields>;
  blobs: Map<string, Blob>;
}

/** Health documents and files, kept apart from all other records. */
export class Vault {
  readonly #safes = new Map<string, Safe>();

  create(): string {
    const id = `D-${code(20).toLowerCase()}`;
    this.#safes.set(id, { documents: new Map(), blobs: new Map() });
    return id;
  }

  add(vault: string, document: Fields): string {
    const id = code(20).toLowerCase();
    this.#safes.get(vault)?.documents.set(id, document);
    return id;
  }

  read(vault: string, id: string): Fields | undefined {
    return this.#safes.get(vault)?.documents.get(id);
  }

  /**
   * Replaces the whole document, merging no fields. An unused id would be filled as well, which is
   * why the PATCH route reads the document first.
   */
  write(vault: string, id: string, document: Fields): void {
    this.#safes.get(vault)?.documents.set(id, document);
  }

  keep(vault: string, blob: Blob): string {
    const id = code(20).toLowerCase();
    this.#safes.get(vault)?.blobs.set(id, blob);
    return id;
  }

  file(vault: string, id: string): Blob | undefined {
    return this.#safes.get(vault)?.blobs.get(id);
  }
}
