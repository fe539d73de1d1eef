/*
 * Lists the reports of a practice and runs them, and reads and executes bulk imports of users.
 * Starting a run answers with the id of the run and not with its output.
 */
import type { Report } from '@/store';
import { answers, type ID, mainRoute, path } from '../engines';
import { mutateFastJSONResponse } from '../normalise';

export const getReports = mainRoute({
  require: ['practiceID'],
  // Without a method this is a GET, whose data go into the query: practice 1 gives
  // `/reports?practice_id=1`.
  request: ({ practiceID }: { practiceID: ID }) => ({
    url: path`/reports`,
    data: { practice_id: practiceID },
  }),
  mutator: answers<{ reports?: Report[] }>(),
});

export const getReport = mainRoute({
  require: ['reportID'],
  request: ({ reportID }: { reportID: ID }) => ({ url: path`/reports/get_report_run/${reportID}` }),
});

interface RunReportProps {
  reportID: ID;
  practiceID: ID;
  /** With their offset from UTC. */
  start: string;
  finish: string;
}

/** Its output comes with an event. */
export const runReport = mainRoute({
  require: ['reportID', 'practiceID', 'start', 'finish'],
  // The practice goes by another name here than in the list of reports, which takes `practice_id`.
  request: ({ reportID, practiceID, start, finish }: RunReportProps) => ({
    method: 'POST',
    url: path`/reports/${reportID}/run`,
    data: { defaultTargetPracticeId: practiceID, start, finish },
  }),
  mutator: answers<{ report_run_id?: number }>(),
});

export const getBulkUserImport = mainRoute({
  require: ['bulkUserImportID'],
  request: ({ bulkUserImportID }: { bulkUserImportID: ID }) => ({
    url: path`/bulk_user_imports/${bulkUserImportID}`,
    API_VERSION: 3,
  }),
  mutator: mutateFastJSONResponse,
});

export const bulkUserImportExecute = mainRoute({
  require: ['bulkUserImportID'],
  // Has no body: the id in the path says which import is meant.
  request: ({ bulkUserImportID }: { bulkUserImportID: ID }) => ({
    method: 'PUT',
    url: path`/bulk_user_imports/${bulkUserImportID}/execute`,
    API_VERSION: 3,
  }),
});
