/*
 * Lists reports, runs them into CSV files of visits, and completes imports of users. A run writes
 * its file at once but puts the address on the report only after RUN_TIME, when the user is told
 * as well. Until then the report shows the result of its former run. Reports and imports are
 * reached through functions that check that the user is staff of the practice owning the record.
 */
import { type Call, OK, open, type Routes } from '../core/calls';
import { document, resource } from '../core/documents';
import { number, required } from '../core/input';
import { both, type Wording } from '../core/language';
import { missing } from '../core/refusals';
import type { Stored } from '../core/tables';
import { reachable } from '../outbox';
import { tellUser } from '../realtime/announce';
import type { Visit } from '../records';
import { assertStaff } from '../rights';
import { drawPage } from '../web-ui/layout';

/** A report takes a moment, so that the screen shows it running. */
const RUN_TIME = 1500;

/**
 * Both last_run members are set together when a run ends, so a new address comes with its time.
 */
interface Report extends Stored {
  practice_id: number;
  name: Wording;
  last_run_output_updated_at: string | null;
  last_run_output_url: string | null;
}

/**
 * The practice is taken from the stored report and not from the request. This also serves as the
 * handler of get_report_run.
 */
function reach({ world, user, params }: Call): Report {
  const report = world.own<Report>('reports').get(params['id']);
  if (!report) throw missing('This report');
  assertStaff(user, report.practice_id);
  return report;
}

/** A sheet for spreadsheets. A cell that begins like a formula is kept from being one. */
const writeCSV = (rows: unknown[][]) =>
  rows
    .map((row) =>
      row
        .map(
          (cell) =>
            `"${String(cell ?? '')
              .replace(/^[=+\-@]/, "'$&")
              .replace(/"/g, '""')}"`,
        )
        .join(','),
    )
    .join('\r\n');

/**
 * The order of the cells must match the head in the run route. A name that is not found is
 * undefined, which writeCSV turns into an empty cell.
 */
function visitRow({ world }: Call, visit: Visit): unknown[] {
  const name = (id: unknown) => world.users.get(id)?.full_name;
  return [
    visit.id,
    visit.state,
    name(visit.patient_id),
    name(visit.preferred_physician_id),
    visit.submitted_at,
    visit.completed_at,
  ];
}

export const reportRoutes: Routes = {
  'GET v2 /reports': ({ world, user, data }) => {
    assertStaff(user, data['practice_id']);
    return {
      reports: world.own<Report>('reports').where((one) => one.practice_id === number(data['practice_id'])),
    };
  },
  'GET v2 /reports/get_report_run/:id': reach,
  'POST v2 /reports/:id/run': (call) => {
    const { world, user, data } = call;
    const report = reach(call);
    const { start, finish } = required(data, 'start', 'finish');
    // Both ends count as inside. A date that cannot be parsed gives NaN, for which each comparison
    // is false, so the sheet then has only its head. A finish written as a bare date means
    // midnight UTC at the start of that day.
    const visits = world.visits.where(
      ({ practice_id, created_at }) =>
        practice_id === report.practice_id &&
        Date.parse(created_at) >= Date.parse(start) &&
        Date.parse(created_at) <= Date.parse(finish),
    );
    const head = ['Visit', 'State', 'Patient', 'Provider', 'Submitted', 'Completed'];
    const text = writeCSV([head, ...visits.map((visit) => visitRow(call, visit))]);
    const bytes = new TextEncoder().encode(text);
    const blob = world.vault.keep(world.openFiles, { filename: 'visits.csv', type: 'text/csv', bytes });
    const url = reachable(call, `/media/files/${blob}`);
    // The answer goes out before this runs. With unref a waiting timer does not keep the process
    // alive, so a process that ends earlier leaves the report unchanged.
    setTimeout(() => {
      Object.assign(report, {
        last_run_output_updated_at: new Date().toISOString(),
        last_run_output_url: url,
      });
      tellUser(world, user, 'reportRunUpdate', { ...report });
    }, RUN_TIME).unref();
    // The run has no record of its own: its id is the report's, so asking get_report_run for it
    // reads the report.
    return { success: true, report_run_id: report.id };
  },
  /** Opens in a window of its own when a run begins. */
  'GET root /r/report-run/ReportRunPage': open(() =>
    drawPage({
      title: 'Rareze',
      body: `<p class="lead">${both('Your report is being run. In a moment, "Download CSV" under Reports has its result.', 'Su informe se está preparando. En un momento, "Descargar CSV" en Reportes tendrá el resultado.')}</p>`,
    }),
  ),

  'GET v3 /bulk_user_imports/:id': (call) => document(resource('bulk_user_import', reachImport(call))),
  'PUT v3 /bulk_user_imports/:id/execute': (call) => {
    // Object.assign returns its target, so the stored import itself is marked completed and the
    // message carries that status.
    const record = Object.assign(reachImport(call), { status: 'completed' });
    tellUser(call.world, call.user, 'bulkUserImportUpdate', { data: { attributes: record } });
    return OK;
  },
};

/**
 * Checks staff against the practice on the import, so both import routes share one rule.
 */
function reachImport({ world, user, params }: Call): Stored {
  const found = world.own('bulk_user_imports').get(params['id']);
  if (!found) throw missing('This import');
  assertStaff(user, found['practice_id']);
  return found;
}
