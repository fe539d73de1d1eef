/*
 * Gathers what the insurance form works on and keeps it in step with the patient and the practice.
 * resolveState takes the patient, preferences, texts and fields from the store; loadInsurance then
 * reads the stored insurance and the companies, and showInsurance makes that insurance the
 * starting point for later changes. selectPartner derives the mode from the company, and the mode
 * decides which of the practice's forms is fetched. A fetched form goes into the store and comes
 * back as state through resolveState.
 */
import type { FieldDefinition } from '@/app/kit';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { ID, Insurance, PHIRecord, PreferenceName, User } from '@/store';
import { prettify } from '@/utils';
import { InsuranceActions } from '../insurance-actions';
import {
  getInsuranceMode,
  getStoredPartner,
  type InsuranceMode,
  type TradingPartner,
  typedCompany,
} from '../insurance-data';

interface InsuranceSourcesProps {
  /** Whose insurance it is. */
  user?: User | null;
}

interface InsuranceSourcesState {
  insuranceUser: User | undefined;
  /**
   * Without a health record nothing is read, and the form begins with an empty insurance.
   */
  healthRecord: PHIRecord | undefined;
  masterUserID: ID | null;
  practiceID: ID | undefined;
  /**
   * When this is off, validateInsuranceData answers with success and asks no insurer.
   */
  validateInsurance: boolean;
  /**
   * Lets fetchCompanyOptions offer the typed text as a company.
   */
  practiceAcceptsManualInsurance: boolean;
  /** The practice asks no insurer, so a listed company has the same fields as a typed one. */
  isAllByHand: boolean;
  /**
   * The prefixes "manual" and "supported" are the values of InsuranceMode. Keys such as this one
   * are put together from the mode, so they must be renamed along with it.
   */
  manualInsuranceFields: readonly FieldDefinition[];
  supportedInsuranceFields: readonly FieldDefinition[];
  defaultInsuranceDescription: string | undefined;
  manualInsuranceDescription: string | undefined;
  supportedInsuranceDescription: string | undefined;
  /** As it is being edited; absent until the stored one has been read. */
  insuranceData: Insurance | undefined;
  /**
   * Set when the insurance could not be read; the form then offers a retry instead of its fields.
   */
  hasLoadFailed?: boolean;
  tradingPartners: readonly TradingPartner[];
  selectedTradingPartner: TradingPartner | undefined;
}

/** Brings together what the insurance form shows: the patient's insurance, the companies, and the practice's fields. */
export const InsuranceSources = mixinFactory(
  'InsuranceSources',
  ({ Parent }) =>
    class InsuranceSources extends Parent<InsuranceSourcesProps, InsuranceSourcesState> {
      /** The insurance as it was read or saved last, and those that were sent since without an answer. */
      declare _insurancesBefore?: readonly Insurance[];

      override resolveState(context: ResolveContext<InsuranceSourcesProps>): Values {
        const { state, selectors, props } = context;
        const verbiage = (name: string) => selectors.getCurrentPracticeCustomVerbiage(state, name);
        const preference = (name: PreferenceName) =>
          Boolean(selectors.getPracticePreferenceValue(state, name));
        // The first of these that exists is used, and a null user prop counts as absent.
        const insuranceUser =
          props.user ??
          selectors.getCurrentVisitPatient(state) ??
          selectors.getSelectedUser(state) ??
          selectors.getUser(state, state.data.session.currentlySelectedPatientID) ??
          selectors.getCurrentUser(state);
        // isAllByHand needs typed companies accepted and listed ones not: on and off give true, on
        // and on give false.
        return this.own(super.resolveState(context), {
          healthRecord: selectors.getUserHealthRecord(state, insuranceUser),
          insuranceUser,
          masterUserID: selectors.getMasterUserID(state),
          practice: selectors.getCurrentPractice(state),
          practiceID: selectors.getCurrentPracticeID(state) ?? undefined,
          validateInsurance: preference('validate_insurance_visit_confirmation_flow'),
          practiceAcceptsManualInsurance: preference('accept_manual_insurance'),
          isAllByHand: preference('accept_manual_insurance') && !preference('accept_supported_insurance'),
          manualInsuranceFields: selectors.getCurrentPracticeManualInsuranceFormFields(state),
          supportedInsuranceFields: selectors.getCurrentPracticeSupportedInsuranceFormFields(state),
          defaultInsuranceDescription: verbiage('insurance_descriptive_text'),
          manualInsuranceDescription: verbiage('manual_insurance_description'),
          supportedInsuranceDescription: verbiage('supported_insurance_description'),
          manualInsuranceAgreement: verbiage('manual_insurance_agreement'),
          supportedInsuranceAgreement: verbiage('supported_insurance_agreement'),
        });
      }

      override componentMounted() {
        super.componentMounted();
        void this.loadInsurance();
      }

      onStateUpdated_insuranceUser(user: User | undefined, previous: User | undefined, initial: boolean) {
        // componentMounted does the first load, so the initial call is skipped. The ids are
        // compared because loading discards what is being edited, which a new object for the same
        // patient must not cause.
        if (!initial && user?.id !== previous?.id) void this.loadInsurance();
      }

      async loadInsurance(): Promise<void> {
        const { insuranceUser: user, healthRecord, practiceID } = this.state;
        // Puts the form back to waiting, so the former patient's insurance is not shown meanwhile,
        // and clears an earlier failure.
        this.setState({ insuranceData: undefined, hasLoadFailed: false });
        // A failed read gives undefined, which is told apart below from the empty object of a
        // patient without a health record.
        const [insuranceData, tradingPartners] = await Promise.all([
          healthRecord && user
            ? this.loadInsuranceDataAction({ healthRecord, user }).catch(() => undefined)
            : {},
          this.runDataAction('loadTradingPartners', practiceID),
        ]);
        // The patient may have changed during the wait. That change has started a load of its own,
        // and this answer must not be shown for the wrong person.
        if (user?.id !== this.state.insuranceUser?.id) return;
        // An empty form would be saved over what is stored.
        if (!insuranceData) return this.setState({ hasLoadFailed: true });
        this.setState({ tradingPartners });
        this.showInsurance(insuranceData);
      }

      showInsurance(insuranceData: Insurance): void {
        // Later changes are measured against this insurance, so earlier ones that had no answer
        // are dropped from the list.
        this._insurancesBefore = [insuranceData];
        this.setState({ insuranceData });
        this.selectPartner(getStoredPartner(insuranceData));
      }

      selectPartner(selectedTradingPartner: TradingPartner | undefined): void {
        const mode = getInsuranceMode(selectedTradingPartner);
        // A listed company with the id 123 has the mode "supported", but "manual" where all is by
        // hand. Only the fields and texts follow this: saving looks at the company itself, and
        // still stores its id.
        this.setState({
          selectedTradingPartner,
          insuranceMode: mode && this.state.isAllByHand ? 'manual' : mode,
        });
        // Must follow setState, as loadModeFields reads the mode from the state.
        void this.loadModeFields();
      }

      // ---------------------------------------------------------------- the practice's fields

      getModeFields(): readonly FieldDefinition[] {
        // Empty without a company, and also while the practice's form is still on its way.
        const { insuranceMode } = this.state;
        return insuranceMode ? this.state[`${insuranceMode}InsuranceFields`] : [];
      }

      /** Fetches the practice's form for the present mode, unless the store has it. That form may have no fields. */
      loadModeFields(): Promise<void> {
        const { insuranceMode, practiceID } = this.state;
        const form = this.getStore(({ state, selectors }) =>
          insuranceMode === 'manual'
            ? selectors.getCurrentPracticeManualInsuranceForm(state)
            : selectors.getCurrentPracticeSupportedInsuranceForm(state),
        );
        // _requireModeFields waits for this promise before a save, and handles its failure.
        // Without a mode there is nothing to fetch, whatever the store holds.
        return insuranceMode && !form
          ? this.runNamedAction('loadInsuranceForm', insuranceMode, practiceID!)
          : Promise.resolve();
      }

      /** A change of language empties the store's forms. */
      onStateUpdated_manualInsuranceFields() {
        // Fetches only if the present mode's form is missing, so the update that a fetch brings
        // doesn't start another.
        void this.loadModeFields();
      }

      onStateUpdated_supportedInsuranceFields() {
        void this.loadModeFields();
      }

      async loadInsuranceFormAction(mode: InsuranceMode, practiceID: ID): Promise<void> {
        const route =
          mode === 'manual'
            ? 'getPracticeCurrentManualInsuranceForm'
            : 'getPracticeCurrentSupportedInsuranceForm';
        const answer = await this.rarezeAPI(route, { practiceID });
        // Waits for the store, so that whoever awaits the action finds the form there.
        await this.getStore()?.multiDispatchUpdate({ data: answer?.data });
      }

      // ---------------------------------------------------------------- the companies

      async fetchCompanyOptions(text: string): Promise<TradingPartner[]> {
        const partners = await this.runNamedAction('loadTradingPartners', this.state.practiceID, text);
        // The typed company comes first, ahead of the matches, and its id "manual" gives it that
        // mode once chosen. An empty text lists only what the service returned.
        return text && this.state.practiceAcceptsManualInsurance
          ? [typedCompany(prettify(text, true)), ...partners]
          : partners;
      }
    },
  { mixins: [InsuranceActions] },
);
