/*
 * Lists the providers of the current visit type and turns the choice of one into the next step. A
 * press on a row and the forced first available provider both go through onSelectProvider, which
 * lets one choice run at a time, and on to continueToVisit. There the practice terms come first.
 * After that an open request gets the new provider, a visit for now is created, or the session
 * keeps the provider for the calendar. The page also tells the patient when a scheduled visit has
 * been declined.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, type FilterReport } from '@/app/kit';
import { ProviderRow } from '@/app/people';
import type { ResolveContext, Values } from '@/framework';
import type { TermKey } from '@/language';
import { pageFactory, type RouteTarget } from '@/navigation';
import {
  getModelID,
  type ID,
  isPatientOrAttendeeUser,
  isVisitCanceled,
  isVisitUnscheduled,
  isVisitUnsubmitted,
  type Practice,
  type Store,
  type User,
  type Visit,
} from '@/store';
import { ProviderFilterBar } from '../../providers-panel/provider-filter-bar';
import {
  type ProviderChoice,
  type ProviderFilters,
  ProvidersPanel,
} from '../../providers-panel/providers-panel';
import { changeProvider } from '../../request/change-visit';
import { createPatientVisit, getOpenRequest, loadMembership } from '../../request/create-visit';
import { agreeToPracticeTerms } from '../../request/practice-terms';
import { listPageStyles } from '../request-page-styles';
import { renderWideHeader } from '../wide-header';
import { selectProviderRoutes } from './routes';

interface SelectProviderState {
  currentPractice: Practice | undefined;
  scheduledVisits: readonly Visit[];
  visit: Visit | undefined;
  /** The providers of the current visit type. */
  providers: readonly User[];
  /** The patient's own provider, who stands on top while they serve the visit type. */
  primaryProviderID: number | undefined;
  /**
   * When this turns from false to true while the page shows, the first available provider is
   * chosen without a press.
   */
  shouldForceFirstAvailable: boolean;
  firstAvailableProvider: User | null;
  /**
   * The provider whose choice is being carried out. It holds one ID at most, and a new choice is
   * accepted only while it is empty.
   */
  providersWaiting: readonly ID[];
  filters: ProviderFilters;
}

/**
 * selectFirstAvailable sets the flag, to tell its choice from one that the patient makes on a row.
 */
type Choice = ProviderChoice & { prefersFirstAvailable?: boolean };

pageFactory(
  listPageStyles,
  'SelectProviderPage',
  ({ Parent }) =>
    class SelectProviderPage extends Parent<object, SelectProviderState> {
      /**
       * The styles hold the page to the height of the screen and the list scrolls inside it, so
       * the scene must not scroll as well.
       */
      static override defaultProps = { disableSceneScrolling: true };

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        // Only the first primary provider counts. An empty list gives undefined, and then no
        // provider stands on top.
        const [primaryProviderID] = selectors.getCurrentUserPrimaryProviderIDs(state);
        // The filters begin with the primary provider among the IDs to skip, as componentMounting
        // loads that one by itself.
        return this.own(super.resolveState(context), {
          ...this.getState({
            providersWaiting: [],
            filters: { search: null, skipLoadingUserIDs: primaryProviderID ? [primaryProviderID] : [] },
          }),
          currentPractice: selectors.getCurrentVisitTypePractice(state),
          scheduledVisits: selectors.getScheduledVisits(state),
          visit: selectors.getCurrentVisit(state),
          providers: selectors.getCurrentVisitTypeProviders(state),
          primaryProviderID,
          shouldForceFirstAvailable: selectors.shouldForceFirstAvailable(state),
          firstAvailableProvider: selectors.getFirstAvailableMainProvider(state),
        });
      }

      override componentMounting() {
        super.componentMounting();
        const { primaryProviderID } = this.getState();
        // A failure is shown, and the other providers are listed all the same.
        if (primaryProviderID) void this.runDataAction('getProviderMembership', primaryProviderID);
      }

      async getProviderMembershipAction(providerID: ID): Promise<void> {
        const store = this.getStore();
        if (store) await loadMembership(this, store, providerID);
      }

      /**
       * Goes through the former list, because a canceled visit is no longer among the scheduled
       * ones. However many were declined at once, the message shows once.
       */
      onStateUpdated_scheduledVisits(_visits: readonly Visit[], before: readonly Visit[] = []) {
        if (before.some(this._wasDeclined)) this.declineVisitMessage();
      }

      _wasDeclined({ id }: Visit): boolean | undefined {
        return this.getStore(({ state, selectors }) => {
          // Looks the visit up again by its ID, since the former list holds it as it was before
          // the cancellation.
          const visit = selectors.getVisit(state, id);
          const initiator = selectors.getUser(state, getModelID(visit?.canceled_by));
          // A visit can also leave the list without being canceled, which isn't a decline. One
          // that the patient's side has canceled needs no message either.
          return isVisitCanceled(visit) && !isPatientOrAttendeeUser(initiator);
        });
      }

      declineVisitMessage(): void {
        this.showToastError(this.langTerm('your_provider_has_declined_your_visit'));
      }

      onStateUpdated_shouldForceFirstAvailable(isForced: boolean, before: boolean | undefined) {
        // The comparison with false leaves out the first value, which has undefined before it.
        // Only a change while the page is open makes the choice.
        if (isForced && before === false) void this.selectFirstAvailable();
      }

      async selectFirstAvailable(): Promise<void> {
        // Without an available provider nothing is chosen, and the patient can still use the list.
        const provider = this.getState('firstAvailableProvider');
        if (provider)
          await this.onSelectProvider({ provider, scheduled: false, prefersFirstAvailable: true });
      }

      async onSelectProvider({ provider, scheduled, prefersFirstAvailable }: Choice): Promise<void> {
        // A second press, on whatever row, would make a second visit.
        if (this.getState('providersWaiting', []).length > 0) return;
        // Set before anything is awaited, so that a second press already finds the choice under
        // way.
        this.setState({ providersWaiting: [provider.id] });
        try {
          // Has to be awaited here. Otherwise the finally block would free the rows at once, and a
          // failure would pass by the catch block.
          await this.continueToVisit({ provider, scheduled, prefersFirstAvailable });
        } catch {
          // The action has shown it.
        } finally {
          // Runs after a failure too, or the rows would take no further choice.
          this.setState({ providersWaiting: [] });
        }
      }

      async continueToVisit(choice: Choice): Promise<unknown> {
        const store = this.getStore();
        // Comes before anything is created or changed, so a patient who doesn't agree stays on the
        // page with the request as it was.
        if (!store || !(await this.runDataAction('createTermsAgreement', store))) return undefined;
        // Looked up after the agreement, so that it is the request as it stands by then.
        const visit = getOpenRequest(store);
        if (visit) {
          // An open request is kept and only gets the new provider, whether the choice was for now
          // or for later. The route then decides on the next page.
          await this.runDataAction('updateProvider', store, visit, choice);
          return this.navigateNext();
        }
        // The action returns the route target, so the page that follows depends on the visit that
        // was made.
        if (!choice.scheduled)
          return this.navigateTo(await this.runDataAction('selectProviderAndStartVisit', store, choice));
        // Must be done before the navigation, because the scheduling page looks for this provider
        // in the session before it mounts, and sends the patient back here without one.
        await this.runDataAction('updateSelectedProvider', store, choice.provider.id);
        return this.navigateTo({ flow: 'scheduleVisit', page: 'ScheduleVisitPage' });
      }

      createTermsAgreementAction(store: Store): Promise<boolean> {
        return agreeToPracticeTerms(this, store);
      }

      updateProviderAction(store: Store, visit: Visit, { provider, prefersFirstAvailable = false }: Choice) {
        // A choice without the flag is passed on as false, which marks the provider as picked by
        // the patient.
        return changeProvider(this, store, visit, provider.id, prefersFirstAvailable);
      }

      selectProviderAndStartVisitAction(store: Store, choice: Choice): Promise<RouteTarget> {
        return createPatientVisit(this, store, choice);
      }

      /** The calendar makes the visit with its time. A visit in the session would be moved to that time instead. */
      async updateSelectedProviderAction(_store: Store, providerID: number): Promise<void> {
        await this.enterSession({ visit: null, currentlySelectedProviderID: providerID });
      }

      onFiltersChanged({ filters }: FilterReport): void {
        this.setState({ filters });
      }

      /** An edit doesn't turn a visit for now into one for later, nor the other way round. */
      _getRowRules() {
        // The row on top and the panel below both take these rules, so they hold for the primary
        // provider and the others alike.
        const visit = this.isCurrentFlow('editVisit') ? this.state.visit : undefined;
        return { disableSeeNow: isVisitUnscheduled(visit), disableSchedule: isVisitUnsubmitted(visit) };
      }

      renderSectionTitle(term: TermKey): ReactNode {
        return (
          <AdvancedText role="heading" style={this.style('sectionTitle')}>
            {this.langTerm(term, '{^^term}')}
          </AdvancedText>
        );
      }

      /**
       * Both actions of the row lead to the same method, which tells them apart by the scheduled
       * field of the choice.
       */
      renderPrimaryProvider(provider: User): ReactNode {
        const { currentPractice, providersWaiting } = this.state;
        return (
          <>
            {this.renderSectionTitle('primary_provider')}
            <ContainerView style={this.style('listRowSeparator')} />
            <ProviderRow
              provider={provider}
              practice={currentPractice}
              rowSelectable={false}
              waiting={providersWaiting.includes(provider.id)}
              hideWaitTime={false}
              hidePracticeName={this.isMobileView}
              onSeeNow={this.onSelectProvider}
              onScheduleVisit={this.onSelectProvider}
              {...this._getRowRules()}
            />
            <ContainerView style={this.style('listRowSeparator')} />
            {this.renderSectionTitle('additional_providers')}
          </>
        );
      }

      renderAllProviders(): ReactNode {
        const { providers, primaryProviderID, filters, providersWaiting } = this.state;
        // The primary provider already stands on top, so the list leaves them out, except during a
        // search, which goes through all the providers. The result is memoized because filter
        // makes a new array each time, which would look like a change to the panel at every
        // render.
        const others = (all: readonly User[], primaryID?: number) => all.filter(({ id }) => id !== primaryID);
        return (
          <ProvidersPanel
            providers={
              filters.search
                ? providers
                : this.memoizeWithCacheID('others', others, providers, primaryProviderID)
            }
            filters={filters}
            providersWaiting={providersWaiting}
            onSelectProvider={this.onSelectProvider}
            {...this._getRowRules()}
          />
        );
      }

      override render(): ReactNode {
        const { providers, primaryProviderID } = this.state;
        // Undefined when the primary provider isn't among those of the visit type. The row on top
        // and both section titles are then left out.
        const primaryProvider = providers.find(({ id }) => id === primaryProviderID);
        return super.render(
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            {renderWideHeader(this)}
            <ProviderFilterBar keepSearchFilterFocusOnEnter onChange={this.onFiltersChanged} />
            {primaryProvider && this.renderPrimaryProvider(primaryProvider)}
            {this.renderAllProviders()}
          </ContainerView>,
        );
      }
    },
  () => selectProviderRoutes,
);
