import moment from 'moment';
import { langTerm } from '@/language';
import type { HealthDocument } from '@/store';
import { get } from '@/utils';
import { type ListItem, labelOf } from './selectable-items-list/items';

/** The single entry of a list when the patient has none of these. An empty list means some, not named yet. */
export const NO_ITEMS = 'none';

/** The entries of one list of the health history. */
export function readHealthList(document: HealthDocument | null | undefined, key: string): ListItem[] {
  const stored = document?.phh?.[key];
  const items: ListItem[] = Array.isArray(stored) ? stored : [];
  return items.filter((item) => item != null && labelOf(item).toLowerCase() !== NO_ITEMS);
}

/** Why a list is empty; nothing where the patient has said that there are none. */
export function describeGap(document: HealthDocument | null | undefined, key: string): string | undefined {
  const stored = document?.phh?.[key];
  if (!Array.isArray(stored)) return langTerm('health_list_not_asked');
  return stored.length === 0 ? langTerm('health_list_unnamed') : undefined;
}

export function compareLists(before: readonly ListItem[], after: readonly ListItem[]) {
  const without = (items: readonly ListItem[], others: readonly ListItem[]) =>
    items.map(labelOf).filter((text) => !others.some((other) => labelOf(other) === text));
  return { added: without(after, before), removed: without(before, after) };
}

/** When this part of the health history was last changed; nothing when it never was. */
export function describeLastUpdate(
  document: HealthDocument | null | undefined,
  key: string,
): string | undefined {
  const stamp = get<number>(document, `meta.phh.${key}.updated_at`);
  if (!stamp) return undefined;
  return langTerm('last_updated', { date: moment(stamp).format('L'), time: moment(stamp).format('LT') });
}
