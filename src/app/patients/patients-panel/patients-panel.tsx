/*
 * Shows a practice's patients as a list loaded in portions, with a filter bar above it and
 * messages for an empty result. A search goes out with the current filters, its records are
 * written to the store, and its users and totals go to the data source, while the rows are drawn
 * from the store's patients. A press on a row toggles the selection, which is kept both in the
 * panel's state and in the session, and outside mobile it also opens or closes the side bar. A
 * press and a change of filters both ask whether the side bar may be left, but just the press is
 * given up when the answer is no.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  Button,
  ContainerView,
  DataSource,
  type FilterReport,
  Icon,
  LoadingSpinner,
  type LoadRequest,
  PanelBase,
  type RowRenderArguments,
} from '@/app/kit';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import { type ID, isPatientUser, type PreferenceName, type User } from '@/store';
import { CreatePatientModal } from '../create-patient-modal/create-patient-modal';
import { PatientFilterBar } from '../patient-filter-bar/patient-filter-bar';
import { getPatientFilters, type PatientFilters } from '../patient-filters';
import { type PatientPress, PatientRowPanel } from '../patient-row-panel/patient-row-panel';
import { patientsPanelStyles } from './patients-panel-styles';

export interface PatientSelection extends PatientPress {
  /**
   * The selection as it was before the press, or null if there was none.
   */
  currentSelectedPatientID: ID | null;
  /** Null when the press has cleared the selection. */
  selectedPatientID: ID | null;
}

interface PatientsPanelProps {
  onSelectPatient?: Handler<PatientSelection>;
}

interface PatientsPanelState {
  patients: readonly User[];
  sideBarOpen: boolean;
  currentUser?: User;
  /**
   * The session's selection. The panel's own selectedPatientID is the one that a press is compared
   * with.
   */
  currentlySelectedPatientID?: ID | null;
  createPatientFeature: boolean;
  isQuickEntryVisitsFeatureEnabled: boolean;
  filters: PatientFilters;
  selectedPatientID: ID | null;
  showSearchBar: boolean;
}

/** A phone offers the search only for a list of at least so many patients. */
const SEARCHABLE_COUNT = 10;

/** The practice's patients. The service says who matches and in which order; the rows show the store's records. */
export const PatientsPanel = componentFactory(
  'PatientsPanel',
  ({ Parent }) =>
    class PatientsPanel extends Parent<PatientsPanelProps, PatientsPanelState> {
      static override styleSheet = patientsPanelStyles;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const allows = (name: PreferenceName) => Boolean(selectors.getPracticePreferenceValue(state, name));
        // The quick-entry preference counts outside mobile alone, so a phone sends its search as a
        // text even in a practice that has the feature.
        return this.own(super.resolveState(context), {
          ...this.getState({
            filters: { status: 'all', activity: 'all', search: null },
            selectedPatientID: null,
            showSearchBar: !this.isMobileView,
          }),
          patients: selectors.getPatients(state),
          sideBarOpen: Boolean(this.getApp()?.isSideBarOpen()),
          currentUser: selectors.getCurrentUser(state),
          currentlySelectedPatientID: selectors.getCurrentlySelectedPatientID(state),
          createPatientFeature: allows('feature_flag_create_patient'),
          isQuickEntryVisitsFeatureEnabled: !this.isMobileView && allows('quick_entry_visits'),
        });
      }

      override componentMounting() {
        super.componentMounting();
        this.switchToNuv('provider/patients');
      }

      // ---------------------------------------------------------------- loading

      override dataSourceIsResponsive(): boolean {
        return true;
      }

      override getDataSourceItems(): readonly User[] {
        return this.state.patients;
      }

      /**
       * With quick entry on and 5 picked in the search, the default filters become { status:
       * 'all', activity: 'all', id: 5 }. With it off, the 5 stays under search.
       */
      getFilters() {
        const { filters, isQuickEntryVisitsFeatureEnabled } = this.state;
        return getPatientFilters({ filters, isQuickEntryVisitsFeatureEnabled });
      }

      override async onDataSourceLoadItems({ offset, limit, onlyIDs }: LoadRequest) {
        const answer = await this.rarezeAPI('searchPatients', {
          ...this.getFilters(),
          offset,
          limit,
          fields: onlyIDs ? ['id'] : undefined,
        });
        // Without an answer, neither the store nor the search bar is touched.
        if (!answer) return undefined;
        const { data, meta } = answer;
        const users = data.users ?? [];
        // This turns the bar on and leaves it on: a total of 10 shows it, and a later search with
        // 2 hits doesn't take it away from the person who is typing. A missing total counts as 0.
        if ((meta.total ?? 0) >= SEARCHABLE_COUNT) this.setState({ showSearchBar: true });
        // Awaited, so that the store has the records before the data source hears of them, since
        // the rows are drawn from there. An answer with bare ids has nothing to draw and isn't
        // stored.
        if (!onlyIDs) await this.getStore()?.multiDispatchUpdate({ data });
        // The number of users in this answer stands in when the service gives no total_in_set.
        return this.dataSourceLoadedItemsResponse(users, meta.total, meta.total_in_set ?? users.length);
      }

      async onFiltersChanged({ filters }: FilterReport): Promise<void> {
        // The filters must be in the state before the reload at the end, because getFilters reads
        // them there. They are set before the question, so the list follows them whether or not
        // the side bar is left.
        this.setStatePassive({ filters });
        // Who stays with what they are writing in the side bar keeps its patient selected.
        if (await this.mayLeaveSideBar()) {
          this.toggleSideBar(false);
          void this.enterSession({ visit: null, currentlySelectedPatientID: null });
          this.setStatePassive({ selectedPatientID: null });
        }
        await this.restartDataSource();
      }

      // ---------------------------------------------------------------- selecting

      onStateUpdated_currentlySelectedPatientID(id: ID | null | undefined) {
        // Copies a selection that was cleared in the session, but not a new one. If a 5 were left
        // behind here, the next press on patient 5 would count as the second one and select
        // nobody.
        if (!id) this.setState({ selectedPatientID: null });
      }

      /**
       * Selects a patient, or clears the selection when the same one is pressed again. With 5
       * selected, a press on 5 gives null and closes the side bar, and a press on 8 gives 8 and
       * opens it for 8. If the side bar may not be left, the result is false and session, state
       * and owner hear nothing.
       */
      async onSelectPatient({ event, patient }: PatientPress): Promise<unknown> {
        if (!(await this.mayLeaveSideBar())) return false;
        const { id } = patient;
        // Read after the wait, since the selection may have changed while the question was open.
        const previous = this.state.selectedPatientID;
        const selectedPatientID = id === previous ? null : id;
        void this.enterSession({
          visit: null,
          currentlySelectedVisitID: null,
          currentlySelectedPatientID: selectedPatientID,
        });
        this.triggerAnalyticsEvent({
          action: 'selected',
          actionTarget: 'patient',
          targetType: 'row',
          value: id,
          extraData: [null, id],
        });
        // On mobile the side bar is left alone, and the owner learns of the selection through
        // onSelectPatient. The comparison is with null, so it is the cleared selection that closes
        // the bar, not an id that happens to be falsy.
        if (!this.isMobileView) this.toggleSideBar(selectedPatientID !== null, undefined, { patientID: id });
        this.setState({ selectedPatientID });
        return this.callProvidedCallback('onSelectPatient', {
          event,
          patient,
          currentSelectedPatientID: previous,
          selectedPatientID,
        });
      }

      onCreatePatient(): void {
        this.pushModal(<CreatePatientModal />);
      }

      // ---------------------------------------------------------------- drawing

      override hideDataSourceLoadingPlaceholder(): boolean {
        return false;
      }

      override renderDataSourceRow({ item, index, key }: RowRenderArguments): ReactNode {
        return (
          <PatientRowPanel
            key={key}
            patient={item as User}
            index={index}
            hideGenderAge={false}
            hideDependent={false}
            onSelect={this.onSelectPatient}
          />
        );
      }

      override renderDataSourceEmptyList(): ReactNode {
        const { currentUser, createPatientFeature } = this.state;
        // Separates a search without hits from a practice without patients. The greeting and the
        // button for a first patient belong to the second case.
        if (this.dataSourceHasAnyItems()) {
          return (
            <ContainerView style={this.style('noItemsFoundContainer')}>
              <Icon icon="search-documents" style={this.style('noItemsFoundIcon')} />
              <AdvancedText style={this.style('noItemsFoundText')}>
                {this.langTerm('no_patients_for_search_criteria')}
              </AdvancedText>
            </ContainerView>
          );
        }
        // An empty first name falls back to the term as well, which ?? would not do.
        const first_name = currentUser?.first_name || this.langTerm('no_name');
        return (
          <ContainerView style={this.style('emptyRoomMessageContainer')}>
            <Icon icon="patients" style={this.style('emptyRoomMessageIcon')} />
            <AdvancedText style={this.style('emptyRoomMessageTitle')}>
              {this.langTerm('hi_first_name', { first_name })}
            </AdvancedText>
            <AdvancedText style={this.style('emptyRoomMessageText')}>
              {this.langTerm('no_patients_found')}
            </AdvancedText>
            {createPatientFeature && (
              <Button
                caption={this.langTerm('create_patient', '{^^term}')}
                style={this.style('emptyListButton')}
                onPress={this.onCreatePatient}
                actionable
              />
            )}
          </ContainerView>
        );
      }

      override renderContent({ children }: { children?: ReactNode }): ReactNode {
        const { showSearchBar, currentUser, sideBarOpen } = this.state;
        // During the first load a spinner stands in for the list, and the children are held back
        // with it. The filter bar has its own conditions: it needs showSearchBar, a user who isn't
        // a patient, and a data source with items. An open side bar hides the search in it, not
        // the whole bar.
        const isLoading = this.isWaiting('data', 'initial');
        return (
          <>
            {showSearchBar && !isPatientUser(currentUser) && this.dataSourceHasAnyItems() && (
              <PatientFilterBar onChange={this.onFiltersChanged} hideSearch={sideBarOpen} />
            )}
            <ContainerView
              className="rarezeAppAvoidSideBar"
              style={this.style('contentContainer', !isLoading && 'contentContainerWithVisits')}
              testID="patientList"
            >
              {isLoading ? <LoadingSpinner size="large" /> : this.renderDataSource()}
              {!isLoading && children}
            </ContainerView>
          </>
        );
      }
    },
  { parent: PanelBase, mixins: [DataSource] },
);
