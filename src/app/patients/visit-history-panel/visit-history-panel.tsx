/*
 * Shows one past visit for reading: details, attachments, chart, prescriptions, payment, chat and,
 * outside the mobile view, a download button. resolveState picks the visit and derives what
 * depends on the store, while the prescriptions are requested as the component mounts and kept in
 * its own state. render puts the parts together inside PanelBase, and holds them back while there
 * is no visit or 'data' is still waiting.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { AttachmentsFragment } from '@/app/attachments';
import { ChartFragment } from '@/app/chart';
import { AdvancedText, Button, ContainerView, PanelBase } from '@/app/kit';
import { PrescriptionFragment, type PrescriptionLists } from '@/app/prescriptions';
import { VideoChatActions, VisitInfoFragment } from '@/app/visits';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { TermKey } from '@/language';
import { isVisitPaid, type Visit } from '@/store';
import { visitHistoryPanelStyles } from './visit-history-panel-styles';

interface VisitHistoryPanelProps {
  /** By default the session's visit. */
  visit?: Visit;
}

interface VisitHistoryPanelState {
  downloadsDisabled: boolean;
  chargedPrice?: string;
  /** Not in the session, whose lists belong to the current visit and are sent by Submit All. */
  prescriptions: PrescriptionLists | 'failed';
}

/**
 * The value before an answer, and the one that stays when no request is made or the answer is
 * empty, so PrescriptionFragment has two lists to draw in these cases too.
 */
const NO_PRESCRIPTIONS: PrescriptionLists = { savedPrescription: [], submittedPrescription: [] };

/** One past visit to read, from its details to what was charged. */
export const VisitHistoryPanel = componentFactory(
  'VisitHistoryPanel',
  ({ Parent }) =>
    class VisitHistoryPanel extends Parent<VisitHistoryPanelProps, VisitHistoryPanelState> {
      static override styleSheet = visitHistoryPanelStyles;

      override resolveState(context: ResolveContext<VisitHistoryPanelProps>): Values {
        const { state, selectors, props } = context;
        // A visit given by the caller wins. The session's one is the fallback and may be missing
        // too, which the action and render both check.
        const visit = props.visit ?? selectors.getCurrentVisit(state);
        // The prescriptions start out empty and change through setState, while the other three
        // values are worked out again from the store and props.
        return this.own(super.resolveState(context), {
          ...this.getState({ prescriptions: NO_PRESCRIPTIONS }),
          visit,
          downloadsDisabled: Boolean(selectors.getDownloadSummaryIsDisabled(state)),
          chargedPrice: selectors.getVisitChargedPrice(state, visit),
        });
      }

      /**
       * A failed request is caught here and turned into 'failed', which renderPrescriptions words
       * as a message. The rest of the visit stays readable, and the rejection doesn't go
       * unhandled.
       */
      override componentMounting() {
        super.componentMounting();
        this.runDataAction('getPrescriptionsByVisitID').catch(() =>
          this.setState({ prescriptions: 'failed' }),
        );
      }

      async getPrescriptionsByVisitIDAction(): Promise<void> {
        const { id: visitID, patient_id: patientID, practice_id: practiceID } = this.state.visit ?? {};
        // The request takes three ids, so one missing is enough to skip it. The empty object above
        // lets a missing visit end here too instead of throwing.
        if (!visitID || !patientID || !practiceID) return;
        const answer = await this.rarezeAPI('getPrescriptionsByVisitID', { visitID, patientID, practiceID });
        if (answer) this.setState({ prescriptions: answer.visit.prescription });
      }

      onDownload(): Promise<void> {
        // Read from the store at the press, so it reflects the user of that moment.
        const isPatient = this.getStore(({ state, selectors }) => selectors.isCurrentUserAPatient(state));
        return this.downloadVisitSummary(this.state.visit, isPatient);
      }

      /**
       * Only the first heading goes without the space above it that laterHeading adds.
       */
      renderHeading(term: TermKey, isFirst = false): ReactNode {
        return (
          <AdvancedText role="heading" style={this.style('heading', !isFirst && 'laterHeading')}>
            {this.langTerm(term)}
          </AdvancedText>
        );
      }

      renderText(text: string): ReactNode {
        return <AdvancedText style={this.style('text')}>{text}</AdvancedText>;
      }

      renderPrescriptions(): ReactNode {
        // 'failed' must be handled before the fragment, which takes lists and not a string. This
        // also tells a failed load from a visit without prescriptions.
        const { prescriptions } = this.state;
        if (prescriptions === 'failed') return this.renderText(this.langTerm('prescriptions_not_loaded'));
        return (
          <PrescriptionFragment
            prescriptions={prescriptions}
            viewOnly
            simpleView
            emptyMessageContainerStyle={this.style('emptyMessage')}
            emptyMessageStyle={this.style('text')}
          />
        );
      }

      renderDownload(): ReactNode {
        // One flag does both: it disables the button and shows the line that says whom to ask.
        const { downloadsDisabled } = this.state;
        return (
          <ContainerView style={this.style('download')}>
            <Button
              caption={this.langTerm('download')}
              eventID="visitHistoryDownloadNow"
              testID="downloadVisitHistory"
              disabled={downloadsDisabled}
              waiting={this.isWaiting('downloadPDFSummary')}
              onPress={this.onDownload}
              actionable
            />
            {downloadsDisabled && (
              <AdvancedText style={this.style('noPermissionText')}>
                {this.langTerm('contact_your_admin_for_download_permission')}
              </AdvancedText>
            )}
          </ContainerView>
        );
      }

      override render(): ReactNode {
        // chargedPrice is tried first, so '$45.00' is shown as it is. When it is empty or
        // undefined, isVisitPaid picks between the charged and the not charged wording, and a paid
        // visit without an amount is still reported as charged.
        const { visit, chargedPrice } = this.state;
        // Past this return a visit is certain, which the parts below rely on when they read its
        // fields.
        if (!visit || this.isWaiting('data')) return super.render();
        return super.render(
          <>
            <ContainerView style={this.style('headingRow')}>
              {this.renderHeading('visit_details', true)}
              <AdvancedText style={this.style('date')}>{moment(visit.created_at).format('LL')}</AdvancedText>
            </ContainerView>
            <VisitInfoFragment visit={visit} hideRating />
            {this.renderHeading('attachments')}
            <AttachmentsFragment
              visit={visit}
              viewOnly
              emptyMessageContainerStyle={this.style('emptyMessage')}
            />
            {/* The chart brings its own heading. */}
            <ChartFragment
              visit={visit}
              viewOnly
              showChiefComplaint={false}
              titleStyle={this.style('heading', 'laterHeading')}
            />
            {this.renderHeading('prescriptions')}
            {this.renderPrescriptions()}
            {this.renderHeading('payments')}
            {/* The service may know that a visit is paid, and not how much. */}
            {this.renderText(
              chargedPrice || this.langTerm(isVisitPaid(visit) ? 'visit_is_charged' : 'visit_not_charged'),
            )}
            {this.renderHeading('chat')}
            {this.renderText(
              this.langTerm(visit.chat_session_id ? 'download_visit_summary' : 'chat_was_not_utilized'),
            )}
            {!this.isMobileView && this.renderDownload()}
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [VideoChatActions] },
);
