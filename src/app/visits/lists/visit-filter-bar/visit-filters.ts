/*
 * Defines the shape of a visit list's filters and the choices that its select fields offer.
 * OPTIONS holds the choices as fixed tables of value, caption term and test ID; listFilterOptions
 * turns one table into translated options for a field. The names of the select filters derive from
 * the same tables, so the two can't drift apart.
 */
import type { MomentInput } from 'moment';
import { langTerm, type TermKey } from '@/language';
import type { ID } from '@/store';

export interface VisitDateRange {
  startDate?: MomentInput;
  endDate?: MomentInput;
  allTime?: boolean;
}

/** The filters of a list of visits; null for an empty one. Further members go to the service as they are. */
export interface VisitFilters {
  status?: string | null;
  completedStatus?: string | null;
  scheduledStatus?: string | null;
  kind?: string | null;
  actionsRequired?: readonly string[] | null;
  /** The id "all" stands for every provider. */
  provider?: { id: ID; full_name?: string | null; role?: string | null } | null;
  dateRange?: VisitDateRange | null;
  search?: string | null;
  [member: string]: unknown;
}

type Options = readonly (readonly [value: string, caption: TermKey, testID: string])[];

/**
 * Value and caption often differ, so go by the value in code: under status, 'waiting' is captioned
 * "all", while 'patient_waiting' is captioned "waiting". The `as const` keeps the keys and values
 * literal, and `satisfies` checks the rows and their terms without widening them.
 */
const OPTIONS = {
  status: [
    ['waiting', 'all', 'allStatusOptionTestID'],
    ['patient_in_visit', 'in_visit', 'inVisitStatusOptionTestID'],
    ['patient_waiting', 'waiting', 'waitingStatusOptionTestID'],
  ],
  completedStatus: [
    ['all', 'all', 'allCompletedStatusOptionTestID'],
    ['recent', 'complete', 'completeCompletedStatusOptionTestID'],
    ['incomplete', 'canceled', 'incompleteCompletedStatusOptionTestID'],
    ['expired', 'expired', 'expiredCompletedStatusOptionTestID'],
  ],
  scheduledStatus: [
    ['all', 'all', 'allScheduledStatusOptionTestID'],
    ['confirmed', 'confirmed', 'readyScheduledStatusOptionTestID'],
    ['unconfirmed', 'unconfirmed', 'unconfirmedScheduledStatusOptionTestID'],
  ],
  kind: [
    ['all', 'all', 'allKindOptionTestID'],
    ['on_demand', 'on_demand', 'onDemandKindOptionTestID'],
    ['scheduled', 'scheduled', 'scheduledKindOptionTestID'],
  ],
  actionsRequired: [
    ['to_sign', 'to_sign', 'toSignOptionTestID'],
    ['to_co_sign', 'to_co_sign', 'toCosignOptionTestID'],
  ],
} as const satisfies Record<string, Options>;

export type SelectFilterName = keyof typeof OPTIONS;

/**
 * Only completedStatus has an 'expired' row: it gives all, recent and incomplete when showsExpired
 * is false, and expired as a fourth when it is true. Captions are translated during the call, so a
 * list that is kept also keeps the language it was made in.
 */
export const listFilterOptions = (name: SelectFilterName, showsExpired: boolean) =>
  (OPTIONS[name] as Options)
    .filter(([value]) => value !== 'expired' || showsExpired)
    .map(([value, caption, testID]) => ({ value, caption: langTerm(caption), testID }));
