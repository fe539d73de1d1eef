/*
 * Shows the list of past visits and leads on from it to a single visit. Store state decides the
 * form: patients get grouped rows of their own kind and a button to request a visit, others the
 * panel's default row. A patient whose practice has the feature flag on is switched to another
 * interface while the page mounts. On mobile, selecting a visit also navigates onward, and the
 * route's `next` names a different page for patients than for others.
 */
import type { ReactNode } from 'react';
import { RequestVisitButton, sideMenuItem } from '@/app/chrome';
import { AdvancedText, ContainerView } from '@/app/kit';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory } from '@/navigation';
import { VisitsPanel } from '../../lists/visits-panel/visits-panel';
import { HistoryVisitRow } from '../../row/history-visit-row/history-visit-row';
import { unpinSideBar } from '../unpin-side-bar';
import { visitHistoryPageStyles } from './visit-history-styles';

interface VisitHistoryState {
  isPatient: boolean;
  /** What a link has the list search for. */
  showVisitID?: string;
  usesWebUI: boolean;
}

pageFactory(
  visitHistoryPageStyles,
  'VisitHistoryPage',
  ({ Parent }) =>
    class VisitHistoryPage extends Parent<object, VisitHistoryState> {
      static override defaultProps = { disableSceneScrolling: true };

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        // The link's parameter may be missing, in which case `showVisitID` stays undefined and the
        // list starts without a search text.
        return this.own(super.resolveState(context), {
          isPatient: selectors.isCurrentUserAPatient(state),
          showVisitID: state.ui.intentParams['visitHistory']?.toString(),
          usesWebUI: !!selectors.getPracticeConfigEnablement(
            state,
            'feature_flag_nuv_patient_visit_history',
            false,
          ),
        });
      }

      override componentMounting() {
        super.componentMounting();
        const { usesWebUI, isPatient } = this.state;
        // Both conditions must hold: a provider stays on this page even where the practice has the
        // flag on.
        if (usesWebUI && isPatient) this.switchToNuv('patient/visit_history', undefined, 'VisitHistoryPage');
      }

      override componentUnmounting() {
        unpinSideBar(this);
        super.componentUnmounting();
      }

      async onSelectVisit(): Promise<void> {
        // The session change isn't awaited, so on mobile the navigation below starts without
        // waiting for it to finish.
        void this.enterSession({ selectedUserID: null });
        // Only the mobile view moves on; elsewhere the selection leaves the viewer on this page.
        if (this.isMobileView) await this.navigateNext();
      }

      onRequestVisit(): Promise<unknown> {
        return this.navigateTo({ flow: 'requestVisit', reset: true });
      }

      override render(): ReactNode {
        const { isPatient, showVisitID } = this.state;
        // The title is left out on mobile. An undefined `rowComponent` leaves the choice of row to
        // the panel.
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <ContainerView style={this.style('header')}>
              {!this.isMobileView && (
                <AdvancedText style={this.style('title')} role="heading">
                  {this.langTerm('visit_history')}
                </AdvancedText>
              )}
              {isPatient && (
                <RequestVisitButton style={this.style('requestButton')} onPress={this.onRequestVisit} />
              )}
            </ContainerView>
            <VisitsPanel
              forcePatientView
              filterToURLParams
              defaultSearchText={showVisitID}
              grouped={isPatient}
              groupByYear
              hideRowSeparator={this.isMobileView}
              rowComponent={isPatient ? HistoryVisitRow : undefined}
              onSelectVisit={this.onSelectVisit}
            />
          </ContainerView>,
        );
      }
    },
  () => ({
    visitHistory: {
      pageType: 'visit',
      area: 'visitHistory',
      title: { term: 'visit_history' },
      firstInFlow: true,
      next: ({ state, selectors }) => ({
        page: selectors.isCurrentUserAPatient(state) ? 'VisitInfoPage' : 'VisitSummaryPage',
      }),
      sideMenuItem: sideMenuItem(
        ({ isScheduler, isAdvocate }) => !isScheduler && !isAdvocate && { order: 30, icon: 'fal-fa-history' },
      ),
    },
  }),
);
