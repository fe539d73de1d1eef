import type { PersonalFilterView } from '@/store';

export const WAITING_ROOM_AREA = 'waiting_room';

export const PATIENT_STATUSES = ['arrived', 'ready'] as const;

/** What is ticked in a view; an empty list narrows nothing. */
export type ViewSelection = {
  provider_ids: number[];
  patient_statuses: string[];
};

export interface ViewReport {
  filters: ViewSelection;
}

export const readSelection = (view?: PersonalFilterView): ViewSelection => ({
  provider_ids: view?.data?.provider_ids ?? [],
  patient_statuses: view?.data?.patient_statuses ?? [],
});

export const toViewData = (selection: ViewSelection): PersonalFilterView['data'] => ({
  version: 1,
  ...selection,
});

/** The list with the member added or taken out, in ascending order. */
export function toggleMember<T extends number | string>(members: readonly T[], member: T): T[] {
  if (members.includes(member)) return members.filter((other) => other !== member);
  return [...members, member].sort((one, other) => (one < other ? -1 : 1));
}

export const withCount = (caption: string, count = 0) => (count > 0 ? `${caption} (${count})` : caption);
