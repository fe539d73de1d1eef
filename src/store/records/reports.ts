/*
 * Keeps reports in the store by id and offers them as one list through `createSelector` or singly
 * by a direct lookup.
 */
import { mapToArray, recordAt } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import type { ID } from '../template';

export interface Report
  extends Fields<{
    user_id: number;
    practice_id: number;
    name: string;
    status: string;
    url: string;
    last_run_output_url: string;
    last_run_output_updated_at: string;
    created_at: string;
    updated_at: string;
  }> {
  id: number;
}

export const template = { reports: mapPayloadToID<Report>() };

export const getReports = createSelector('data.reports', (reports) => mapToArray(reports));

/**
 * Accepts a missing id as well, so callers can pass on an optional one without checking it first.
 */
export const getReport = (state: StoreState, id: ID | null | undefined) => recordAt(state.data.reports, id);
