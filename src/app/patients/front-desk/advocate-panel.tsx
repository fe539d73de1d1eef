import moment from 'moment';
import type { ReactNode } from 'react';
import {
  Button,
  ContainerView,
  Form,
  IconButton,
  NavigationButtons,
  PanelBase,
  SelectBoxField,
} from '@/app/kit';
import { componentFactory, type ResolveContext, type StyleInput, type Values } from '@/framework';
import type { TermKey } from '@/language';
import { postToNewWindow } from '@/platform';
import type { ID, Practice, User } from '@/store';
import { get } from '@/utils';
import { advocatePanelStyles } from './advocate-panel-styles';
import { DuplicatePatientModal } from './duplicate-patient-modal';
import { findDuplicates } from './duplicates';

interface AdvocatePanelProps {
  containerStyle?: StyleInput;
  /** Of the form. */
  style?: StyleInput;
  /** Columns by a field's key, in place of its own. */
  colSpans?: Readonly<Record<string, unknown>>;
}

interface AdvocatePanelState {
  currentPractice?: Practice;
  practices: readonly Practice[];
  /** A cleared form is a new one, so that the next patient finds its defaults again. */
  formNumber: number;
}

/** The form's values, completed for the service. */
export interface EnteredPatient {
  email: string;
  practice_id: ID;
  ref: string;
  [field: string]: unknown;
}

interface AdvocateForm {
  /** The form lays out its own children, so a fragment would be one cell. */
  fields: readonly ReactNode[];
  submitTerm: TermKey;
  testIDs: { clear: string; submit: string; form?: string };
  onSubmit(): unknown;
}

/** What the front desk's two forms share: sending a patient, meeting duplicates, and signing in as the patient. */
export const AdvocatePanel = componentFactory(
  'AdvocatePanel',
  ({ Parent }) =>
    class AdvocatePanel extends Parent<AdvocatePanelProps, AdvocatePanelState> {
      static override styleSheet = advocatePanelStyles;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          ...this.getState({ formNumber: 0 }),
          currentPractice: selectors.getCurrentPractice(state),
          practices: selectors.getPractices(state),
        });
      }

      override componentMounting() {
        super.componentMounting();
        this.switchToNuv('provider/check_in');
      }

      _getSetting(path: string): string {
        return get<string>(this.getConfigManager()?.getConfig(), `services.rareze.${path}`) ?? '';
      }

      // ---------------------------------------------------------------- clearing

      clearForm(): void {
        this.setState({ formNumber: this.state.formNumber + 1 });
      }

      onClearForm(): void {
        this.showConfirmModal({
          title: this.langTerm('are_you_sure'),
          message: this.langTerm('advocate_clear_form_alert_message'),
          defaultAction: 'no',
          onConfirm: this.clearForm,
        });
      }

      // ---------------------------------------------------------------- sending

      /**
       * An address for a patient without e-mail: the service requires one, and takes two patients with the
       * same address for one person. The random number is for desks that enrol in the same second.
       */
      generateNoEmailAddress(): string {
        const number = Math.floor(Math.random() * 1e9);
        return `noemail-${moment().unix()}${number}@${this._getSetting('noEmailDomain')}`;
      }

      _readPatient(values: Partial<EnteredPatient>): EnteredPatient | undefined {
        const practice_id =
          this.state.practices.length < 2 ? this.state.currentPractice?.id : values.practice_id;
        if (!practice_id) {
          this.showToastError(this.langTerm('practice_for_patient_is_required'));
          return undefined;
        }
        const email = values.email || this.generateNoEmailAddress();
        return { ...values, email, practice_id, ref: 'advocate_app' };
      }

      /** Hands the entered patient to `send`, and shows what comes of a refusal. The form keeps its content. */
      submitPatient(send: (patient: EnteredPatient) => Promise<void>): Promise<unknown> {
        return this.save((values: Partial<EnteredPatient>) => this._submit(values, send));
      }

      async _submit(
        values: Partial<EnteredPatient>,
        send: (patient: EnteredPatient) => Promise<void>,
      ): Promise<unknown> {
        const entered = this._readPatient(values);
        if (!entered || this.isWaiting('submit')) return false;
        // Takes away the failure of an earlier try.
        this.popAllToasts();
        try {
          return await this.waitOn('submit', () => send(entered));
        } catch (error) {
          const duplicates = findDuplicates(this.getErrorMessage(error), error);
          if (!duplicates) this.showToastError(error);
          else if (duplicates.length === 0)
            this.showToastError(this.langTerm('patient_was_found_in_a_different_practice'));
          // Shown on any page: the clerk may have gone on, and nothing else tells that the patient isn't registered.
          else
            this.getApp()?.pushModal(
              <DuplicatePatientModal
                duplicatePatients={duplicates}
                onDuplicatePatientSelect={async ({ patient }) => {
                  await this.completePatientEnrollment(patient, entered.practice_id);
                }}
                onStartOverSelect={this.clearForm}
              />,
            );
          return false;
        }
      }

      /**
       * Opens a window in which the patient is signed in, and answers whether it did. Their token goes into that
       * request and nowhere else.
       */
      completePatientEnrollment(patient: User, practiceID: ID): Promise<boolean> {
        return this.attempt('completePatientEnrollment', async () => {
          // Not waited for: a browser opens a window only within seconds of the press.
          this.analyticsAPI('flushEventQueue')?.catch(() => undefined);
          const answer = await this.rarezeAPI('advocateMimicPatient', { patientID: patient.id, practiceID });
          const token = answer?.secure_authentication_token;
          if (!token) throw new Error(this.langTerm('error_generic_error_message'));
          const isOpen = postToNewWindow(this._getSetting('mimic.signInURL'), {
            'user[secure_authentication_token]': token,
            redirect_to: '/',
          });
          if (!isOpen) throw new Error(this.langTerm('sign_in_window_blocked'));
          this.clearForm();
          return true;
        }).catch(() => false);
      }

      // ---------------------------------------------------------------- drawing

      getColSpan(key: string, span: number): number {
        const given = this.props.colSpans?.[key];
        return typeof given === 'number' ? given : span;
      }

      /** What a field of these forms needs. The browser would offer the advocate's own details. */
      describeField(field: string, term: TermKey, span = 2) {
        return {
          field,
          testID: field,
          caption: this.langTerm(term),
          colSpan: this.getColSpan(field, span),
          autoFill: false,
        };
      }

      renderPracticeField(): ReactNode {
        const { practices } = this.state;
        if (practices.length < 2) return null;
        return (
          <SelectBoxField
            key="practice"
            {...this.describeField('practice_id', 'practice_for_patient')}
            colSpan={this.getColSpan('practice', 2)}
            options={practices}
            displayField="name"
            valueField="id"
            validate="required"
          />
        );
      }

      renderForm({ fields, submitTerm, testIDs, onSubmit }: AdvocateForm): ReactNode {
        const isWaiting = this.isWaiting('submit');
        const main = this.styleProp<string>('MAIN_COLOR');
        const onMain = this.styleProp<string>('CLEAR_ICON_COLOR');
        return (
          <ContainerView
            enableScrolling
            keyboardShouldPersistTaps="handled"
            testID="viewPersonalInfo"
            contentContainerStyle={this.style('page', this.props.containerStyle)}
          >
            <IconButton
              icon="fal-fa-trash-alt"
              tooltip={this.langTerm('advocate_clear_form')}
              tooltipSide="left"
              eventID="advocateClearForm"
              testID={testIDs.clear}
              radius={this.styleProp<number>('DEFAULT_BUTTON_HEIGHT') / 2}
              size={this.styleProp<number>('FONT_SIZE_XMEDIUM')}
              activeColor={onMain}
              inactiveColor={onMain}
              activeBackgroundColor={main}
              inactiveBackgroundColor={main}
              containerStyle={this.style('clearButton')}
              onPress={this.onClearForm}
            />
            <ContainerView testID={testIDs.form}>
              <Form
                key={this.state.formNumber}
                guarded
                ref={this.setFormReference}
                columns={this.isMobileView ? 2 : 6}
                forceMobileColumns
                style={this.style(this.props.style)}
              >
                {fields}
              </Form>
            </ContainerView>
            <NavigationButtons vertical={this.isMobileView}>
              <Button
                caption={this.langTerm(submitTerm)}
                eventID="advocateCreateUser"
                testID={testIDs.submit}
                disabled={isWaiting}
                waiting={isWaiting}
                onPress={onSubmit}
                actionable
              />
            </NavigationButtons>
          </ContainerView>
        );
      }
    },
  { parent: PanelBase },
);
