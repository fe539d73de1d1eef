import type { ReactNode } from 'react';
import { getStatus } from '@/api';
import {
  ContainerView,
  type FieldDefinition,
  FieldsHelper,
  Formable,
  type PageRules,
  VerbiageView,
} from '@/app/kit';
import { HealthRecordFailure, InsuranceValidationStatus } from '@/app/people';
import { componentFactory, type ResolveContext, type StyleInput, type Values } from '@/framework';
import type { ID, Insurance, PHIRecord, PreferenceName, User } from '@/store';
import { noe, prettify } from '@/utils';
import { InsuranceActions } from '../insurance-actions';
import {
  getInsuranceMode,
  getStoredPartner,
  type InsuranceMode,
  type InsuranceValues,
  type TradingPartner,
  toInsuranceData,
  typedCompany,
} from '../insurance-data';
import type { EligibilityResult } from '../verification';
import {
  getCompanyFieldDefinition,
  getConsentFieldDefinition,
  getFieldMask,
  getFieldValue,
  getRelationshipOptions,
  type InsuranceFieldContext,
  RELATIONSHIP,
} from './insurance-fields';
import { insuranceFormStyles } from './insurance-form-styles';

export interface InsuranceFormProps {
  /** Whose insurance it is. */
  user?: User | null;
  hideVerificationStatus?: boolean;
  /** False keeps the company field for a patient who has said that there is no insurance. */
  disallowNoInsurance?: boolean;
  insuranceDescriptionContainerStyle?: StyleInput;
  insuranceDescriptionStyle?: StyleInput;
}

interface InsuranceFormState {
  insuranceUser: User | undefined;
  healthRecord: PHIRecord | undefined;
  masterUserID: ID | null;
  practiceID: ID | undefined;
  validateInsurance: boolean;
  practiceAcceptsManualInsurance: boolean;
  manualInsuranceFields: readonly FieldDefinition[];
  supportedInsuranceFields: readonly FieldDefinition[];
  defaultInsuranceDescription: string | undefined;
  manualInsuranceDescription: string | undefined;
  supportedInsuranceDescription: string | undefined;
  /** As it is being edited; absent until the stored one has been read. */
  insuranceData: Insurance | undefined;
  hasLoadFailed?: boolean;
  tradingPartners: readonly TradingPartner[];
  selectedTradingPartner: TradingPartner | undefined;
}

/** A patient's insurance: the company, and then the fields that the practice asks for that kind of company. */
export const InsuranceForm = componentFactory(
  'InsuranceForm',
  ({ Parent }) =>
    class InsuranceForm extends Parent<InsuranceFormProps, InsuranceFormState> {
      static override styleSheet = insuranceFormStyles;

      /** The consent that is on record for a save of this patient's that has not succeeded yet. */
      declare _recordedConsent?: string;

      override resolveState(context: ResolveContext<InsuranceFormProps>): Values {
        const { state, selectors, props } = context;
        const verbiage = (name: string) => selectors.getCurrentPracticeCustomVerbiage(state, name);
        const preference = (name: PreferenceName) =>
          Boolean(selectors.getPracticePreferenceValue(state, name));
        const insuranceUser =
          props.user ??
          selectors.getCurrentVisitPatient(state) ??
          selectors.getSelectedUser(state) ??
          selectors.getUser(state, state.data.session.currentlySelectedPatientID) ??
          selectors.getCurrentUser(state);
        return {
          ...super.resolveState(context),
          healthRecord: selectors.getUserHealthRecord(state, insuranceUser),
          insuranceUser,
          masterUserID: selectors.getMasterUserID(state),
          practice: selectors.getCurrentPractice(state),
          practiceID: selectors.getCurrentPracticeID(state),
          validateInsurance: preference('validate_insurance_visit_confirmation_flow'),
          practiceAcceptsManualInsurance: preference('accept_manual_insurance'),
          manualInsuranceFields: selectors.getCurrentPracticeManualInsuranceFormFields(state),
          supportedInsuranceFields: selectors.getCurrentPracticeSupportedInsuranceFormFields(state),
          defaultInsuranceDescription: verbiage('insurance_descriptive_text'),
          manualInsuranceDescription: verbiage('manual_insurance_description'),
          supportedInsuranceDescription: verbiage('supported_insurance_description'),
          manualInsuranceAgreement: verbiage('manual_insurance_agreement'),
          supportedInsuranceAgreement: verbiage('supported_insurance_agreement'),
        };
      }

      // ---------------------------------------------------------------- loading

      override componentMounted() {
        super.componentMounted();
        void this._load();
      }

      onStateUpdated_insuranceUser(user: User | undefined, previous: User | undefined, initial: boolean) {
        if (!initial && user?.id !== previous?.id) void this._load();
      }

      async _load(): Promise<void> {
        const { insuranceUser: user, healthRecord, practiceID } = this.state;
        this._recordedConsent = undefined;
        this.setState({ insuranceData: undefined, hasLoadFailed: false });
        const [insuranceData, tradingPartners] = await Promise.all([
          healthRecord && user
            ? this.loadInsuranceDataAction({ healthRecord, user }).catch(() => undefined)
            : {},
          this.runDataAction('loadTradingPartners', practiceID),
        ]);
        if (user?.id !== this.state.insuranceUser?.id) return;
        // An empty form would be saved over what is stored.
        if (!insuranceData) return this.setState({ hasLoadFailed: true });
        this.setState({ insuranceData, tradingPartners });
        this._selectPartner(getStoredPartner(insuranceData));
      }

      _selectPartner(selectedTradingPartner: TradingPartner | undefined): void {
        this.setState({ selectedTradingPartner, insuranceMode: getInsuranceMode(selectedTradingPartner) });
        this._loadModeFields().catch(() => {});
      }

      /** A change of language empties the store's forms. */
      onStateUpdated_manualInsuranceFields() {
        this._loadModeFields().catch(() => {});
      }

      onStateUpdated_supportedInsuranceFields() {
        this._loadModeFields().catch(() => {});
      }

      _getModeFields(): readonly FieldDefinition[] {
        const { insuranceMode } = this.state;
        return insuranceMode ? this.state[`${insuranceMode}InsuranceFields`] : [];
      }

      /** Fetches the practice's fields for the present mode, unless the store has them. */
      async _loadModeFields(): Promise<void> {
        const { insuranceMode, practiceID } = this.state;
        if (insuranceMode && noe(this._getModeFields()))
          await this.runNamedAction('loadInsuranceForm', insuranceMode, practiceID!);
      }

      async loadInsuranceFormAction(mode: InsuranceMode, practiceID: ID): Promise<void> {
        const route =
          mode === 'manual'
            ? 'getPracticeCurrentManualInsuranceForm'
            : 'getPracticeCurrentSupportedInsuranceForm';
        const answer = await this.rarezeAPI(route, { practiceID });
        await this.getStore()?.multiDispatchUpdate({ data: answer?.data });
      }

      async fetchCompanyOptions(text: string): Promise<TradingPartner[]> {
        const partners = await this.runNamedAction('loadTradingPartners', this.state.practiceID, text);
        return text && this.state.practiceAcceptsManualInsurance
          ? [typedCompany(prettify(text, true)), ...partners]
          : partners;
      }

      // ---------------------------------------------------------------- editing

      /** Keeps what the fields hold, since they may go and come back, with these changes over it. */
      _keepValues(changes: Insurance = {}): void {
        const data = this._toInsuranceData(this.value() ?? {});
        this.setState({ insuranceData: this.cleanupInsuranceData({ ...data, ...changes }) });
      }

      onCompanyChange(partner: TradingPartner | null): void {
        this._keepValues(partner ? { no_insurance: false } : {});
        this._selectPartner(partner ?? undefined);
      }

      onNoInsuranceChange(no_insurance: boolean): void {
        this._keepValues({ no_insurance });
      }

      onRelationshipChange(relationship_to_patient: string): void {
        this._keepValues({
          relationship_to_patient,
          policy_holder_first_name: null,
          policy_holder_last_name: null,
          policy_holder_dob: null,
        });
      }

      // ---------------------------------------------------------------- what hosts call

      _toInsuranceData(values: InsuranceValues): Insurance {
        const {
          insuranceData,
          selectedTradingPartner: selected,
          tradingPartners,
          insuranceUser,
        } = this.state;
        const listed = tradingPartners?.find(({ id }) => String(id) === String(selected?.id));
        return toInsuranceData(insuranceData, values, listed ?? selected, insuranceUser);
      }

      /** The insurance that the fields describe. Rejects, and shows why, when one of them is wrong. */
      async getInsuranceData(): Promise<Insurance> {
        return this._toInsuranceData(await this.getFormData<InsuranceValues>());
      }

      /** Records the consent and saves. Every failure is shown, and rejects. */
      async saveInsuranceData(): Promise<void> {
        const {
          practiceID,
          masterUserID,
          insuranceUser,
          healthRecord,
          selectedTradingPartner,
          insuranceData,
        } = this.state;
        if (!insuranceData?.no_insurance) await this._requireModeFields();
        const data = await this.getInsuranceData();
        if (!data.no_insurance) {
          if (!selectedTradingPartner) {
            const message = this.langTerm('value_required_for_insurance_company');
            this.showToastError(message);
            this.throwError('Validation', message);
          }
          await this._recordConsent(practiceID!, masterUserID!, this.getCurrentModeAgreement()!);
        }
        const update = {
          practiceID: practiceID!,
          userID: insuranceUser!.id,
          healthRecord: healthRecord!,
          insuranceData: this.cleanupInsuranceData(data),
        };
        await this.runNamedAction('updateInsuranceData', update);
        this._recordedConsent = undefined;
      }

      /** Once for a save that has to be tried again. */
      async _recordConsent(...consent: [practiceID: ID, userID: ID, text: string]) {
        if (String(consent) === this._recordedConsent) return;
        await this.runNamedAction('createTermsAgreement', ...consent);
        this._recordedConsent = String(consent);
      }

      /** A company must not be saved without its policy only because the fields for that did not load. */
      async _requireModeFields(): Promise<void> {
        await this._loadModeFields().catch((error) => {
          const practiceHasNone = getStatus(error) === 404;
          if (!practiceHasNone) throw error;
        });
        // New fields join the form when they are drawn.
        await this.delay();
      }

      /** Asks the insurer, where the practice does. Answers nothing when that request failed. */
      async validateInsuranceData(): Promise<EligibilityResult | undefined> {
        const insuranceData = await this.getInsuranceData();
        const { validateInsurance, insuranceUser: user, practiceID } = this.state;
        if (!validateInsurance) return { success: true };
        return this.runNamedAction('checkInsuranceEligibility', {
          insuranceData,
          user: user!,
          practiceID: practiceID!,
        });
      }

      isLoaded(): boolean {
        return this.state.insuranceData !== undefined;
      }

      // ---------------------------------------------------------------- fields

      override formableGetColumnCount(): number {
        const { columns, reviewState } = this.props;
        return columns || (this.isMobileView ? 1 : reviewState ? 2 : 3);
      }

      override formableGetFormFieldMask(): number {
        const relationship = this._getFields().find(({ name }) => name === RELATIONSHIP)?.value;
        const shown =
          typeof relationship === 'string' ? { [RELATIONSHIP]: relationship } : this.state.insuranceData;
        return getFieldMask(shown, this.props.reviewState);
      }

      override formableGetFormFields(): readonly FieldDefinition[] {
        return this._getFields();
      }

      override _fieldsHelperMemoizeFields(
        build: (context: InsuranceFieldContext) => FieldDefinition[],
      ): FieldDefinition[] {
        const { insuranceUser, insuranceData, selectedTradingPartner, insuranceMode } = this.state;
        const context: InsuranceFieldContext = {
          insuranceUserFullName: insuranceUser?.full_name ?? '',
          noInsurance: Boolean(insuranceData?.no_insurance),
          viewOnly: this.isViewOnly(),
          columns: this.formableGetColumnCount(),
        };
        const inputs = [
          insuranceData,
          selectedTradingPartner,
          insuranceMode && this._getModeFields(),
          this.getCurrentModeAgreement(),
        ];
        return super._fieldsHelperMemoizeFields(() => build(context), ...inputs, ...Object.values(context));
      }

      override getFields(context: InsuranceFieldContext) {
        if (context.noInsurance && this.props.disallowNoInsurance !== false) return [];
        const modeFields = this._getModeFields();
        const asksConsent = this.state.insuranceMode && !context.viewOnly;
        return [
          getCompanyFieldDefinition(context, {
            fetchOptions: this.fetchCompanyOptions,
            onChange: this.onCompanyChange,
          }),
          ...modeFields.map((field) => ({ testID: field.name, ...field })),
          asksConsent && getConsentFieldDefinition(context),
        ];
      }

      override _fieldsHelperFieldPropsMutator(field: FieldDefinition, context: InsuranceFieldContext): void {
        const { insuranceData, selectedTradingPartner } = this.state;
        const props: NonNullable<FieldDefinition['props']> = { ...field.props, viewOnly: context.viewOnly };
        field.props = props;
        if (field.name === 'trading_partner') field.value = selectedTradingPartner;
        else if (field.name === 'accept_agreement') Object.assign(props, this._getConsentProps());
        else if (field.name === 'no_insurance')
          Object.assign(props, { onChange: this.onNoInsuranceChange, style: this.style('checkBox') });
        else field.value = getFieldValue(field, insuranceData, context.viewOnly);
        // Another relationship is another person: nothing that was typed for the one before stays.
        if (field.name?.startsWith('policy_holder_'))
          props.key = `${field.name}-${insuranceData?.relationship_to_patient}`;
        if (field.name === RELATIONSHIP) {
          field.options = getRelationshipOptions(field.options, field.value);
          Object.assign(props, { onChange: this.onRelationshipChange, canClear: false });
        }
        super._fieldsHelperFieldPropsMutator(field, context);
      }

      _getConsentProps() {
        const { insuranceMode } = this.state;
        const text = this.getCurrentModeAgreement();
        const isPracticeText = insuranceMode && this.state[`${insuranceMode}InsuranceAgreement`];
        return {
          // Each mode has a text of its own, and a tick is for one text.
          key: `consent-${insuranceMode}`,
          style: this.style('checkBox'),
          ...(isPracticeText
            ? {
                accessibilityLabel: this.langTerm('insurance_consent'),
                children: this._renderVerbiage(text, 'left'),
              }
            : {
                caption: text,
                accessibilityLabel: text,
                captionInteractable: true,
                captionStyle: this.style('consentText'),
              }),
        };
      }

      // ---------------------------------------------------------------- drawing

      _renderVerbiage(
        verbiage: string | undefined,
        textAlign: 'left' | 'center',
        style?: StyleInput,
      ): ReactNode {
        const bodyStyle = this.memoizeWithCacheID(
          `${textAlign}Rules`,
          (): PageRules => ({ ...this.styleProp<PageRules>('SMALL_PRINT'), textAlign }),
        );
        return (
          <VerbiageView
            verbiage={verbiage}
            bodyStyle={bodyStyle}
            style={style}
            scrollEnabled={false}
            autoHeight
          />
        );
      }

      override formableRenderHeader(): ReactNode {
        const { state, props } = this;
        const mode = state.insuranceData?.no_insurance ? undefined : state.insuranceMode;
        const description =
          (mode && state[`${mode}InsuranceDescription`]) || state.defaultInsuranceDescription;
        if (!description || this.isViewOnly()) return null;
        return (
          <ContainerView style={this.style('description', props.insuranceDescriptionContainerStyle)}>
            {this._renderVerbiage(description, 'center', props.insuranceDescriptionStyle)}
          </ContainerView>
        );
      }

      override formableRenderFooter(): ReactNode {
        const { insuranceUser, insuranceData, selectedTradingPartner } = this.state;
        const { hideVerificationStatus, reviewState } = this.props;
        if (this.isWaiting('loadInsuranceForm')) return this.formableRenderLoadingSpinner({});
        if (
          hideVerificationStatus ||
          reviewState ||
          !selectedTradingPartner ||
          !insuranceData ||
          insuranceData.no_insurance
        )
          return null;
        return (
          <ContainerView style={this.style('status')}>
            <InsuranceValidationStatus user={insuranceUser} />
          </ContainerView>
        );
      }

      override render(): ReactNode {
        const formProps = { noOptional: this.isViewOnly() };
        return (
          <ContainerView key={this.state.insuranceUser?.id} style={this.style('container')}>
            {this.state.hasLoadFailed ? (
              <HealthRecordFailure onRetry={this._load} />
            ) : (
              this._formableRender({ waiting: !this.isLoaded(), formProps })
            )}
          </ContainerView>
        );
      }
    },
  { mixins: [FieldsHelper, Formable, InsuranceActions] },
);
export type InsuranceForm = InstanceType<typeof InsuranceForm>;
