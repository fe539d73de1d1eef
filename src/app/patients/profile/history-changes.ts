import type { HealthDocument } from '@/store';
import { isPlainObject, noe } from '@/utils';

type HealthHistory = HealthDocument['phh'];

/** The lists whose changes a provider has to acknowledge. */
const TO_CONFIRM = ['allergies_medications', 'allergies_general', 'conditions'] as const;

export type ListToConfirm = (typeof TO_CONFIRM)[number];

/** Without the body metrics, which stand in the history but are no list. */
const listsOf = (history: HealthHistory) =>
  Object.entries(history ?? {}).filter(([name]) => name !== 'vitals');

const isSameItem = (one: unknown, other: unknown) =>
  isPlainObject(one) && isPlainObject(other) ? one.label === other.label : one === other;

function hasMore(list: unknown, other: unknown): boolean {
  const others = Array.isArray(other) ? other : [];
  return Array.isArray(list) && list.some((item) => !others.some((known) => isSameItem(item, known)));
}

/** The names of the lists that have gained or lost an item since. Order doesn't count. */
export const comparePhh = (confirmed: HealthHistory, current: HealthHistory): string[] =>
  listsOf({ ...confirmed, ...current })
    .map(([name]) => name)
    .filter(
      (name) => hasMore(confirmed?.[name], current?.[name]) || hasMore(current?.[name], confirmed?.[name]),
    );

/** Nothing, until a provider has seen the history for the first time. */
export const listChangesToConfirm = (document: HealthDocument | null | undefined): ListToConfirm[] =>
  comparePhh(document?.confirmed_phh ?? document?.phh, document?.phh).flatMap((name) =>
    TO_CONFIRM.filter((wanted) => wanted === name),
  );

/** Whether a provider has seen the history as it is; false for one that couldn't be read. */
export const isHistoryAcknowledged = (document: HealthDocument | null | undefined) =>
  document?.confirmed_phh
    ? listChangesToConfirm(document).length === 0
    : Boolean(document) && isHealthRecordEmpty(document);

export const isHealthRecordEmpty = (document: HealthDocument | null | undefined) =>
  listsOf(document?.phh).every(([, list]) => noe(list));
