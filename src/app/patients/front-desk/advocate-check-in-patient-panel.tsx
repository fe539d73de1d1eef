import type { ReactNode } from 'react';
import { writeOnce } from '@/api';
import { AdvancedText, ContainerView, DateField, EmailField, TextField } from '@/app/kit';
import { findPatient } from '@/app/people';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { getCurrentTimezone } from '@/store';
import { AdvocatePanel, type EnteredPatient } from './advocate-panel';

interface CheckInState {
  isEmailFilled: boolean;
  isNameFilled: boolean;
}

const EMPTY: CheckInState = { isEmailFilled: false, isNameFilled: false };

/** The grid of a form reads `colSpan` from its children. */
const Cell = ({ children }: { colSpan: number; children: ReactNode }) => children;

/** The front desk finds a patient by name and date of birth, or by e-mail address, and signs them in. */
export const AdvocateCheckInPatientPanel = componentFactory(
  'AdvocateCheckInPatientPanel',
  ({ Parent }) =>
    class AdvocateCheckInPatientPanel extends Parent<object, CheckInState> {
      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), this.getState(EMPTY));
      }

      override clearForm(): void {
        super.clearForm();
        this.setState(EMPTY);
      }

      onEmailChange(email: unknown): void {
        this.setState({ isEmailFilled: Boolean(String(email ?? '').trim()) });
      }

      async onNameChange(): Promise<void> {
        // The field tells of a change before the form can read it.
        await Promise.resolve();
        const { first_name, last_name, dob } = await this.getFormData(false);
        this.setState({ isNameFilled: Boolean(first_name || last_name || dob) });
      }

      onCheckInPatient(): Promise<unknown> {
        return this.submitPatient(this._checkIn);
      }

      async _checkIn(entered: EnteredPatient): Promise<void> {
        const practiceID = entered.practice_id;
        const answer = await writeOnce(this.getStore(), {
          subject: 'new patient',
          send: () =>
            this.rarezeAPI('advocateCheckInPatient', {
              patient: { ...entered, timezone: getCurrentTimezone()?.name },
              practiceID,
            }),
          // Looks by name whether a request that had no answer has created the patient.
          find: async () => {
            const patient = await findPatient(this, entered);
            return patient && { patient, user: undefined };
          },
        });
        const patient = answer?.patient ?? answer?.user?.patient;
        if (!patient) throw new Error(this.langTerm('no_patient_found'));
        await this.completePatientEnrollment(patient, practiceID);
      }

      override render(): ReactNode {
        const { isEmailFilled, isNameFilled } = this.state;
        const field = this.describeField;
        const identity = {
          validate: isEmailFilled ? null : 'required',
          noOptional: true,
          onChange: this.onNameChange,
        };
        const fields = [
          <TextField
            key="first"
            {...field('first_name', 'first_name')}
            {...identity}
            autoCapitalize="words"
          />,
          <TextField key="last" {...field('last_name', 'last_name')} {...identity} autoCapitalize="words" />,
          <DateField key="dob" {...field('dob', 'date_of_birth')} {...identity} allowFutureDate={false} />,
          this.renderPracticeField(),
          <Cell key="break" colSpan={this.getColSpan('break', 6)}>
            <ContainerView style={this.style('divider')}>
              <ContainerView style={this.style('dividerLine')} />
              <AdvancedText>{this.langTerm('or')}</AdvancedText>
              <ContainerView style={this.style('dividerLine')} />
            </ContainerView>
          </Cell>,
          <EmailField
            key="email"
            {...field('email', 'email')}
            validate={isNameFilled ? null : 'required,email'}
            noOptional
            onChange={this.onEmailChange}
          />,
        ];
        return super.render(
          this.renderForm({
            fields,
            submitTerm: 'checkin_patient',
            testIDs: {
              clear: 'advocateCheckInClearForm',
              form: 'advocateCheckInForm',
              submit: 'advocateCheckInUser',
            },
            onSubmit: this.onCheckInPatient,
          }),
        );
      }
    },
  { parent: AdvocatePanel },
);
