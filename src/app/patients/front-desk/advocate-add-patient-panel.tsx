import type { ReactNode } from 'react';
import { writeOnce } from '@/api';
import {
  ADDRESS_PARTS,
  AddressField,
  DateField,
  EmailField,
  GenderField,
  PhoneField,
  SelectBoxField,
  SelectLanguageField,
  TextField,
} from '@/app/kit';
import { findPatient } from '@/app/people';
import { componentFactory } from '@/framework';
import { getCurrentTimezone, getTZObjects, type ID, type User } from '@/store';
import { AdvocatePanel, type EnteredPatient } from './advocate-panel';

const FOCUS_DELAY = 1000;

/** The front desk registers a new patient, and may check them in at once. */
export const AdvocateAddPatientPanel = componentFactory(
  'AdvocateAddPatientPanel',
  ({ Parent }) =>
    class AdvocateAddPatientPanel extends Parent {
      override componentMounted() {
        super.componentMounted();
        this.delay(this._focusFirstField, FOCUS_DELAY, 'focus');
      }

      /** Focuses the first field, unless another one has the focus already. */
      _focusFirstField(): void {
        if (!this.getHostNode()?.matches(':focus-within'))
          this.getReference<InstanceType<typeof TextField>>('firstName')?.focus();
      }

      onCreateUser(): Promise<unknown> {
        return this.submitPatient(this._createPatient);
      }

      async _createPatient(entered: EnteredPatient): Promise<void> {
        const answer = await writeOnce(this.getStore(), {
          // A patient who was corrected after a failed attempt isn't the one that it may have registered.
          subject: `new patient ${JSON.stringify(entered)}`,
          send: () =>
            this.rarezeAPI('advocateCreatePatient', {
              patient: { ...entered, address: entered.address as object },
            }),
          // The address is sent in a second request: a patient who has one was registered before.
          find: async () => {
            const currentUser = await findPatient(this, entered);
            const { address, address_id } = currentUser ?? {};
            return currentUser && !address && !address_id && { currentUser, isAddressMissing: true };
          },
        });
        if (answer?.currentUser)
          this.handleNewPatientSuccess(answer.currentUser, entered.practice_id, answer.isAddressMissing);
      }

      /** Clears the form however the dialog is closed: the patient exists, and must not be sent again. */
      handleNewPatientSuccess(patient: User, practiceID: ID, isAddressMissing: boolean): void {
        const mobile = this.isMobilePlatform;
        const added = this.langTerm('advocate_patient_added_alert_message', { ...patient, mobile });
        const dialog = {
          title: this.langTerm('advocate_patient_added_alert_title'),
          message: isAddressMissing ? `${this.langTerm('patient_address_not_saved')}\n\n${added}` : added,
          onClose: this.clearForm,
        };
        if (mobile) {
          this.showAlertModal(dialog);
          return;
        }
        this.getApp()?.showConfirmModal({
          ...dialog,
          denyButtonCaption: this.langTerm('dismiss'),
          denyButtonTestID: 'addNewPatientDismissButton',
          confirmButtonCaption: this.langTerm('check_in'),
          confirmButtonTestID: 'addNewPatientCheckInButton',
          defaultAction: 'yes',
          // A check-in that fails leaves the question open for another try.
          onConfirm: () => this.completePatientEnrollment(patient, practiceID),
        });
      }

      _renderAddressField(): ReactNode {
        const spans = ADDRESS_PARTS.map((part) => [part, this.getColSpan(`address.${part}`, 2)]);
        return (
          <AddressField
            key="address"
            field="address"
            validate="required"
            requestLocation="never"
            forceMobileColumns
            colSpan={this.getColSpan('address', this.isMobileView ? 2 : 6)}
            childColSpans={Object.fromEntries(spans)}
          />
        );
      }

      override render(): ReactNode {
        const field = this.describeField;
        // The date doesn't fit into half the width of a phone.
        const half = this.isMobileView ? 2 : 1;
        const fields = [
          <TextField
            key="first"
            {...field('first_name', 'first_name')}
            ref={this.captureReference('firstName')}
            validate="required"
            autoCapitalize="words"
          />,
          <TextField key="middle" {...field('middle_name', 'middle_name')} autoCapitalize="words" />,
          <TextField
            key="last"
            {...field('last_name', 'last_name')}
            validate="required"
            autoCapitalize="words"
          />,
          this._renderAddressField(),
          <PhoneField key="phone" {...field('phone_cell', 'phone')} validate="phone" />,
          <DateField
            key="dob"
            {...field('dob', 'date_of_birth', half)}
            validate="required"
            allowFutureDate={false}
          />,
          <GenderField key="gender" {...field('gender', 'sex', half)} validate="required" />,
          <SelectBoxField
            key="timezone"
            {...field('timezone', 'time_zone')}
            options={getTZObjects}
            displayField="label"
            valueField="name"
            defaultValue={getCurrentTimezone()?.name}
            validate="required"
          />,
          <EmailField key="email" {...field('email', 'email')} validate={null} />,
          this.renderPracticeField(),
          <SelectLanguageField
            key="locale"
            {...field('locale', 'preferred_language')}
            caption={this.langTerm('preferred_language', '{^^term}')}
            defaultValue={this.state.currentPractice?.default_locale || 'en'}
            validate="required"
          />,
        ];
        return super.render(
          this.renderForm({
            fields,
            submitTerm: 'register_patient',
            testIDs: { clear: 'advocateAddPatientClearForm', submit: 'advocateAddPatient' },
            onSubmit: this.onCreateUser,
          }),
        );
      }
    },
  { parent: AdvocatePanel },
);
