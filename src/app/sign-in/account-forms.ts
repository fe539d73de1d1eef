import { getStatus, isNetworkFailure } from '@/api';
import { buildPlainTOSAgreements } from '@/app/kit';
import { type FormReference, mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { LoginResponse } from '@/shell';
import {
  getCurrentTimezone,
  getPracticeSignInTOS,
  type IntentParams,
  type Practice,
  type StoreState,
  type User,
} from '@/store';
import { updateAuthParams } from './remembered-account';

/** Which form the card on wide views shows. */
export interface AreaMode {
  areaMode?: string;
  areaSubMode?: string | number | null;
}

export interface AccountFormsState extends AreaMode {
  /** The practice that the application shows itself for. */
  currentPractice: Practice | undefined;
  /** Somebody who was invited, once their data are there. */
  currentUser: User | undefined;
  /** From the link in an e-mail that sets a new password. */
  resetPasswordToken: string | undefined;
  invitationToken: string | undefined;
  userTags: unknown;
  /** Of a sign-in that was refused because the person is new to the practice. */
  currentUserAuthData: StoreState['data']['session']['currentUserAuthData'];
  errorMessage: string | null;
  password: string;
}

/** What the page around the forms adds, where it can. */
interface Host {
  pushNewRouteToHistory?(mode: AreaMode): void;
  validateEmailDomain?(email: string | undefined): void;
}

interface Registration {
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

/** A form as it is when somebody may still be typing. */
type OpenForm = FormReference & { getFocusedField(): { getFieldName(): string | undefined } | undefined };

const CHECK_DELAY = 250;

/** Neither belongs into a store or a usage event. */
export function withoutPasswords<T extends object>(form: T) {
  const { password: _password, password_confirmation: _confirmation, ...rest } = form as T & RegistrationForm;
  return rest;
}

/** What people do about their account before they are signed in: register, set a new password, join a practice. */
export const AccountForms = mixinFactory(
  'AccountForms',
  ({ Parent }) =>
    class AccountForms extends Parent<{}, AccountFormsState, Host> {
      override resolveState(context: ResolveContext): Values {
        const { resolve, selectors, state } = context;
        return {
          ...super.resolveState(context),
          currentPractice: selectors.getCurrentPractice(state),
          currentUser: selectors.getCurrentUser(state),
          resetPasswordToken:
            resolve('data.session.resetPasswordToken', null) ??
            resolve('ui.intentParams.resetPasswordToken', undefined),
          invitationToken: resolve('ui.intentParams.invitationToken', undefined),
          userTags: resolve('ui.intentParams.userTags', null),
          currentUserAuthData: resolve('data.session.currentUserAuthData', null),
        };
      }

      getCore() {
        return this.getApp()!;
      }

      /** What an earlier attempt has said is over with the next one. */
      override async runAction<T>(...args: Parameters<InstanceType<typeof Parent>['runAction']>): Promise<T> {
        this.popAllToasts();
        return super.runAction(...args);
      }

      override getErrorMessage(error: unknown): string {
        return isNetworkFailure(error) ? this.langTerm('service_not_reached') : super.getErrorMessage(error);
      }

      // ---------------------------------------------------------------- which form shows

      /** Also gives the form a place in the browser's history. */
      updateAreaMode(mode?: AreaMode): void {
        if (!mode) return;
        const { areaMode, areaSubMode } = mode;
        this.setState({ areaMode, areaSubMode, errorMessage: null, password: '' });
        void this.onValidateRegistrationFormSilently();
        this.host.pushNewRouteToHistory?.({ areaMode, areaSubMode });
        this.triggerAnalyticsPage({ areaMode, areaSubMode });
      }

      /** The next visit of the page begins with its first form. */
      cleanIntentParams(): void {
        this.getStore(({ state, actions, dispatch }) => {
          const { areaMode: _mode, areaSubMode: _subMode, ...kept }: IntentParams = state.ui.intentParams;
          return dispatch(actions.updateUIIntentParams(kept));
        });
      }

      async _showLogin(): Promise<void> {
        if (this.isMobileView) await this.navigateTo({ flow: 'auth', page: 'LoginPage', reset: true });
        else this.updateAreaMode({ areaMode: 'login', areaSubMode: null });
      }

      // ---------------------------------------------------------------- registering

      async register(): Promise<void> {
        const form = (await this.getFormData().catch(() => undefined)) as RegistrationForm | undefined;
        if (!form) return;
        this.cleanIntentParams();
        if (form.password !== form.password_confirmation) {
          this.showToastError(this.langTerm('passwords_dont_match'));
          return;
        }
        const user = this._getRegistration(form);
        await updateAuthParams({ biometricsEnabled: false, uid: null, domainState: null });
        this.getStore(({ actions, multiDispatch }) =>
          multiDispatch([
            actions.updateUIAuthParams(withoutPasswords(form)),
            actions.setUIAutoLoginDisabled(true),
          ]),
        );
        await this.runTransitionAction('register', { user });
        const { invitation_token: _token, ...facts } = withoutPasswords(user);
        this.triggerAnalyticsEvent({ ...facts, action: 'patient_registered', trackEvent: true });
      }

      /** An invited person has an account already that lacks only its password. */
      _getRegistration({ email, password, password_confirmation }: RegistrationForm): Registration {
        const { invitationToken, currentUser, currentPractice, userTags: tags } = this.state;
        const user = { password, password_confirmation, rareze_tos: 'true', practice_tos: 'true', tags };
        if (invitationToken) return { ...user, id: currentUser?.id, invitation_token: invitationToken };
        return {
          ...user,
          role: 'patient',
          email,
          invited_by_id: currentPractice?.id,
          invited_by_type: 'Practice',
          timezone: getCurrentTimezone()?.name,
        };
      }

      /** What goes wrong is told and ends here: the form keeps what was typed. */
      async registerAction({ user }: { user: object }): Promise<void> {
        try {
          const answer = await this.rarezeAPI('createUser', { user, clearToken: true });
          await this.getCore().loginResponseHandler(answer as LoginResponse);
          await this.navigateNext();
        } catch (error) {
          this.showToastError(error);
        }
      }

      // ---------------------------------------------------------------- a new password

      async resetPassword(): Promise<void> {
        const form = await this.getFormData().catch(() => undefined);
        if (!form) return;
        try {
          await this.runTransitionAction('resetUserPassword', form.email);
          this.setState({ areaSubMode: 'reset', errorMessage: null });
        } catch (error) {
          // A service in trouble has said nothing about the address.
          if (getStatus(error) < 500) this.showToastError(this.langTerm('email_not_found'));
        }
      }

      async resetUserPasswordAction(email: string) {
        return this.rarezeAPI('resetUserPassword', { email });
      }

      /** What goes wrong has been told by the time this ends. */
      async updatePassword(): Promise<void> {
        try {
          const { password, password_confirmation } = await this.getFormData();
          const { resetPasswordToken } = this.state;
          await this.runTransitionAction(
            'updateUserPassword',
            password,
            password_confirmation,
            resetPasswordToken,
          );
        } catch {
          return;
        }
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
        return this.runTransitionAction('login', { ...credentials, sessionToken, consent });
      }

      // ---------------------------------------------------------------- checking while somebody types

      fieldsAreInvalid(names: readonly string[]): boolean {
        return names.some((name) => !this.isValidField(name));
      }

      resetValidationTimer(): void {
        this.clearDelay('onValidateRegistrationForm');
      }

      /** Keeps the buttons in step with the fields, and says nothing. */
      async onValidateRegistrationFormSilently(): Promise<void> {
        await this.getFormData(true, 'form', true).catch(() => undefined);
        this.forceUpdate();
      }

      /** Says what is wrong, a moment after the person has stopped. */
      onValidateRegistrationForm(): void {
        this.delay(() => this._checkRegistrationForm(), CHECK_DELAY, 'onValidateRegistrationForm');
      }

      async _checkRegistrationForm(): Promise<void> {
        const form = this.getReference<OpenForm>('form');
        const values = form?.value() as RegistrationForm | undefined;
        if (!form || !values) return;
        const focussed = form.getFocusedField()?.getFieldName();
        const isAwaited = 'email' in values && !values.email && (!focussed || focussed === 'email');
        if (!isAwaited) await this._checkShown(values.email);
        this.forceUpdate();
      }

      async _checkShown(email: string | undefined): Promise<void> {
        try {
          await this.getFormData();
        } catch {
          return;
        }
        this.setState({ errorMessage: null });
        this.host.validateEmailDomain?.(email);
      }
    },
);
