/*
 * Lists the current practice's reports, runs one over a chosen range of days and opens its output.
 * Mounting loads the list into component state, and each report gets a form of its own for the
 * range. Running a report reads that form, opens the page of the new run and schedules another
 * load, so that a fresh download link can appear. Mounting, the later reload and the retry button
 * share one load method.
 */
import moment, { type Moment } from 'moment-timezone';
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, DateRangeField, Form, LoadingSpinner } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { links } from '@/platform';
import { type ID, type Report, timezoneObjForEntity, type User } from '@/store';
import { AccountPanel } from '../account-panel';

interface ReportsPanelState {
  currentPracticeID: ID | null | undefined;
  currentProvider: User | undefined;
  /** Null while they are loading, and after a failure. */
  reports: readonly Report[] | null;
}

/** Milliseconds after which a run has usually written its output. */
const RELOAD_DELAY = 5000;

/** The practice's reports, each run over a range of days. */
export const ReportsPanel = componentFactory(
  'ReportsPanel',
  ({ Parent }) =>
    class ReportsPanel extends Parent<{}, ReportsPanelState> {
      /**
       * The practice and the provider come from the store, but the reports live in this
       * component's own state, where `loadReportsAction` puts them. Null is their starting value.
       */
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          currentPracticeID: selectors.getCurrentPracticeID(state),
          currentProvider: selectors.getCurrentUser(state),
          ...this.getState({ reports: null }),
        });
      }

      override componentMounting() {
        super.componentMounting();
        this._load();
      }

      /**
       * The promise is dropped on purpose: mounting, the timer and the retry button have no use
       * for it.
       */
      _load(): void {
        void this.runDataAction('loadReports', this.state.currentPracticeID!);
      }

      openUrl(url: string): void {
        void this.attempt('openReport', () => links.openURL(url));
      }

      /**
       * The form's name contains the report's ID and must match the reference captured in
       * `_renderReport`, or the range could not be read.
       */
      async runReport({ id }: Report): Promise<void> {
        const { range } = await this.getFormData<{ range: { startDate: Moment; endDate: Moment } }>(
          true,
          `form${id}`,
        );
        const { currentProvider, currentPracticeID } = this.state;
        // The provider's own time zone comes first; moment's guess from the device is the
        // fallback.
        const zone = timezoneObjForEntity(currentProvider)?.name ?? moment.tz.guess();
        // `moment(time)` makes a copy, because `tz` changes the object it is called on and would
        // alter the form's value. The instant stays the same and only its notation changes: 12:00
        // UTC for New York in winter is written as 07:00:00-05:00.
        const write = (time: Moment) => moment(time).tz(zone).format('YYYY-MM-DDTHH:mm:ssZ');
        const runID = await this.runDataAction(
          'runReport',
          id,
          write(range.startDate),
          write(range.endDate),
          currentPracticeID!,
        );
        // Without a run there is no page to open and no new output to wait for.
        if (!runID) return;
        this.openUrl(this.buildHostURL({ path: `/report-run/ReportRunPage?reportID=${runID}` }));
        // One reload follows each run. Output written later than that shows up at the next load.
        this.delay(this._load, RELOAD_DELAY, 'reload');
      }

      /**
       * Gives undefined when the answer is missing, which `runReport` takes as no run.
       */
      async runReportAction(reportID: ID, start: string, finish: string, practiceID: ID) {
        return (await this.rarezeAPI('runReport', { reportID, start, finish, practiceID }))?.report_run_id;
      }

      async loadReportsAction(practiceID: ID): Promise<void> {
        // State is set only after the service has answered, so a call that throws leaves the
        // former value in place: null on the first load, the old list on a reload. An answer
        // without reports becomes an empty list, which is not offered a retry.
        this.setState({ reports: (await this.rarezeAPI('getReports', { practiceID }))?.reports ?? [] });
      }

      _renderReport(report: Report): ReactNode {
        const { id, name, last_run_output_updated_at: writtenAt, last_run_output_url: url } = report;
        // Used only where `writtenAt` is present, since moment would read undefined as the current
        // time. The translated `date_at_time` serves as the format, so plain words in it need
        // moment's square brackets.
        const written = moment(writtenAt).local();
        return (
          <ContainerView key={id} style={this.style('block')}>
            <AdvancedText style={this.style('largeText')}>{name}</AdvancedText>
            <Form ref={this.captureReference(`form${id}`)}>
              <DateRangeField
                field="range"
                testID={`dateRange${id}`}
                caption={this.langTerm('date_range')}
                canClearDate={false}
                validate="required"
              />
            </Form>
            <ContainerView style={this.style('row', { alignItems: 'flex-start' })}>
              <Button
                caption={this.langTerm('run_report')}
                testID={`runReport${id}`}
                actionable
                onPress={() => this.runReport(report)}
              />
              {writtenAt && url && (
                <ContainerView>
                  <Button
                    caption={this.langTerm('download_csv')}
                    testID={`downloadCVS${id}`}
                    onPress={() => this.openUrl(url)}
                  />
                  <AdvancedText
                    style={this.style('smallText', { color: this.styleProp<string>('MAIN_COLOR') })}
                  >
                    {written.format(this.langTerm('date_at_time', { date: 'L', time: 'LT' }))}
                  </AdvancedText>
                </ContainerView>
              )}
            </ContainerView>
          </ContainerView>
        );
      }

      /**
       * The order of the checks matters. A loaded list stays visible during a reload, and the
       * spinner appears only when there is nothing to list. After that, null means that nothing
       * was loaded and offers a retry, while an empty array means that there are no reports.
       */
      renderReports(): ReactNode {
        const { reports } = this.state;
        if (reports?.length) return reports.map(this._renderReport);
        if (this.isWaiting()) return <LoadingSpinner size="large" />;
        if (!reports) {
          return (
            <ContainerView style={this.style('centered')}>
              <Button caption={this.langTerm('try_again')} testID="reloadReports" onPress={this._load} />
            </ContainerView>
          );
        }
        return (
          <AdvancedText style={this.style('description')}>
            {this.langTerm('no_reports_available')}
          </AdvancedText>
        );
      }

      override render(): ReactNode {
        return super.render(
          <>
            {this.renderHeader('reports', 'fal-fa-file-chart-pie')}
            {this.renderReports()}
          </>,
        );
      }
    },
  { parent: AccountPanel },
);
