/*
 * Loads a patient's latest completed visits and health document side by side, and draws them as a
 * list of sections or as the one panel opened from it. Both loads start when the component mounts
 * and again when another patient is passed in, and their answers reach the state if that patient
 * is still shown. They keep separate statuses, so one can fail while the other is displayed. After
 * a provider's first read the history may be stored as acknowledged, and the confirmation below
 * the list compares later changes with it. selectedSection decides between list and panel.
 */
import type { ReactNode } from 'react';
import { Button, ContainerView, PanelBase } from '@/app/kit';
import { HEALTH_RECORD_PARTS, SideBarRow, type SideBarSection, type SideBarSelection } from '@/app/visits';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import {
  canUserModifyData,
  type ID,
  isAttendeeUser,
  isPatientUser,
  isProviderUser,
  type PHIRecord,
  type User,
  type Visit,
} from '@/store';
import { ChartConfirmation } from './chart-confirmation';
import { isHealthRecordEmpty } from './history-changes';
import { patientProfilePanelStyles } from './patient-profile-panel-styles';
import { getPanelSections, HEALTH_RECORDS_ROW, isHealthSection, type ProfileFacts } from './profile-sections';

interface PatientProfilePanelProps {
  patient: User;
}

/**
 * The three facts left out are supplied by renderSections at each drawing, so they can't go stale
 * in the state.
 */
interface PatientProfilePanelState
  extends Omit<ProfileFacts, 'patient' | 'isRecordEmpty' | 'reloadDocument'> {
  currentPracticeID: ID | null | undefined;
  healthRecord?: PHIRecord;
  requireChartConfirmation: boolean;
  selectedSection: SideBarSection | null;
  /**
   * The rowIndex of the open row, or -1 for none.
   */
  expandedSectionIndex: number;
}

const HISTORY_LENGTH = 3;

/**
 * What a patient starts with, used both as the defaults and as the reset when the patient changes.
 * A new value that belongs to one patient has to be listed here, or the next patient would inherit
 * it.
 */
const UNLOADED = {
  documentStatus: 'loading',
  historyStatus: 'loading',
  visitHistory: [],
  selectedSection: null,
  expandedSectionIndex: -1,
} as const;

/** One patient in the side bar: a list of sections, or the one panel that was opened from it. */
export const PatientProfilePanel = componentFactory(
  'PatientProfilePanel',
  ({ Parent }) =>
    class PatientProfilePanel extends Parent<PatientProfilePanelProps, PatientProfilePanelState> {
      static override styleSheet = patientProfilePanelStyles;

      override resolveState(context: ResolveContext<PatientProfilePanelProps>): Values {
        const { state, selectors, props } = context;
        const user = selectors.getCurrentUser(state);
        const healthRecord = selectors.getUserHealthRecord(state, props.patient);
        // Patients and attendees are not asked to confirm a chart, whatever the visit type says. A
        // provider may always write, and another user needs canUserModifyData for this patient.
        return this.own(super.resolveState(context), {
          ...this.getState(UNLOADED),
          currentPracticeID: selectors.getCurrentPracticeID(state),
          healthRecord,
          requireChartConfirmation:
            Boolean(selectors.getVisitTypePreference(state, 'phi_require_chart_confirmation', false)) &&
            !isPatientUser(user) &&
            !isAttendeeUser(user),
          readOnly: !isProviderUser(user) && !canUserModifyData(props.patient, user),
          acceptsInsurance: Boolean(selectors.practiceAcceptsInsurance(state)),
          // Without a visit, the current visit type may be that of another patient.
          keepsHealthRecord: selectors.isHealthRecordRequired(
            state,
            HEALTH_RECORD_PARTS,
            Boolean(selectors.getCurrentVisit(state)),
          ),
        });
      }

      override componentMounted() {
        super.componentMounted();
        this._load();
      }

      /**
       * The first load belongs to componentMounted. A new record with the same id is an update of
       * the same patient and loads nothing.
       */
      onPropUpdated_patient(patient: User, previous: User | undefined, initial: boolean) {
        if (initial || patient.id === previous?.id) return;
        // Reset before loading, so the former patient's visits and open panel don't stand under
        // the new one.
        this.setState(UNLOADED);
        this._load(patient);
      }

      // ---------------------------------------------------------------- loading

      _load(patient = this.props.patient): void {
        // Neither call waits for the other, and each turns its own failure into a status.
        void this._getPatientHistory(patient);
        void this.getUserHealthDocument(patient);
      }

      /** Drops an answer about the patient who was shown before. */
      _setStateOf(patient: User, state: Partial<PatientProfilePanelState>): void {
        // If patient 5 gives way to 8 while a call runs, the answer for 5 finds 8 in the props and
        // is dropped. Ids are compared because the record object may have been replaced meanwhile.
        if (patient.id === this.props.patient.id) this.setState(state);
      }

      async _getPatientHistory(patient: User): Promise<void> {
        await this.runNamedAction('getPatientVisitHistory', patient.id).then(
          (visitHistory) => this._setStateOf(patient, { visitHistory, historyStatus: 'loaded' }),
          () => this._setStateOf(patient, { historyStatus: 'failed' }),
        );
      }

      /** Each row reads the health document of its visit. */
      async getPatientVisitHistoryAction(patientID: ID): Promise<readonly Visit[]> {
        const answer = await this.rarezeAPI('getVisits', {
          practiceID: this.state.currentPracticeID,
          filters: { patient_id: patientID, limit: HISTORY_LENGTH, status: 'completed' },
        });
        // Stored before the visits are returned, so what came with them is in the store when the
        // rows are drawn.
        await this.getStore()?.multiDispatchUpdate({ data: answer?.data });
        return answer?.data.visits ?? [];
      }

      async getUserHealthDocument(patient: User): Promise<void> {
        // Looked up once for the patient of this call, so the acknowledgement further down goes to
        // the record that was read, even if the panel has moved on.
        const record = this.getStore(({ state, selectors }) => selectors.getUserHealthRecord(state, patient));
        try {
          // Read anew, since the patient may have entered a first allergy during the call.
          const options = { awaitingState: 'healthDocument', force: true };
          const document = await this.getHealthDocument(record, options);
          // The sections draw the store's record rather than this document, so the store is waited
          // for before the status says 'loaded'.
          await this.getStore()?.finalizeDispatch();
          this._setStateOf(patient, { documentStatus: 'loaded' });
          if (document && !document.confirmed_phh) await this.startChartConfirmation(record);
        } catch (error) {
          console.error(error);
          // A failure to store the acknowledgement lands here too. By then the status is 'loaded'
          // and the document can be shown, so it isn't marked as failed.
          if (this.state.documentStatus === 'loading')
            this._setStateOf(patient, { documentStatus: 'failed' });
        }
      }

      /**
       * Handed to the sections as their way to try a failed read again. The visit history is not
       * loaded anew.
       */
      reloadDocument(): void {
        this.setState({ documentStatus: 'loading' });
        void this.getUserHealthDocument(this.props.patient);
      }

      /** Stores the history as acknowledged when a provider first sees it: later changes are compared with that. */
      async startChartConfirmation(record: PHIRecord | undefined): Promise<void> {
        const isProvider = this.getStore(({ state, selectors }) =>
          isProviderUser(selectors.getCurrentUser(state)),
        );
        if (!isProvider || !this.state.requireChartConfirmation) return;
        // An acknowledgement that exists already is kept. Otherwise { conditions: ['Asthma'] } is
        // saved as it stands, which gives no changes now, and an Eczema added later makes
        // 'conditions' one to confirm.
        await this.updateHealthDocument(
          record,
          ({ confirmed_phh, phh }) => ({ confirmed_phh: confirmed_phh ?? phh ?? {} }),
          { awaitingState: 'chartConfirmation' },
        );
      }

      // ---------------------------------------------------------------- sections

      onSelectSection({ section }: SideBarSelection): void {
        // A section without a panel has nothing to open here; it can still expand in place.
        if (section.panel) this.setState({ selectedSection: section });
      }

      async onBack(): Promise<void> {
        if (!(await this.mayLeaveSideBar())) return;
        const { selectedSection } = this.state;
        // Coming back from a health section reopens the Health Records row it was picked from.
        // From elsewhere the list returns with all rows closed.
        const expandedSectionIndex =
          selectedSection && isHealthSection(selectedSection) ? HEALTH_RECORDS_ROW : -1;
        this.setState({ selectedSection: null, expandedSectionIndex });
      }

      // ---------------------------------------------------------------- drawing

      renderSections(): ReactNode {
        const { healthRecord, expandedSectionIndex } = this.state;
        // A record that is missing or not loaded counts as empty too, so the sections also get
        // documentStatus to tell these cases apart.
        const isRecordEmpty = isHealthRecordEmpty(healthRecord?.document);
        const { patient } = this.props;
        const { reloadDocument } = this;
        // One index serves all rows, so opening one closes another. A row that reports expanded as
        // true sets it to -1; a closed row 2 sets it to 2.
        return getPanelSections({ ...this.state, patient, isRecordEmpty, reloadDocument }).map(
          ({ rowIndex = -1, ...section }) => (
            <SideBarRow
              key={rowIndex}
              {...section}
              expanded={rowIndex === expandedSectionIndex}
              onExpandChange={({ expanded }) =>
                this.setState({ expandedSectionIndex: expanded ? -1 : rowIndex })
              }
              onSelect={this.onSelectSection}
            />
          ),
        );
      }

      renderBackButton({ parentCaption }: SideBarSection): ReactNode {
        return (
          <Button
            type="link"
            testID="panelBack"
            leftIcon="fal-fa-long-arrow-left"
            caption={parentCaption ?? this.langTerm('patient_profile')}
            style={this.style('backButton')}
            internalContainerStyle={this.style('backButtonContent')}
            leftIconStyle={this.style('backButtonIcon')}
            captionStyle={this.style('backButtonCaption')}
            onPress={this.onBack}
          />
        );
      }

      override render(): ReactNode {
        // The confirmation stands under the list alone, and waits for 'loaded' so that it isn't
        // judged by an older document. Its key is the record's id, which gives another patient's
        // record a fresh component.
        const { selectedSection, requireChartConfirmation, healthRecord, documentStatus } = this.state;
        const Panel = selectedSection?.panel;
        return super.render(
          <>
            {selectedSection && this.renderBackButton(selectedSection)}
            {/* The key scrolls back to the top when a panel opens or closes. */}
            <ContainerView
              key={Panel ? 'panel' : 'list'}
              enableScrolling
              style={this.style('scrollArea')}
              contentContainerStyle={this.style('scrollContent')}
              testID="patientProfile"
            >
              {Panel ? <Panel {...selectedSection.props} /> : this.renderSections()}
            </ContainerView>
            {!Panel && requireChartConfirmation && documentStatus === 'loaded' && healthRecord && (
              <ChartConfirmation key={healthRecord.id} healthRecord={healthRecord} />
            )}
          </>,
        );
      }
    },
  { parent: PanelBase },
);
