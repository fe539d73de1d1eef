/*
 * Draws the sign-in page and leads people from it to their next page. Narrow views get a plain
 * form and separate pages for other tasks; wide views get a card whose content follows `areaMode`
 * and `areaSubMode` in the state. Properties, link parameters and button presses all change that
 * pair, and `render` picks the card's form by it once the later pages have loaded. Before
 * mounting, the page may give way to the web UI's own sign-in, in which case it draws nothing.
 * Errors go to a toast in narrow views and into the card in wide ones.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  AuthPageHeader,
  Button,
  ContainerView,
  EmailField,
  Form,
  Link,
  Logo,
  NavigationButtons,
  PasswordField,
} from '@/app/kit';
import {
  type Closer,
  componentFactory,
  getMediaAsset,
  Image,
  type ResolveContext,
  type Toast,
  type Values,
} from '@/framework';
import { langTerm } from '@/language';
import type { RouteDeclarations, RouteHookArguments, RouteTarget } from '@/navigation';
import { getPlatformBitmask, links } from '@/platform';
import { formatPhoneNumber, type IntentParams, isAdminUser, isAttendeeUser } from '@/store';
import type { AreaMode } from '../../account-forms';
import type { UnlockState } from '../../account-unlock';
import { Azadb2cLogin } from '../../azadb2c-login/azadb2c-login';
import { biometryTypeToIconName } from '../../biometry-types';
import { AZADB2C_LOGIN_TYPE, getAzadb2cProvider } from '../../single-sign-on';
import { AuthBasePage, type AuthBasePageProps } from '../auth-base/auth-base';
import { loginPageStyles } from './login-styles';

/**
 * The mode to open with, as given by whoever leads here. Without one, the page starts at "login".
 */
export interface LoginPageProps {
  areaMode?: string;
  areaSubMode?: string | number;
}

interface LoginPageState {
  /**
   * Empty when the practice has set no number, which hides the whole support line.
   */
  practiceSupportNumber: string;
  /** The page to open after the sign-in. */
  postLoginRedirect: unknown;
  /** False while the web UI shows its own sign-in page in place of this one. */
  staysHere: boolean;
  /**
   * True for a short time after a code was sent again; the card then shows a notice in place of
   * the resend button.
   */
  codeResent: boolean;
}

/**
 * The service's code for a locked account. It is compared with the error's message, so it has to
 * match to the letter.
 */
const LOCKED = 'login-account-temporarily-locked';
/** Milliseconds until an unlock code can be sent once more. */
const RESENT_NOTICE = 3000;

/** Asks for the signed-in user: the current one may be an invited person without an account. */
function leadIn({ app, state, selectors }: RouteHookArguments): RouteTarget | false {
  // The order matters: an unsupported browser is reported before the kind of user is looked at, so
  // administrators and attendees get that page too. With a supported browser these two get false,
  // and everybody else goes to the biometrics page of the enrollment.
  const user = selectors.getMasterUser(state);
  if (!user) return false;
  if (app?.isBrowserUnsupported()) return { flow: 'notSupported' };
  if (isAdminUser(user) || isAttendeeUser(user)) return false;
  return { flow: 'enrollment', page: 'EnableBiometricsPage', reset: true };
}

/** Where people sign in. */
export const LoginPage = componentFactory(
  'LoginPage',
  ({ Parent }) =>
    class LoginPage extends Parent<LoginPageProps, LoginPageState> {
      static override styleSheet = loginPageStyles;
      static override defaultProps: object = { biometricsEnabled: true };
      static navigation: RouteDeclarations = {
        auth: {
          area: 'login',
          authorizationRequired: 'auth',
          headTitle: { term: 'login' },
          // `||` and not `??`, so that a practice with an empty name also gets the general one.
          wholeHeadTitle: ({ state, selectors }) =>
            `${selectors.getCurrentPractice(state)?.name || 'Rareze'} | ${langTerm('rareze_login')}`,
          firstInFlow: true,
          next: leadIn,
          // A signed-in person goes home: a form would read as signed out. An invitation may be for another account.
          willMount: (args) =>
            (!args.redirectBack && !args.route?.props?.['areaMode'] && leadIn(args)) || undefined,
        },
      };

      /**
       * Adds this page's values to those of the base page. The support number and the redirect are
       * worked out anew each time, whereas the mode is taken from the properties only at the first
       * call. Otherwise any later update would throw a person in the middle of unlocking back to
       * the mode the page was opened with.
       */
      override resolveState(context: ResolveContext<AuthBasePageProps>): Values {
        const { resolve, selectors, state } = context;
        const { areaMode, areaSubMode } = this.props;
        return this.own(
          super.resolveState(context),
          {
            practiceSupportNumber: String(
              selectors.getPracticePreferenceValue(state, 'support_phone_number') ?? '',
            ),
            postLoginRedirect: resolve('ui.redirectBack', null),

            ...this.getState({
              errorMessage: null,
              staysHere: false,
              codeResent: false,
            }),
          },
          context.initial && { areaMode: areaMode ?? 'login', areaSubMode: areaSubMode ?? null },
        );
      }

      /**
       * Decides whether this page is shown at all. An identity provider or a pending redirect
       * keeps people here; only without both is the switch to the web UI tried, because `||` stops
       * at the first true value. If the switch succeeds, the base page's mounting work is skipped
       * and `staysHere` remains false, so `render` returns null.
       */
      override componentMounting() {
        const { currentPractice, postLoginRedirect } = this.state;
        const staysHere =
          Boolean(getAzadb2cProvider(currentPractice) || postLoginRedirect) ||
          !this.switchToNuv('login/login', { practice: currentPractice?.handle });
        if (!staysHere) return;
        super.componentMounting();
        this.setStatePassive({ staysHere });
      }

      /**
       * A wide view opened directly in some mode needs the later pages at once. Narrow views never
       * draw the card's modes, so they skip the loading.
       */
      override componentMounted() {
        super.componentMounted();
        if (this.isMobileView) return;
        if (this.props.areaMode) void this._loadModes();
      }

      // ---------------------------------------------------------------- the card's modes

      /** Another page may lead here with the same mode as before, which changes no other property. */
      onPropUpdated_routeInfo() {
        // Before mounting, the first state has already taken the mode from the properties.
        if (this.isMounted() && this.props.areaMode) this._takeMode(this.props);
      }

      /** The browser's Back changes the mode in the link's parameters. */
      onStateUpdated_intentParams({ areaMode, areaSubMode }: IntentParams, before?: IntentParams) {
        // Other link parameters may change while the mode stays the same. Without this comparison,
        // each such change would set the mode again and wipe the error message. Going from
        // "unlock/request" to "unlock/confirm" counts as another mode, as the sub-mode differs.
        const isAnother = areaMode !== before?.['areaMode'] || areaSubMode !== before?.['areaSubMode'];
        if (areaMode && isAnother) this._takeMode({ areaMode, areaSubMode } as AreaMode);
      }

      /**
       * A property that is taken away leaves the present mode alone. If both properties change
       * together, this and the next method set the same pair, which does no harm.
       */
      onPropUpdated_areaMode(areaMode: string | undefined) {
        if (areaMode) this._takeMode(this.props);
      }

      onPropUpdated_areaSubMode(areaSubMode: string | number | undefined) {
        if (areaSubMode) this._takeMode(this.props);
      }

      /**
       * Sets both halves of the mode together, so that no old sub-mode stays behind, and drops the
       * error of the mode before. What is left out gets its default: `{ areaSubMode: 'locked' }`
       * gives "login/locked", and `{ areaMode: 'registration' }` gives that mode with a null
       * sub-mode.
       */
      _takeMode({ areaMode = 'login', areaSubMode = null }: AreaMode) {
        this.setState({ areaMode, areaSubMode, errorMessage: null });
      }

      /** The sign-in form stays until the other modes have come. */
      async _loadModes(): Promise<boolean> {
        // Reports failure by its result instead of rejecting, so callers may drop the promise. The
        // error is shown here.
        try {
          await this.getCore().loadPages();
          // The loaded forms are kept in the application's state, which `renderMode` reads;
          // nothing in this page's own state has changed, so the new drawing is asked for by hand.
          this.forceUpdate();
          return true;
        } catch (error) {
          this.showToastError(error);
          return false;
        }
      }

      /**
       * Loads first and changes the mode afterwards. If the loading fails, the sign-in form stays
       * and the error appears above it.
       */
      async _showMode(areaMode: string): Promise<void> {
        if (await this._loadModes()) this.updateAreaMode({ areaMode, areaSubMode: null });
      }

      /**
       * Serves as the cancel and done action of the card's forms. The timer is stopped first,
       * since it belongs to the form that is about to go.
       */
      override onBack(): void {
        this.resetValidationTimer();
        this.updateAreaMode({ areaMode: 'login', areaSubMode: null });
      }

      // ---------------------------------------------------------------- unlocking in the card

      override getMFAData(): Partial<UnlockState> {
        // The address typed on this page wins over the stored one. An empty field or one with only
        // spaces is trimmed to an empty text, and `||` then falls back to the stored address.
        const stored = super.getMFAData();
        return { ...stored, email: this.state.email?.trim() || stored.email };
      }

      /**
       * The number has to be there first, because the next form names its last four digits. If the
       * request rejects, the card stays at the locked message.
       */
      async onUnlockAccount(): Promise<void> {
        await this.getRecoveryPhoneNumber();
        this.updateAreaMode({ areaMode: 'unlock', areaSubMode: 'request' });
      }

      /** The field for the code shows while the code is on its way. */
      override sendUnlockCode(): Promise<unknown> {
        this.updateAreaMode({ areaMode: 'unlock', areaSubMode: 'confirm' });
        return super.sendUnlockCode();
      }

      /**
       * The notice appears only after the base page's work has succeeded; a rejection leaves the
       * method before `codeResent` is set. After 3000 ms the flag is cleared, and the button for
       * another code comes back.
       */
      override async onResendPress(): Promise<void> {
        this.setState({ errorMessage: null });
        await super.onResendPress();
        this.setState({ codeResent: true });
        this.delay(() => this.setState({ codeResent: false }), RESENT_NOTICE, 'codeResent');
      }

      /**
       * The success form is reached only if the base method resolves, so a code that makes it
       * reject leaves the person at the code field.
       */
      override async onVerifyPress(): Promise<void> {
        await super.onVerifyPress();
        this.updateAreaMode({ areaMode: 'unlock', areaSubMode: 'success' });
      }

      // ---------------------------------------------------------------- what the person does

      /** Needs no new drawing, since the field shows the text already. */
      onEmailValueChange(email: unknown): void {
        // Null and undefined become an empty text, so that `trim` in `getMFAData` works on a
        // string.
        this.setStatePassive({ email: String(email ?? '') });
      }

      /**
       * Narrow views have a page of their own for this, while wide ones swap the card's content.
       * The capital letter in the mode is fine, since modes are looked up in small letters.
       */
      onForgotPasswordPress(): void {
        if (this.isMobileView) void this.navigateTo({ flow: 'auth', page: 'ForgotPasswordPage' });
        else void this._showMode('forgotPassword');
      }

      onNoAccountPress(): void {
        if (this.isMobileView) void this.navigateTo({ flow: 'enrollment' });
        else void this._showMode('registration');
      }

      onPhoneCall(): void {
        // Dials the number as the practice has stored it; only the caption is formatted.
        void this.attempt('call', () => links.callNumber(this.state.practiceSupportNumber));
      }

      // ---------------------------------------------------------------- what went wrong

      /** In wide views, errors show in the card. */
      override showToastError(
        error: unknown,
        action?: Toast['action'],
        overlay?: boolean,
      ): Closer | undefined {
        // Narrow views turn the error into readable words for a toast. Wide views use neither
        // `action` nor `overlay`.
        if (this.isMobileView) return super.showToastError(this.formatErrorMessage(error), action, overlay);
        if (this.getErrorMessage(error) !== LOCKED) return this.showErrorLine(error);
        // A locked account is no error line but a form of its own, offering a password reset.
        // Nothing was opened that could be closed, hence no closer.
        this._takeMode({ areaSubMode: 'locked' });
        return undefined;
      }

      // ---------------------------------------------------------------- drawing

      override getPageHeaderProps(
        ...overrides: Parameters<InstanceType<typeof Parent>['getPageHeaderProps']>
      ) {
        const props = super.getPageHeaderProps(...overrides);
        return this.isMobileView ? { ...props, pageTitle: null, pageDescription: null } : props;
      }

      /** Some practices take no new patients on some devices. */
      _canRegister(): boolean {
        const { currentPractice } = this.state;
        // A set of bits, one for each kind of device that is refused; a missing value becomes 0
        // and refuses none. With 6 (binary 110), a device whose bit is 2 gives 6 & 2 = 2 and gets
        // no link, while one whose bit is 1 gives 0 and does.
        const refused = Number(currentPractice?.disallow_patient_enrollment ?? 0);
        // A practice must also be chosen, as without its handle there is nothing to register with.
        return Boolean(this.getCore().getState('practiceHandle')) && (refused & getPlatformBitmask()) === 0;
      }

      renderSupportPhoneNumber(): ReactNode {
        const { practiceSupportNumber } = this.state;
        if (!practiceSupportNumber) return null;
        // The link is an element handed to the translation as a parameter, so each language can
        // put the number where its sentence needs it.
        const phoneNumber = (
          <Link
            key="number"
            raw
            eventID="support"
            testID="supportNumber"
            textStyle={this.style('supportNumber')}
            onPress={this.onPhoneCall}
            caption={formatPhoneNumber(practiceSupportNumber)}
          />
        );
        return (
          <ContainerView style={this.style('supportContainer')}>
            <AdvancedText style={this.style('supportText')}>
              {this.langTerm('need_help_phone_number', { phoneNumber })}
            </AdvancedText>
          </ContainerView>
        );
      }

      renderForm(): ReactNode {
        const { email, hasBiometricCredentials, isLoadingBiometricCredentials } = this.state;
        // Asked without names, unlike in the card's other forms: any work the page waits for
        // blocks the whole form, which keeps a second sign-in from starting beside the first.
        const waiting = this.isWaiting();
        const look = this.isMobileView ? 'default' : 'auth';
        // Made once and placed by the view: above the sign-in button in wide views, below it in
        // narrow ones.
        const forgotPassword = (
          <Button
            type="link"
            caption={this.langTerm('forgot_your_password')}
            eventID="forgetPassword"
            testID="forgotPassword"
            internalContainerStyle={this.style('forgotPassword')}
            onPress={this.onForgotPasswordPress}
            disabled={waiting}
          />
        );
        // The password field's `actionable` is the same "userLogin" that the sign-in button has as
        // its event, which ties the two together. The biometric icon stays hidden while the
        // credentials are still loading and when there are none, so it can't be pressed too early.
        // The password is only required here; the rules for new passwords are skipped, as an
        // existing one may not meet them.
        return (
          <Form ref={this.setFormReference}>
            <EmailField
              field="email"
              testID="email"
              autoComplete="username"
              theme={look}
              validate="required,email"
              value={email}
              onValueChange={this.onEmailValueChange}
              disabled={waiting}
            />
            <PasswordField
              field="password"
              testID="password"
              theme={look}
              validate="required"
              skipRulesValidation
              actionable="userLogin"
              biometricIcon={
                this.state.biometricsEnabled ? biometryTypeToIconName(this.state.biometryType) : undefined
              }
              biometricMode={hasBiometricCredentials}
              biometricSensorLocked={this.state.biometricSensorLocked}
              hideIcon={isLoadingBiometricCredentials || !hasBiometricCredentials}
              onBiometricIconPress={this.authWithBiometricSensor}
              disabled={waiting}
            />
            {this.renderRememberMe()}
            <NavigationButtons
              vertical
              style={this.style('buttons')}
              buttonContainerStyle={this.style('button')}
            >
              {!this.isMobileView && forgotPassword}
              <Button
                caption={this.langTerm('sign_in')}
                eventID="userLogin"
                testID="loginButton"
                actionable
                onPress={this.onSignIn}
                waiting={waiting}
                disabled={waiting}
              />
              {this.isMobileView && forgotPassword}
              {this._canRegister() && (
                <Button
                  type="link"
                  caption={this.langTerm('create_patient_account')}
                  eventID="dontHaveAccount"
                  testID="dontHaveAccount"
                  onPress={this.onNoAccountPress}
                  disabled={waiting}
                />
              )}
            </NavigationButtons>
          </Form>
        );
      }

      /**
       * Has no error line, because narrow views report errors in toasts.
       */
      renderMobile(): ReactNode {
        return (
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <AuthPageHeader {...this.getPageHeaderProps()} logoTheme="color" />
            {this.renderForm()}
            {this.renderSupportPhoneNumber()}
          </ContainerView>
        );
      }

      /** Undefined when the card shows the sign-in form. */
      renderMode(): ReactNode {
        // Until `loadPages` has finished, `laterParts` may be absent; the result is then undefined
        // and the sign-in form is drawn, whatever the mode.
        return this.isMobileView ? undefined : this.getCore().getState('laterParts')?.renderCardMode(this);
      }

      /**
       * The logo and the error line frame every mode, so errors of the unlocking or registration
       * forms show in the same place. Without a mode, the sign-in form and the support line fill
       * the card.
       */
      renderBrowser(mode?: ReactNode): ReactNode {
        const { currentPractice } = this.state;
        return (
          <ContainerView layoutContext="main" style={this.style('areaContainer')}>
            {this.renderWelcomeMessage()}
            <ContainerView style={this.style('formCard')}>
              <Logo containerStyle={this.style('cardLogo')} />
              {this.renderErrorLine()}
              {mode ?? (
                <>
                  {this.renderForm()}
                  {this.renderSupportPhoneNumber()}
                </>
              )}
              {currentPractice?.is_branded && (
                <Image
                  source={getMediaAsset('powered-by-rareze')}
                  accessibilityLabel="Rareze"
                  resizeMode="contain"
                  style={this.style('poweredBy')}
                />
              )}
            </ContainerView>
          </ContainerView>
        );
      }

      /** The page of the practice's identity provider; null for those who last signed in with a password. */
      getAzadb2cLoginComponent(): ReactNode {
        // A missing last sign-in type counts as the provider's, so first-time visitors of such a
        // practice get its page. A running sign-in or sign-out keeps the page up even when the
        // practice has no provider at the moment. Any other last type returns null at once, even
        // if a provider is set.
        const app = this.getCore();
        const provider = getAzadb2cProvider(this.state.currentPractice);
        const azadb2cLoginLoading = app.getState('azadb2cLoginLoading') === true;
        const logout = app.getState('azadb2cLogout') === true;
        const lastLoginType = app.getState('lastLoginType') ?? AZADB2C_LOGIN_TYPE;
        if (lastLoginType !== AZADB2C_LOGIN_TYPE || !(provider || azadb2cLoginLoading || logout)) return null;
        // The key makes React mount the component anew when the provider's client changes, so no
        // state of the former one is carried over.
        return (
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <Azadb2cLogin
              key={provider?.client_id}
              azadb2cProvider={provider}
              azadb2cLoginLoading={azadb2cLoginLoading}
              logout={logout}
              loginFunction={this.loginAzadb2c}
            />
          </ContainerView>
        );
      }

      override render(): ReactNode {
        // The base state starts as false, so nothing flashes up before the web UI takes over.
        if (!this.state.staysHere) return null;
        // A card mode goes before the provider's page: somebody who is resetting a password sees
        // that form even where the practice has a provider.
        const mode = this.renderMode();
        if (mode) return super.render(this.renderBrowser(mode));
        return super.render(
          this.getAzadb2cLoginComponent() ?? (this.isMobileView ? this.renderMobile() : this.renderBrowser()),
        );
      }
    },
  { parent: AuthBasePage },
);
/**
 * The type of an instance. The card's forms import only this type, so they add no import of this
 * module at run time.
 */
export type LoginPage = InstanceType<typeof LoginPage>;
