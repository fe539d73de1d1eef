/*
 * Draws the form in which a provider enters a new patient, and takes the entry through the service
 * into the store. The change handlers of the date, email and address fields keep state that
 * decides what is drawn, and for age and address also what is sent. Creating starts in
 * `createPatient`, which passes `_createPatient` to `save`; the request itself is built in
 * `createPatientAction`. Once a patient exists, body metrics, analytics, the host's callback and a
 * delayed close follow in that order, and a failure in the metrics or the callback no longer
 * counts as a failed creation.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { writeOnce } from '@/api';
import {
  ADDRESS_PARTS,
  AddressField,
  type AddressValue,
  AdvancedText,
  Button,
  ContainerView,
  DateField,
  EmailField,
  Form,
  GenderField,
  InputValidations,
  PhoneField,
  SelectLanguageField,
  TextField,
} from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type StyleInput,
  type Values,
} from '@/framework';
import { generateHealthRecordFromUser, type Practice, type User } from '@/store';
import { sleep } from '@/utils';
import { BodyMetrics } from '../body-metrics/body-metrics';
import { findPatient } from '../find-patient';
import type { UserData } from '../user-actions/user-actions';
import { createPatientFormStyles } from './create-patient-form-styles';

export interface CreatePatientFormProps {
  /** False for a host that has buttons of its own, and calls `createPatient`. */
  renderButtons?: boolean;
  /** Called on Cancel, and when the patient has been created. */
  closeModal?: Handler;
  /**
   * Awaited before the wait for closing begins. If it throws, the error is reported and the
   * patient still counts as created.
   */
  onCreatePatient?: Handler<[patient: User]>;
  formStyle?: StyleInput;
}

/**
 * Practice, user and the family account preference are taken from the store at the first resolve;
 * the flags after them change while the form is filled in and sent.
 */
interface CreatePatientFormState {
  practice: Practice | undefined;
  currentUser: User | undefined;
  /**
   * When false, the date of birth must give an age of at least 18, so a minor can't be entered.
   */
  isFamilyAccountEnabled: boolean;
  /**
   * Goes into the request twice, as the patient's `isYounger18` and as `isDependent`.
   */
  isYounger18: boolean;
  /** Any part of the address was entered, so the others are needed. */
  hasAddress: boolean;
  /** From sending until the form closes or the service refuses, so that no patient is created twice. */
  isWaiting: boolean;
}

const EMAIL_CHECK_DELAY = 250;
/**
 * How long the finished form stays before the success toast and `closeModal`.
 */
const CLOSE_DELAY = 1250;

/** A stored number may begin with the country's code. */
const lastDigits = (phone: unknown) => String(phone).replace(/\D/g, '').slice(-10);

/** Lets a provider enter a new patient. With family accounts a minor becomes a guarantor's dependant. */
export const CreatePatientForm = componentFactory(
  'CreatePatientForm',
  ({ Parent }) =>
    class CreatePatientForm extends Parent<CreatePatientFormProps, CreatePatientFormState> {
      static override styleSheet = createPatientFormStyles;
      /**
       * A host gets the buttons unless it passes false explicitly.
       */
      static override defaultProps = { renderButtons: true };

      /**
       * Sets the form's own values at the initial resolve only. Later resolves return just the
       * parent's values; otherwise a store change, such as the one `createPatientAction` makes
       * itself, would put `isYounger18`, `hasAddress` and `isWaiting` back to false in the middle
       * of a creation.
       */
      override resolveState(context: ResolveContext<CreatePatientFormProps>): Values {
        const { state, selectors } = context;
        if (!context.initial) return super.resolveState(context);
        return this.own(super.resolveState(context), {
          practice: selectors.getCurrentPractice(state),
          currentUser: selectors.getCurrentUser(state),
          isFamilyAccountEnabled: Boolean(selectors.getPracticePreferenceValue(state, 'family_accounts')),
          isYounger18: false,
          hasAddress: false,
          isWaiting: false,
        });
      }

      // ---------------------------------------------------------------- while it is filled in

      onChangeDOB(value: unknown): void {
        // Text is parsed strictly in the locale's format, so a half-typed date is invalid and
        // leaves `isYounger18` as it was.
        const born = moment.isMoment(value) ? value : moment(String(value), this.getLocaleDateFormat(), true);
        // `diff` counts whole years, cut off: the day before the 18th birthday gives 17 and so a
        // minor, the birthday itself gives 18 and so an adult.
        if (born.isValid()) this.setState({ isYounger18: moment().diff(born, 'years') < 18 });
      }

      onEmailChange(value: unknown): void {
        const email = String(value ?? '').trim();
        const check = () =>
          /.+@.+\..+/.test(email) ? this.validateEmailDomain(email) : this.setState({ errorMessage: null });
        this.delay(check, EMAIL_CHECK_DELAY, 'onValidateMail');
      }

      onAddressChange(address: AddressValue | null): void {
        // A part made of spaces trims to nothing and doesn't count, and a null address counts as
        // not entered. The result makes the address field required and decides whether the address
        // is sent.
        this.setState({ hasAddress: ADDRESS_PARTS.some((part) => address?.[part]?.trim()) });
      }

      // ---------------------------------------------------------------- creating

      /** What fails is shown, and the form stays as it is. */
      createPatient(): Promise<unknown> {
        // Both the Create button and a host without these buttons come in here, because
        // `_createPatient` needs the form's values as its argument.
        return this.save(this._createPatient);
      }

      /**
       * Resolves to the patient, or to false when a creation is already under way or this one
       * failed.
       */
      async _createPatient(values: UserData): Promise<unknown> {
        if (this.state.isWaiting) return false;
        this.setState({ isWaiting: true });
        // A rejection becomes undefined, so a refusal and an empty result take the same way out
        // below.
        const patient = await this.runDataAction('createPatient', values).catch(() => undefined);
        if (!patient) {
          // The flag is lowered only here. After a success it stays up, which keeps the Create
          // button disabled through the wait before closing.
          this.setState({ isWaiting: false });
          return false;
        }

        // The patient exists from here on, whatever else goes wrong.
        await this.attempt('saveBodyMetrics', () => this.saveBodyMetrics(patient)).catch(() => undefined);
        this.triggerAnalyticsEvent({ action: 'patient_created', trackEvent: true, value: patient.id });
        // The callback is the host's code. Without this catch its error would reject the whole
        // save, as if no patient had been made, and `_finish` would not run.
        try {
          await this.callProvidedCallback('onCreatePatient', [patient]);
        } catch (error) {
          this.airbrakeError('What should follow the creation of a patient failed', error);
        }
        // Not awaited, so the caller gets the patient at once instead of after `CLOSE_DELAY`.
        void this._finish(patient);
        return patient;
      }

      /** The toast comes even when the host has taken the form away. */
      async _finish(patient: User): Promise<void> {
        await sleep(CLOSE_DELAY);
        this.showToastSuccess(this.sayWhose(this.langTerm('patient_successfully_created'), patient));
        this.callProvidedCallback('closeModal', []);
      }

      /**
       * Takes the address out of the other values so that it can be put back only when something
       * was entered in it.
       */
      async createPatientAction({ address, ...values }: UserData): Promise<User> {
        const { practice, currentUser, isYounger18, hasAddress } = this.state;
        // Spreading false adds nothing: with `hasAddress` false the patient has no `address` key
        // at all, rather than an empty address.
        const patient = { ...values, ...(hasAddress && { address }), isYounger18 };
        const send = () =>
          this.rarezeAPI('addPatient', {
            patient,
            practiceID: practice?.id ?? '',
            providerID: currentUser?.id ?? '',
            skipWelcomeEmail: true,
            isDependent: isYounger18,
          });
        // `writeOnce` gets two ways to the same patient: `send` makes one, and `find` looks for
        // one that is already there. Either may come back with undefined.
        const created = await writeOnce(this.getStore(), {
          subject: 'new patient',
          send: async () => (await send())?.user?.patient_lite,
          // Name, date of birth and email can match somebody who was there before, so the phone
          // has to agree as well before the match is taken for this patient.
          find: async () => {
            const found = await findPatient(this, values);
            // For a child, the service may have the guarantor's number.
            const phone = !found?.is_dependent && found?.phone_cell;
            // Only the last ten digits are compared: a stored "+1 212-555-0142" becomes
            // "12125550142" and then "2125550142", which equals an entered "(212) 555-0142". The
            // test is skipped for a dependant and for a match without a number.
            if (phone && lastDigits(phone) !== lastDigits(values['phone']))
              throw new Error(this.langTerm('error_duplicate_user_detected'));
            return found;
          },
        });
        // Throwing here makes `_createPatient` see a failure, so the form is released for another
        // try.
        if (!created) throw new Error(this.langTerm('error_generic_error_message'));
        // Awaited, so the new patient is handed to the store before the metrics are saved and
        // before `onCreatePatient` runs.
        await this.getStore()?.multiDispatchUpdate({ data: { users: [created] } });
        return created;
      }

      /**
       * Does nothing when the metrics section isn't drawn, which is so for adults and for
       * providers who don't prescribe electronically. Its caller swallows a failure, since the
       * patient already exists.
       */
      async saveBodyMetrics(patient: User): Promise<void> {
        const section = this.getReference<BodyMetrics>('bodyMetrics');
        const record = generateHealthRecordFromUser(patient, this.state.currentUser);
        if (!section || !record) return;
        // The record goes into the store first, and only then does the section save to it.
        await this.getStore(({ dispatch, actions }) => dispatch(actions.updatePHI(record)));
        await section.savePHH(record);
      }

      // ---------------------------------------------------------------- drawing

      _isDependent(): boolean {
        // Needs both: a minor's age can be typed in without family accounts too, but then the date
        // field refuses it and the guarantor's wording would be wrong.
        return this.state.isYounger18 && this.state.isFamilyAccountEnabled;
      }

      _renderMetricsTitle(): ReactNode {
        return (
          <>
            <AdvancedText style={this.style('metricsTitle')}>
              <AdvancedText raw style={this.style('metricsTitle', 'metricsTitleName')}>
                {this.langTerm('eprescribe')}
              </AdvancedText>
              {` ${this.langTerm('optional_with_parens')}`}
            </AdvancedText>
            <AdvancedText style={this.style('metricsPurpose')}>
              {this.langTerm('eprescribe_needed_for_prescription')}
            </AdvancedText>
          </>
        );
      }

      /**
       * Only Create is blocked while waiting. Cancel still calls `closeModal`, which doesn't stop
       * a request already sent.
       */
      _renderButtons(): ReactNode {
        const { isWaiting } = this.state;
        return (
          <ContainerView style={this.style('footer')}>
            <Button
              eventID="createPatient"
              testID="createPatient"
              caption={this.langTerm(this._isDependent() ? 'create_dependent' : 'create_patient')}
              disabled={isWaiting}
              waiting={isWaiting}
              onPress={this.createPatient}
              actionable
            />
            <Button
              type="link"
              testID="cancelCreate"
              caption={this.langTerm('cancel')}
              onPress={() => this.callProvidedCallback('closeModal', [])}
            />
          </ContainerView>
        );
      }

      override render(): ReactNode {
        const { practice, currentUser, isFamilyAccountEnabled, isYounger18, hasAddress, errorMessage } =
          this.state;
        // Gates the address, the sex field and, for a minor, the body metrics, so other providers
        // see only the basic fields.
        const prescribes = Boolean(currentUser?.eprescribe_enabled);
        // The browser would offer the provider's own details.
        const field = { autoFill: false, validate: 'required' };
        // `field` is spread first in each input, so a later `validate` replaces its plain
        // "required". For a child of 10, the date passes "age(max:120)" with family accounts and
        // fails "age(min:18,max:120)" without them.
        return (
          <ContainerView style={this.style('container')}>
            <Form
              guarded
              ref={this.setFormReference}
              style={this.style(this.props.formStyle)}
              skipFormRegistration
            >
              <TextField
                {...field}
                field="first_name"
                caption={this.langTerm('first_name')}
                testID="firstName"
                autoCapitalize="words"
                autoFocus
              />
              <TextField
                {...field}
                field="last_name"
                caption={this.langTerm('last_name')}
                testID="lastName"
                autoCapitalize="words"
              />
              <DateField
                {...field}
                field="dob"
                caption={this.langTerm('date_of_birth')}
                testID="dob"
                validate={isFamilyAccountEnabled ? 'required,age(max:120)' : 'required,age(min:18,max:120)'}
                allowFutureDate={false}
                onChange={this.onChangeDOB}
              />
              <EmailField
                {...field}
                field="email"
                caption={this.langTerm(this._isDependent() ? 'guarantor_email' : 'email')}
                testID="email"
                validate="required,email"
                actionable="createPatient"
                onChange={this.onEmailChange}
                description={
                  errorMessage && <AdvancedText style={this.style('suggestion')}>{errorMessage}</AdvancedText>
                }
              />
              <PhoneField
                {...field}
                field="phone"
                caption={this.langTerm('phone')}
                testID="phone"
                validate="required,phone"
              />
              <SelectLanguageField
                field="locale"
                caption={this.langTerm('preferred_language')}
                validate="required"
                defaultValue={practice?.default_locale || 'en'}
              />
              {prescribes && isYounger18 && (
                <BodyMetrics
                  ref={this.captureReference('bodyMetrics')}
                  autoLoadSave={false}
                  required={false}
                  renderTitle={this._renderMetricsTitle}
                />
              )}
              {prescribes && (
                <AddressField
                  field="address"
                  autocomplete={false}
                  requestLocation="never"
                  childColSpans={{ state: 1, zip: 1 }}
                  validate={hasAddress ? 'required' : null}
                  onChange={this.onAddressChange}
                />
              )}
              {prescribes && <GenderField field="gender" caption={this.langTerm('sex')} />}
            </Form>
            {this.props.renderButtons && this._renderButtons()}
          </ContainerView>
        );
      }
    },
  { mixins: [InputValidations] },
);
/**
 * The factory returns a value, so the instance type is exported under the same name for hosts that
 * hold a reference and call `createPatient`.
 */
export type CreatePatientForm = InstanceType<typeof CreatePatientForm>;
