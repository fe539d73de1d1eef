/*
 * Registers the summary page of one visit, from which staff go on to charting, prescribing,
 * billing and the visit's details, download the summary or return to the waiting room.
 * `resolveState` turns what the store knows of the user, the practice and the visit into flags,
 * and the links and the footer are built from these. The base page is handed links, footer and
 * buttons through overrides. The same page serves three flows, which differ only in their area.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView } from '@/app/kit';
import { SummaryBasePage, type SummaryButton, type SummaryLink } from '@/app/visits';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import { canChartVisit, isVisitSigned } from '@/store';
import { visitSummaryPageStyles } from './visit-summary-styles';

interface VisitSummaryState {
  downloadsDisabled: boolean;
  canChart: boolean;
  canPrescribe: boolean;
  canCharge: boolean;
}

const route: RouteDeclaration = { pageType: 'summary', title: { term: 'summary' } };

pageFactory(
  visitSummaryPageStyles,
  'VisitSummaryPage',
  ({ Parent }) =>
    class VisitSummaryPage extends Parent<object, VisitSummaryState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          downloadsDisabled: Boolean(selectors.getDownloadSummaryIsDisabled(state)),
          canChart: canChartVisit(
            selectors.getCurrentUser(state),
            selectors.getCurrentVisit(state),
            Boolean(selectors.getPracticePreferenceValue(state, 'charting_enabled')),
          ),
          canPrescribe: Boolean(selectors.getVisitEprescribeRequired(state)),
          canCharge: selectors.canChargeCurrentVisit(state),
        });
      }

      /** Prescribing begins afresh, whatever was left in the session. */
      _openPrescriptions(): Promise<unknown> {
        // Not awaited: the page change starts without waiting for the session to be written.
        void this.enterSession({ visit: { prescription: null } });
        return this.navigateTo({ page: 'PrescribeSummaryPage' });
      }

      /**
       * For a visit that is not signed this gives no element, so the chart link then stands
       * without extra text.
       */
      getCompletedText(): ReactNode {
        return (
          isVisitSigned(this.state.visit) && (
            <AdvancedText style={this.style('completedText')}>{this.langTerm('completed')}</AdvancedText>
          )
        );
      }

      /**
       * The order of the list is the order in which the links are handed to the base page. An
       * entry without `shouldShow`, such as the visit's details, sets no condition of its own.
       */
      override getPageLinks(): readonly SummaryLink[] {
        const { canChart, canPrescribe, canCharge } = this.state;
        return [
          {
            caption: this.langTerm('chart'),
            icon: 'fal-fa-clipboard-list',
            eventID: 'charting',
            extraText: this.getCompletedText(),
            // Depends on the user, the visit and the practice's charting preference together: in
            // the tests a physician gets this link for a finished visit and a visit manager does
            // not.
            shouldShow: () => canChart,
            onPress: () => this.navigateTo({ page: 'ChartingPage' }),
          },
          {
            caption: this.langTerm('eprescribe'),
            icon: 'fal-fa-prescription',
            eventID: 'ePrescribe',
            shouldShow: () => canPrescribe,
            onPress: this._openPrescriptions,
          },
          {
            caption: this.langTerm('billing'),
            icon: 'fal-fa-dollar-sign',
            eventID: 'billing',
            // In the tests the physician whom the visit prefers gets this link; a colleague does
            // not, nor does anybody when the visit type's card rule is 'never'.
            shouldShow: () => canCharge,
            onPress: () => this.navigateTo({ page: 'BillingPage' }),
          },
          {
            caption: this.langTerm('patient_details'),
            icon: 'fal-fa-file-medical',
            eventID: 'patientCharting',
            shouldShow: this.hasHealthRecord,
            onPress: () => this.navigateTo({ page: 'PatientChartPage' }),
          },
          {
            caption: this.langTerm('visit_details'),
            icon: 'fal-fa-paperclip',
            eventID: 'visitInfo',
            onPress: () => this.navigateTo({ page: 'VisitInfoPage' }),
          },
          {
            caption: this.langTerm('insurance'),
            icon: 'fal-fa-shield-plus',
            eventID: 'insuranceInfo',
            onPress: () => this.navigateTo({ page: 'ReviewInsuranceInformationPage' }),
          },
        ];
      }

      /**
       * Without the permission the button stays in sight but disabled, and a line below it says
       * whom to ask. A running page transition disables it too, without that line.
       */
      override renderLinksFooter(): ReactNode {
        const { downloadsDisabled } = this.state;
        return (
          <ContainerView style={this.style('downloadContainer')}>
            <Button
              caption={this.langTerm('download_summary', '{^^term}')}
              eventID="download"
              theme={downloadsDisabled ? undefined : 'white'}
              disabled={downloadsDisabled || this.isWaiting('transition')}
              waiting={this.isWaiting('downloadPDFSummary')}
              onPress={this.onDownloadVisit}
            />
            {downloadsDisabled && (
              <AdvancedText style={this.style('defaultExtraButtonText', 'noPermissionText')}>
                {this.langTerm('contact_your_admin_for_download_permission')}
              </AdvancedText>
            )}
          </ContainerView>
        );
      }

      /**
       * The visit is reset before the page changes, so the home does not open with this one still
       * current. If the reset fails, the navigation is not reached.
       */
      async onReturn(): Promise<void> {
        await this.resetVisit();
        await this.navigateTo({ flow: 'providerHome', reset: true });
      }

      override getPageButtons(): readonly SummaryButton[] {
        return [{ caption: this.langTerm('return_to_waiting_room'), onPress: this.onReturn }];
      }
    },
  () => ({
    providerHome: { ...route, area: 'waitingRoom' },
    visitHistory: { ...route, area: 'visit' },
    visit: { ...route, area: 'visit' },
  }),
  { parent: SummaryBasePage },
);
