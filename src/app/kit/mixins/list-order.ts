import { getOrMake } from '@/utils';
import type { ListSection } from '../list/list';
import type { ItemID } from './data-source-types';

/** Who belongs to a list, as the service has said. */
export interface ListOrder {
  /** From the first place on. */
  ids: readonly ItemID[];
  /** How many places the service has been asked about; more of them are read as the end comes near. */
  reach: number;
  /** Those who were only named: their records are still to be read. */
  unread: ReadonlySet<string>;
}

/** Some places in a row, and who stands there. */
interface Page {
  offset: number;
  limit: number;
  ids: readonly ItemID[];
}

/** Keeps the room of a row whose record is still to be read. */
export class AwaitedItem {
  constructor(
    readonly id: ItemID,
    readonly place: number,
  ) {}
}

type Items = Readonly<Record<string, unknown>>;

const NONE: ReadonlySet<string> = new Set();

// The service writes the same id as a number here and as a text there.
const distinct = (ids: readonly ItemID[]) => [...new Map(ids.map((id) => [String(id), id])).values()];

/** The order anew, from its first place on. With `known` the service has sent no records. */
export function startOrder({ limit, ids }: Page, known?: Items): ListOrder {
  const unread = known ? new Set(ids.map(String).filter((id) => !(id in known))) : NONE;
  return { ids: distinct(ids), reach: limit, unread };
}

/** The order with a page whose records have come. It doesn't fit when people have come or gone since the pages around it. */
export function addPage(order: ListOrder, { offset, limit, ids }: Page): { order: ListOrder; fits: boolean } {
  // Some pages bring more or fewer ids than they have places.
  const start = offset < order.reach ? offset : order.ids.length;
  const before = order.ids.slice(0, start);
  const there = order.ids.slice(start, start + limit).map(String);
  const after = order.ids.slice(start + limit);
  const elsewhere = new Set([...before, ...after].map(String));
  const named = ids.map(String);
  const read = new Set([...there, ...named]);
  return {
    order: {
      ids: distinct([...before, ...ids, ...after]),
      reach: Math.max(order.reach, offset + limit),
      unread: new Set([...order.unread].filter((id) => !read.has(id))),
    },
    fits: there.every((id, index) => id === named[index]) && !named.some((id) => elsewhere.has(id)),
  };
}

/** The list's rows: the items in the service's order. One who has left the items has left the list. */
export const listRows = ({ ids, unread }: ListOrder, items: Items): unknown[] =>
  ids.flatMap((id, place) => {
    const key = String(id);
    if (key in items) return [items[key]];
    return unread.has(key) ? [new AwaitedItem(id, place)] : [];
  });

/** True when items have come or gone since these ids were read, or may stand in another order. */
export function differsFrom(
  ids: readonly ItemID[],
  before: Items,
  now: Items,
  hasMoved: (item: unknown, former: unknown) => boolean,
): boolean {
  const named = new Set(ids.map(String));
  return (
    Object.keys(now).some((id) => (id in before ? hasMoved(now[id], before[id]) : !named.has(id))) ||
    Object.keys(before).some((id) => !(id in now) && named.has(id))
  );
}

/** The items in their sections. Who is awaited stands behind the item before them, whatever section they belong to. */
export function groupRows(
  rows: readonly unknown[],
  group: (items: readonly unknown[]) => readonly ListSection[],
): readonly ListSection[] {
  const followers = new Map<unknown, AwaitedItem[]>();
  const items: unknown[] = [];
  for (const row of rows) {
    if (row instanceof AwaitedItem) getOrMake(followers, items.at(-1), () => []).push(row);
    else items.push(row);
  }
  const sections = group(items);
  if (followers.size === 0) return sections;
  const first = followers.get(undefined);
  return [
    ...(first ? [{ data: first }] : []),
    ...sections.map((section) => ({
      ...section,
      data: section.data.flatMap((item) => [item, ...(followers.get(item) ?? [])]),
    })),
  ];
}
