/*
 * Draws a patient's insurance form and keeps what is entered in it. InsuranceSources fills the
 * state with the stored insurance, the chosen company and its mode; getFields lists the fields for
 * that state, and the mutator gives them their values and handlers. The change handlers write back
 * through _keepValues into insuranceData, from which redrawn fields take their values. Until
 * insuranceData is set the form waits, and a failed load shows a retry in its place. Saving is
 * left to the host, which calls the methods of InsuranceSaving.
 */
import type { ReactNode } from 'react';
import { ContainerView, type FieldDefinition, FieldsHelper, type PageRules, VerbiageView } from '@/app/kit';
import { HealthRecordFailure, InsuranceValidationStatus } from '@/app/people';
import { componentFactory, type StyleInput } from '@/framework';
import type { Insurance } from '@/store';
import { getStoredPartner, isSameCompany, type TradingPartner } from '../insurance-data';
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
import { InsuranceSaving } from './insurance-saving';

export interface InsuranceFormProps {
  /**
   * Hides the status in the footer, but not the spinner that shows while the practice's fields
   * load.
   */
  hideVerificationStatus?: boolean;
  /** False keeps the company field for a patient who has said that there is no insurance. */
  disallowNoInsurance?: boolean;
  insuranceDescriptionContainerStyle?: StyleInput;
  insuranceDescriptionStyle?: StyleInput;
}

/** A patient's insurance: the company, and then the fields that the practice asks for that kind of company. */
export const InsuranceForm = componentFactory(
  'InsuranceForm',
  ({ Parent }) =>
    class InsuranceForm extends Parent<InsuranceFormProps> {
      static override styleSheet = insuranceFormStyles;

      // ---------------------------------------------------------------- editing

      /** Keeps what the fields hold, with these changes over it: a field may disappear and come back. */
      _keepValues(changes: Insurance = {}): void {
        // The values are laid over the insuranceData kept so far, so a field that is not drawn now
        // keeps its earlier entry. The changes come last and win over both.
        const data = this.toInsuranceData(this.value() ?? {});
        this.setState({ insuranceData: this.cleanupInsuranceData({ ...data, ...changes }) });
      }

      /**
       * The entries are kept before the company changes, because the new mode may take away the
       * fields that hold them. A cleared company leaves the "no insurance" answer as it was, and
       * ends the mode.
       */
      onCompanyChange(partner: TradingPartner | null): void {
        this._keepValues(partner ? { no_insurance: false } : {});
        this.selectPartner(partner ?? undefined);
      }

      /**
       * The chosen company stays in the state, so it is still there when the box is cleared again.
       */
      onNoInsuranceChange(no_insurance: boolean): void {
        this._keepValues({ no_insurance });
      }

      /**
       * The holder's name and birthday belong to the former relationship. These nulls are applied
       * after toInsuranceData has named the patient, so they stand here; if the policy is the
       * patient's own, saving fills them in again.
       */
      onRelationshipChange(relationship_to_patient: string): void {
        this._keepValues({
          relationship_to_patient,
          policy_holder_first_name: null,
          policy_holder_last_name: null,
          policy_holder_dob: null,
        });
      }

      /**
       * An empty object counts as loaded: a patient without a stored insurance gets an empty form,
       * not an endless wait.
       */
      isLoaded(): boolean {
        return this.state.insuranceData !== undefined;
      }

      // ---------------------------------------------------------------- fields

      override formableGetColumnCount(): number {
        // A count from the host wins. Otherwise a mobile view has 1 column even in the review, and
        // a wider one has 2 in the review and 3 elsewhere.
        const { columns, reviewState } = this.props;
        return columns || (this.isMobileView ? 1 : reviewState ? 2 : 3);
      }

      override formableGetFormFieldMask(): number {
        // The relationship field's own value decides, since it may come from the practice's
        // preset. If there is no such field, or it holds no text, insuranceData decides.
        const relationship = this._getFields().find(({ name }) => name === RELATIONSHIP)?.value;
        const shown =
          typeof relationship === 'string' ? { [RELATIONSHIP]: relationship } : this.state.insuranceData;
        // For a patient's own policy outside the review this is 255 without bit 2, so 253, which
        // leaves out the holder's fields.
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
        // These are read from the state while the fields are built, so anything more that the
        // building reads there belongs in this list, or the fields may be out of date. The mode is
        // tested first because getModeFields returns a new empty array on each call without one,
        // which would look like a change.
        const inputs = [
          insuranceData,
          selectedTradingPartner,
          insuranceMode && this.getModeFields(),
          this.getCurrentModeAgreement(),
        ];
        // The context is a new object each time, so its plain values are passed for comparison
        // instead.
        return super._fieldsHelperMemoizeFields(() => build(context), ...inputs, ...Object.values(context));
      }

      override getFields(context: InsuranceFieldContext) {
        // Only an explicit false keeps the fields. If the host leaves the prop out, "no insurance"
        // removes the company, the practice's fields and the consent together.
        if (context.noInsurance && this.props.disallowNoInsurance !== false) return [];
        const modeFields = this.getModeFields();
        // Without a company there is no mode, and so nothing to consent to yet.
        const asksConsent = this.state.insuranceMode && !context.viewOnly;
        return [
          getCompanyFieldDefinition(context, {
            fetchOptions: this.fetchCompanyOptions,
            onChange: this.onCompanyChange,
            // At a desk the list stays open to say that it has found nothing.
            showLoadingPopUp: !this.isMobileView,
          }),
          ...modeFields.map((field) => ({ testID: field.name, ...field })),
          asksConsent && getConsentFieldDefinition(context),
        ];
      }

      override _fieldsHelperFieldPropsMutator(field: FieldDefinition, context: InsuranceFieldContext): void {
        const { insuranceData, selectedTradingPartner } = this.state;
        // The props are copied before anything is added: getFields copies a practice's field only
        // one level deep, so its props object is still the one in the store.
        const props: NonNullable<FieldDefinition['props']> = { ...field.props, viewOnly: context.viewOnly };
        field.props = props;
        // The form's own fields are told apart by name. The consent keeps its preset of false and
        // is not read from insuranceData, while a practice's field takes its value from there
        // first.
        if (field.name === 'trading_partner') field.value = selectedTradingPartner;
        else if (field.name === 'accept_agreement') Object.assign(props, this._getConsentProps());
        else if (field.name === 'no_insurance')
          Object.assign(props, { onChange: this.onNoInsuranceChange, style: this.style('checkBox') });
        else field.value = getFieldValue(field, insuranceData, context.viewOnly);
        // With another relationship the policy holder is another person, whose fields begin empty.
        if (field.name?.startsWith('policy_holder_'))
          props.key = `${field.name}-${insuranceData?.relationship_to_patient}`;
        // This needs field.value in lower case, as getFieldValue has just made it. A stored
        // "Stepchild" becomes "stepchild", and is put first among the options if the practice
        // doesn't offer it.
        if (field.name === RELATIONSHIP) {
          field.options = getRelationshipOptions(field.options, field.value);
          Object.assign(props, { onChange: this.onRelationshipChange, canClear: false });
        }
        super._fieldsHelperFieldPropsMutator(field, context);
      }

      _getConsentProps() {
        const { insuranceMode } = this.state;
        const text = this.getCurrentModeAgreement();
        // With the mode "manual" this reads manualInsuranceAgreement. A practice's text is drawn
        // as verbiage with a short accessibility label; without one, the text of
        // getCurrentModeAgreement is a plain caption and its own label.
        const isPracticeText = insuranceMode && this.state[`${insuranceMode}InsuranceAgreement`];
        return {
          // Each mode has its own consent text, and a tick doesn't carry over to the other.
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
        // Each alignment has its own cache entry, so the header and the consent don't overwrite
        // each other's rules.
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
        // With "no insurance" the company's mode no longer matters, so the default description is
        // shown. It also stands in for a mode that has no description of its own.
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
        // This is the action that loadModeFields starts, so the spinner stands where the
        // practice's fields are about to appear.
        if (this.isWaiting('loadInsuranceForm')) return this.formableRenderLoadingSpinner({});
        // Entry 0 of _insurancesBefore is the insurance as last read or saved; those sent without
        // an answer are appended after it.
        if (
          hideVerificationStatus ||
          reviewState ||
          !selectedTradingPartner ||
          !insuranceData ||
          insuranceData.no_insurance ||
          // The verification is about the company on file, not one that has just been chosen.
          !isSameCompany(selectedTradingPartner, getStoredPartner(this._insurancesBefore?.[0] ?? {}))
        )
          return null;
        return (
          <ContainerView style={this.style('status')}>
            <InsuranceValidationStatus user={insuranceUser} />
          </ContainerView>
        );
      }

      /**
       * The key makes React build the form anew for another patient, so nothing typed for the
       * former one stays in the fields.
       */
      override render(): ReactNode {
        const formProps = { noOptional: this.isViewOnly() };
        return (
          <ContainerView key={this.state.insuranceUser?.id} style={this.style('container')}>
            {this.state.hasLoadFailed ? (
              <HealthRecordFailure onRetry={this.loadInsurance} />
            ) : (
              this._formableRender({ waiting: !this.isLoaded(), formProps })
            )}
          </ContainerView>
        );
      }
    },
  { mixins: [FieldsHelper, InsuranceSaving] },
);
export type InsuranceForm = InstanceType<typeof InsuranceForm>;
