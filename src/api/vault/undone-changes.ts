import type { HealthDocument } from '@/store';
import { calculateObjectDifferences, get, isPlainObject } from '@/utils';
import type { HealthDocumentChanges } from './merge-health-document';

/** A write of this device: the document that the changes went into, and the one with them. */
export interface OwnSave {
  before: HealthDocument;
  after: HealthDocument;
  /** When the vault had it, in milliseconds since the epoch. */
  at: number;
}

/** One value in an own save. */
interface Version {
  before: unknown;
  after: unknown;
  /** The value from before, found again, was brought by a slow save, and by nobody on purpose. */
  isProof: boolean;
}

/** In less time, in milliseconds, nobody reads a change and takes it back. A slow answer may take as long. */
const SHORT_TIME = 3_000;

/** Parts whose members change one by one. Those of any other belong together, as a height and its unit. */
const COLLECTIONS = ['phh', 'attestations', 'chart_codes'];
/** Nothing may slip in under a signature. */
const SIGNED = ['chart', 'reason', 'attestations', 'chart_codes'];

const isSame = (one: unknown, other: unknown) => !calculateObjectDifferences([one], [other]);

/**
 * The vault takes whole documents, so a colleague's slow save can bring the one from before. These changes make
 * again what has been undone that way, and leave alone what others have changed since.
 */
export function findUndone(document: HealthDocument, saves: readonly OwnSave[]): HealthDocumentChanges {
  const signer = document.chartSigner;
  const isSignedSince = signer && !isSame(signer, saves.at(-1)?.after.chartSigner);
  const changes: Record<string, unknown> = {};
  for (const place of new Set(
    saves.flatMap(({ before, after }) => [...listPlaces(before), ...listPlaces(after)]),
  )) {
    const [part = '', name] = place.split('.');
    if (isSignedSince && SIGNED.includes(part)) continue;
    const changedAt = get(document, `meta.${place}.updated_at`, 0);
    const versions = saves.map(({ before, after, at }) => ({
      before: get(before, place),
      after: get(after, place),
      isProof: changedAt < at + SHORT_TIME,
    }));
    const found = get(document, place);
    const value = restore(found, versions);
    if (isSame(value, found)) continue;
    changes[part] = name ? { ...(changes[part] as object), [name]: value } : value;
  }
  return changes;
}

/** "vitals", "phh.allergies" … */
const listPlaces = ({ meta, ...parts }: HealthDocument): string[] =>
  Object.entries(parts).flatMap(([part, value]) =>
    COLLECTIONS.includes(part) && isPlainObject(value)
      ? Object.keys(value).map((name) => `${part}.${name}`)
      : part,
  );

function restore(found: unknown, versions: readonly Version[]): unknown {
  const own = versions.filter(({ before, after }) => !isSame(before, after));
  const wanted = own.at(-1)?.after;
  if (own.length === 0 || isSame(found, wanted)) return found;
  if (!Array.isArray(wanted))
    return own.some(({ before, isProof }) => isProof && isSame(before, found)) ? wanted : found;
  const items = nameItems(found);
  const lists = own.map((list) => ({
    ...list,
    before: nameItems(list.before),
    after: nameItems(list.after),
  }));
  return [...new Set([...items.keys(), ...nameItems(wanted).keys()])]
    .map((name) =>
      restore(
        items.get(name),
        lists.map((list) => ({ ...list, before: list.before.get(name), after: list.after.get(name) })),
      ),
    )
    .filter((item) => item !== undefined);
}

/** The items of a list, each by what tells it from the others. */
function nameItems(list: unknown): Map<string, unknown> {
  const items = new Map<string, unknown>();
  for (const item of Array.isArray(list) ? list : []) {
    let name = String(get(item, 'label') ?? get(item, 'id') ?? JSON.stringify(item));
    while (items.has(name)) name += '+';
    items.set(name, item);
  }
  return items;
}
