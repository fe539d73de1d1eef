import type { HealthDocument } from '@/store';
import { calculateObjectDifferences, get, isPlainObject, noe } from '@/utils';

/** A write of this device: the document that the changes went into, and the one with them. */
export interface OwnSave {
  before: HealthDocument;
  after: HealthDocument;
  /** Hears that the changes stay out, since a colleague has signed the chart without them. */
  onLeftOut?(): void;
}

/** More saves than a minute has. */
const KNOWN_SAVES = 60;

/** What changes member by member. The members of anything else belong together, as a height and its unit. */
const COLLECTIONS = /^(\.(phh|attestations|chart_codes|meta.*))?$/;
/** Nothing may slip in under a signature. */
const SIGNED = ['chart', 'reason', 'attestations', 'chart_codes', 'chartSigner'];

const isSame = (one: unknown, other: unknown) => !calculateObjectDifferences([one], [other]);

const listSaves = (document: HealthDocument): string[] => get(document, 'meta.saves') ?? [];

/** Each save leaves its name in the document, and so in all that is made from it. */
export const nameSave = (document: HealthDocument, name: string): HealthDocument => ({
  ...document,
  meta: { ...(document['meta'] as object), saves: [...listSaves(document), name].slice(-KNOWN_SAVES) },
});

export const hasSave = (document: HealthDocument, { after }: Pick<OwnSave, 'after'>): boolean =>
  listSaves(document).includes(listSaves(after).at(-1)!);

/**
 * The vault takes whole documents, so a colleague's slow save can bring one that was made from the one before. This is
 * the document with the changes that it lacks; what others have changed as well stays as they have it.
 */
export const restore = (document: HealthDocument, saves: readonly OwnSave[]): HealthDocument =>
  saves.filter((save) => !hasSave(document, save)).reduce(makeAgain, document);

/** Whether the documents differ in more than when and by whom they were changed. */
export const saysMore = ({ meta: _, ...one }: HealthDocument, { meta, ...other }: HealthDocument): boolean =>
  !isSame(one, other);

function makeAgain(found: HealthDocument, save: OwnSave): HealthDocument {
  const { before, after } = save;
  const carried = carry(found, before, after) as HealthDocument;
  if (isSame(found.chartSigner, after.chartSigner)) return carried;
  const pick = (document: HealthDocument) => Object.fromEntries(SIGNED.map((part) => [part, document[part]]));
  // A signature of this device's own comes back with what was signed, and with nothing else.
  if (!found.chartSigner)
    return { ...carried, ...pick(after), meta: { ...(carried['meta'] as object), saves: listSaves(after) } };
  if (saysMore(pick(carried), pick(found))) {
    save.onLeftOut?.();
    // Once is enough.
    save.onLeftOut = undefined;
  }
  return { ...carried, ...pick(found) };
}

/** Makes the change from `before` to `after` in what was found, where that still says what it said before. */
function carry(found: unknown, before: unknown, after: unknown, place = ''): unknown {
  if (isSame(before, after)) return found;
  if (Array.isArray(after)) {
    const [items, old, own] = [found, before, after].map(nameItems) as [Items, Items, Items];
    return [...new Set([...items.keys(), ...own.keys()])]
      .map((name) => carry(items.get(name), old.get(name), own.get(name), `${place}[]`))
      .filter((item) => item !== undefined);
  }
  if (COLLECTIONS.test(place) && isPlainObject(found) && isPlainObject(after)) {
    const names = Object.keys({ ...found, ...after });
    const memberOf = (record: unknown, name: string) => (isPlainObject(record) ? record[name] : undefined);
    return Object.fromEntries(
      names.map((name) => [
        name,
        carry(found[name], memberOf(before, name), after[name], `${place}.${name}`),
      ]),
    );
  }
  return isSame(found, before) || (isUnanswered(found) && isUnanswered(before)) ? after : found;
}

/** The first save of a chart lists every question: one without an answer says no more than one that isn't listed. */
const isUnanswered = (item: unknown) =>
  item === undefined || (isPlainObject(item) && 'value' in item && noe(item['value']));

type Items = Map<string, unknown>;

/** The items of a list, each by what tells it from the others. */
function nameItems(list: unknown): Items {
  const items: Items = new Map();
  for (const item of Array.isArray(list) ? list : []) {
    let name = String(get(item, 'label') ?? get(item, 'id') ?? JSON.stringify(item));
    while (items.has(name)) name += '+';
    items.set(name, item);
  }
  return items;
}
