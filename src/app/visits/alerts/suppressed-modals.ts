import { storage } from '@/platform';
import type { ID } from '@/store';

const KEY = '_rarezeSuppressedModals';
/** How many answers are kept: those to visits long past are of no use. */
const MAX_KEPT = 100;

const entryOf = (visitID: ID, modal: string) => `${visitID}/${modal}`;
const read = async () => (await storage.getValue<string[]>(KEY)) ?? [];

/** Remembers that the person doesn't want to be asked again about this visit. */
export async function suppressModal(visitID: ID | undefined, modal: string): Promise<void> {
  if (visitID === undefined) return;
  const entry = entryOf(visitID, modal);
  const others = (await read()).filter((other) => other !== entry);
  await storage.setValue(KEY, [...others, entry].slice(-MAX_KEPT));
}

export async function isModalSuppressed(visitID: ID | null | undefined, modal: string): Promise<boolean> {
  return visitID != null && (await read()).includes(entryOf(visitID, modal));
}
