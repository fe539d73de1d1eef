import moment from 'moment';
import type { ListSection } from '@/app/kit';
import { langTerm } from '@/language';
import type { ID, Visit } from '@/store';
import { getOrMake } from '@/utils';
import type { VisitFilters } from '../visit-filter-bar/visit-filters';

const ALL_TIME_DAYS = 99_999;

interface HistoryView {
  /** Visits of all time. */
  forcePatientView?: boolean;
  completedStatus?: string;
  defaultSearchText?: string | null;
}

/** The filters with which the history opens: the last week's visits, or the one that a link names. */
export function getInitialFilters(
  { forcePatientView: allTime = false, completedStatus, defaultSearchText: search = null }: HistoryView,
  linkedVisitID: ID | undefined,
): VisitFilters {
  const startDate = moment()
    .subtract(allTime ? ALL_TIME_DAYS : 6, 'days')
    .startOf('day');
  const dateRange = { allTime, startDate, endDate: moment().endOf('day') };
  const filters = { completedStatus, kind: 'all', dateRange, search };
  return linkedVisitID
    ? { ...filters, search: String(linkedVisitID), visit_id: linkedVisitID, hasURLParams: true }
    : filters;
}

/** The history's filters as the service takes them. A phone shows no date range, so none applies there. */
export function toHistoryRequest(filters: VisitFilters, isMobileView: boolean): VisitFilters {
  const { dateRange, provider, completedStatus, actionsRequired, hasURLParams, ...others } = filters;
  // A link names one visit, however old it is and however it ended.
  if (hasURLParams) return { ...others, status: 'all', provider_ids: null };
  const request = {
    ...others,
    status: completedStatus,
    provider_ids: provider && provider.id !== 'all' ? [provider.id] : null,
  };
  if (isMobileView || dateRange?.allTime) return request;
  const [start_date, end_date] = [dateRange?.startDate, dateRange?.endDate].map((day) =>
    day ? moment(day).format('MM/DD/YYYY') : undefined,
  );
  return { ...request, start_date, end_date, actions_required: actionsRequired };
}

function groupByFinish(visits: readonly Visit[], format: string): Map<string, Visit[]> {
  const groups = new Map<string, Visit[]>();
  for (const visit of visits) {
    const title = visit.finished_at ? moment(visit.finished_at).format(format) : langTerm('see_now');
    getOrMake(groups, title, () => []).push(visit);
  }
  return groups;
}

const toSections = (groups: Iterable<[string, Visit[]]>): ListSection[] =>
  [...groups].map(([title, data], index) => ({ title, data, index, empty: data.length === 0 }));

/** A section for each day, in the order of the visits. */
export const groupVisitsByDay = (visits: readonly Visit[]) =>
  toSections(groupByFinish(visits, 'MMM Do, YYYY'));

/** The visits that haven't ended, then each year from the newest to the oldest, also those without a visit. */
export function groupVisitsByYear(visits: readonly Visit[]): ListSection[] {
  const groups = groupByFinish(visits, 'YYYY');
  const years = [...groups.keys()].map(Number).filter(Number.isFinite);
  const titles = [...groups.keys()].filter((title) => Number.isNaN(Number(title)));
  for (let year = Math.max(...years); year >= Math.min(...years); year -= 1) titles.push(String(year));
  return toSections(titles.map((title) => [title, groups.get(title) ?? []]));
}
