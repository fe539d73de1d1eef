import { wasRefused } from '@/api';
import { buildPlainTOSAgreements } from '@/app/kit';
import {
  type FormReference,
  giveUpEntries,
  mixinFactory,
  type ResolveContext,
  type Values,
} from '@/framework';
import type { LoginOptions, LoginParameters } from '@/shell';
import {
  getCurrentTimezone,
  getPracticeSignInTOS,
  type IntentParams,
  type Practice,
  type StoreState,
} from '@/store';

/** Which form the card on wide views shows. */
export interface AreaMode {
  areaMode?: string;
  areaSubMode?: string | number | null;
}

export interface AccountFormsState extends AreaMode {
  /** The practice that the application shows itself for. */
  currentPractice: Practice | undefined;
  /** From the link in an e-mail that sets a new password. */
  resetPasswordToken: string | undefined;
  invitationToken: string | undefined;
  userTags: unknown;
  /** The credentials of a sign-in that was refused because the person is new to the practice. */
  currentUserAuthData: StoreState['data']['session']['currentUserAuthData'];
  errorMessage: string | null;
  email: string | undefined;
  password: string;
}

/** What the page around the forms adds, where it can. */
interface Host {
  pushNewRouteToHistory?(mode: AreaMode, before: AreaMode): void;
  validateEmailDomain?(email: string | undefined): void;
}

interface Registration {
  email?: string | null;
  password?: string;
  password_confirmation?: string;
  invitation_token?: string;
  [member: string]: unknown;
}

interface RegistrationForm {
  email?: string;
  password?: string;
  password_confirmation?: string;
}

/** A form in which a field may have the focus. */
export type OpenForm = FormReference & {
  getFocusedField(): { getFieldName(): string | undefined } | undefined;
};

const TYPED_FIELDS = ['email', 'password', 'password_confirmation'] as const;

const CHECK_DELAY = 250;
/** Until a new form knows its fields. */
const FORM_DELAY = 50;

/** A password belongs neither into the store nor into a usage event. */
export function withoutPasswords<T extends object>(form: T) {
  const { password: _password, password_confirmation: _confirmation, ...rest } = form as T & RegistrationForm;
  return rest;
}

/** What people do about their account before they are signed in: register, set a new password, join a practice. */
export const AccountForms = mixinFactory(
  'AccountForms',
  ({ Parent }) =>
    class AccountForms extends Parent<{}, AccountFormsState, Host> {
      /** The values of the form with a new password, as it was last sent. */
      declare _sent?: RegistrationForm;
      /** The person whom the link invites to register. */
      declare _invitedID?: number;
      /** Addresses with which a sign-in was tried after a registration without an answer. */
      readonly _unanswered = new Set<string>();

      override resolveState(context: ResolveContext): Values {
        const { resolve, selectors, state } = context;
        return this.own(super.resolveState(context), {
          currentPractice: selectors.getCurrentPractice(state),
          resetPasswordToken: (resolve('data.session.resetPasswordToken', null) ??
            state.ui.intentParams['resetPasswordToken']) as string | undefined,
          invitationToken: state.ui.intentParams['invitationToken'] as string | undefined,
          userTags: resolve('ui.intentParams.userTags', null),
          currentUserAuthData: resolve('data.session.currentUserAuthData', null),
        });
      }

      getCore() {
        return this.getApp()!;
      }

      // ---------------------------------------------------------------- which form shows

      /** Changes the form in the card. The browser's Back leads to the one before. */
      updateAreaMode(mode?: AreaMode): void {
        if (!mode) return;
        const { areaMode, areaSubMode } = mode;
        const before = { areaMode: this.state.areaMode, areaSubMode: this.state.areaSubMode };
        this.setState({ areaMode, areaSubMode, errorMessage: null, password: '' });
        void this.onValidateRegistrationFormSilently();
        this.host.pushNewRouteToHistory?.({ areaMode, areaSubMode }, before);
        this.triggerAnalyticsPage({ areaMode, areaSubMode });
      }

      /** The next visit of the page begins with its first form. */
      cleanIntentParams(): void {
        this.getStore(({ state, actions, dispatch }) => {
          const { areaMode: _mode, areaSubMode: _subMode, ...kept }: IntentParams = state.ui.intentParams;
          return dispatch(actions.updateUIIntentParams(kept));
        });
      }

      /** With `force`, the page also shows to a signed-in person, who may have another account. */
      async _showLogin(force = false): Promise<void> {
        if (this.isMobileView) await this.navigateTo({ flow: 'auth', page: 'LoginPage', reset: true, force });
        else this.updateAreaMode({ areaMode: 'login', areaSubMode: null });
      }

      /** To the page before this one, or else to the sign-in page. */
      async leaveForm(): Promise<void> {
        this.resetValidationTimer();
        // Cancel discards what was typed, without a question.
        giveUpEntries();
        if (this.getNavigationService()?.canNavigateBack()) await this.navigateBack();
        else await this._showLogin(true);
      }

      // ---------------------------------------------------------------- registering

      register(): Promise<boolean> {
        return this.save(this._register);
      }

      async _register(form: RegistrationForm): Promise<boolean> {
        this._sent = form;
        this.cleanIntentParams();
        if (form.password !== form.password_confirmation) {
          this.showToastError(this.langTerm('passwords_dont_match'));
          return false;
        }
        const user = this._getRegistration(form);
        this.getStore(({ actions, multiDispatch }) =>
          multiDispatch([
            actions.updateUIAuthParams(withoutPasswords(form)),
            actions.setUIAutoLoginDisabled(true),
          ]),
        );
        const isRegistered = await this.runTransitionAction('register', { user });
        const { invitation_token: _token, ...facts } = withoutPasswords(user);
        this.triggerAnalyticsEvent({ ...facts, action: 'patient_registered', trackEvent: true });
        return isRegistered;
      }

      /** An invited person has an account already that lacks only its password. */
      _getRegistration({ email, password, password_confirmation }: RegistrationForm): Registration {
        const { invitationToken, currentPractice, userTags: tags } = this.state;
        const user = { password, password_confirmation, rareze_tos: 'true', practice_tos: 'true', tags };
        if (invitationToken) return { ...user, id: this._invitedID, invitation_token: invitationToken };
        return {
          ...user,
          role: 'patient',
          email,
          invited_by_id: currentPractice?.id,
          invited_by_type: 'Practice',
          timezone: getCurrentTimezone()?.name,
        };
      }

      /** Never rejects: a failure is shown, and the form keeps what was typed. */
      async registerAction({ user }: { user: Registration }): Promise<boolean> {
        try {
          const session = await this._openAccount({ newAccount: user }).catch((error) =>
            this._enterRegistered(user, error),
          );
          if (session) await this.navigateNext();
          return true;
        } catch (error) {
          this.showToastError(error);
          return false;
        }
      }

      _openAccount(parameters: LoginParameters) {
        return this.getCore().openSession(parameters, { isWanted: () => this.canUpdateState() });
      }

      /**
       * Signs in after a lost answer: the account may exist, and would refuse another registration. Only once for each
       * address, since it may be a stranger's, and wrong passwords lock an account.
       */
      async _enterRegistered({ email = this._sent?.email, password }: Registration, failure: unknown) {
        if (!email || wasRefused(failure) || this._unanswered.has(email)) throw failure;
        this._unanswered.add(email);
        const session = await this._openAccount({ email, password }).catch(() => Promise.reject(failure));
        // Undefined when the person has left the page meanwhile.
        if (session && !(typeof session === 'object' && session.current_user)) throw failure;
        return session;
      }

      // ---------------------------------------------------------------- a new password

      async resetPassword(): Promise<void> {
        try {
          const { email } = await this.getFormData<{ email: string }>();
          await this.runTransitionAction('resetUserPassword', email);
          this.setState({ areaSubMode: 'reset', errorMessage: null });
        } catch {
          this.showToastError(this.langTerm('email_not_found'));
        }
      }

      async resetUserPasswordAction(email: string) {
        return this.rarezeAPI('resetUserPassword', { email });
      }

      async updatePassword(): Promise<void> {
        this._sent = await this.getFormData();
        const { password, password_confirmation } = this._sent;
        const { resetPasswordToken } = this.state;
        await this.runTransitionAction(
          'updateUserPassword',
          password!,
          password_confirmation!,
          resetPasswordToken,
        );
        await this._showLogin();
        this.showToastSuccess(this.langTerm('password_updated_successfully'));
      }

      async updateUserPasswordAction(
        password: string,
        confirmPassword: string,
        resetPasswordToken?: string | null,
      ) {
        return this.rarezeAPI('updateUserPassword', { password, confirmPassword, resetPasswordToken });
      }

      // ---------------------------------------------------------------- joining a practice

      /** Signs in once more, this time with the person's consent. */
      async addPractice(): Promise<unknown> {
        await this.getFormData();
        const { currentPractice, currentUserAuthData } = this.state;
        const store = this.getStore()!;
        const content = buildPlainTOSAgreements(getPracticeSignInTOS(store, currentPractice));
        const consent = { content, practice_id: currentPractice?.id };
        const { secure_authentication_token: sessionToken, ...credentials } = currentUserAuthData ?? {};
        return this.runTransitionAction('login', {
          ...credentials,
          sessionToken,
          consent,
        } as LoginParameters);
      }

      /** Forgets the credentials, with which the next person could sign in. */
      async declinePractice(): Promise<void> {
        await this.enterSession({ currentUserAuthData: null });
        await this._showLogin();
      }

      async loginAction(parameters: LoginParameters, options?: LoginOptions) {
        return this.getCore().login(parameters, options);
      }

      // ---------------------------------------------------------------- checking during typing

      override onFormReferenceSet = () => {
        this.delay(() => this.onValidateRegistrationFormSilently(), FORM_DELAY, 'onFormReferenceSet');
      };

      onRegistrationEmailValueChange(email: unknown): void {
        this.setStatePassive({ email: String(email ?? '') });
        void this.onValidateRegistrationFormSilently();
      }

      onRegistrationPasswordValueChange(password: unknown): void {
        this.setStatePassive({ password: String(password ?? '') });
        void this.onValidateRegistrationFormSilently();
      }

      /** Shows at once that the passwords differ, when no further letter can make them equal. */
      onRegistrationConfirmPasswordValueChange(confirmation: unknown): void {
        const { password } = this.state;
        const differs = password && confirmation && !password.includes(String(confirmation));
        // A field also reports its value as it is left. That must not remove the service's answer to the sent form.
        if (differs || confirmation !== this._sent?.password_confirmation)
          this.setStatePassive({ errorMessage: differs ? this.langTerm('passwords_must_match') : null });
        void this.onValidateRegistrationFormSilently();
      }

      fieldsAreInvalid(names: readonly string[]): boolean {
        return names.some((name) => !this.isValidField(name));
      }

      resetValidationTimer(): void {
        this.clearDelay('onValidateRegistrationForm');
      }

      /** Enables and disables the buttons by what the fields hold, without showing errors. */
      async onValidateRegistrationFormSilently(): Promise<void> {
        if (!this.getReference('form')) return;
        await this.getFormData(true, 'form', true).catch(() => undefined);
        this.forceUpdate();
      }

      /** Shows the form's errors, a moment after a field was left. */
      onValidateRegistrationForm(): void {
        this.delay(() => this.validateRegistrationForm(), CHECK_DELAY, 'onValidateRegistrationForm');
      }

      async validateRegistrationForm(): Promise<void> {
        const form = this.getReference<OpenForm>('form');
        if (!form) return;
        const values: RegistrationForm = form.value();
        // The press that sends the form also leaves a field. That must not remove the service's answer.
        if (TYPED_FIELDS.every((name) => this._sent && this._sent[name] === values[name])) return;
        const focussed = form.getFocusedField()?.getFieldName();
        // The address is still to be typed.
        if ('email' in values && !values.email && (!focussed || focussed === 'email')) return;
        const isValid = await this.getFormData().then(Boolean, () => false);
        if (isValid) {
          this.setState({ errorMessage: null });
          this.host.validateEmailDomain?.(values.email);
        }
        this.forceUpdate();
      }
    },
);
