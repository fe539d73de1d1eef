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
import { langTermExists } from '@/language';
import type { RouteDeclarations } from '@/navigation';
import { getPlatformBitmask, links } from '@/platform';
import { formatPhoneNumber, isAdminUser, isAttendeeUser } from '@/store';
import { DEFAULT_SUPPORT_NUMBER, toSnakeCase } from '@/utils';
import { Azadb2cLogin } from '../../azadb2c-login/azadb2c-login';
import { biometryTypeToIconName } from '../../biometry-types';
import { AZADB2C_LOGIN_TYPE, getAzadb2cProvider } from '../../single-sign-on';
import { AuthBasePage, type AuthBasePageProps } from '../auth-base/auth-base';
import { loginPageStyles } from './login-styles';

export interface LoginPageProps {
  areaMode?: string;
  areaSubMode?: string | number;
}

interface LoginPageState {
  practiceSupportNumber: string;
  /** Where the person was going when they were asked to sign in. */
  postLoginRedirect: unknown;
  /** False while the web UI shows its own sign-in page in place of this one. */
  staysHere: boolean;
}

/** Fields report to the form as they come. */
const FORM_DELAY = 50;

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
          firstInFlow: true,
          next({ app, state, selectors }) {
            const user = selectors.getCurrentUser(state);
            if (!user) return false;
            if (app?.isBrowserUnsupported()) return { flow: 'notSupported' };
            if (isAdminUser(user) || isAttendeeUser(user)) return false;
            return { flow: 'enrollment', page: 'EnableBiometricsPage', reset: true };
          },
        },
      };

      override resolveState(context: ResolveContext<AuthBasePageProps>): Values {
        const { resolve, selectors, state } = context;
        const { areaMode, areaSubMode } = this.props;
        return {
          ...super.resolveState(context),
          practiceSupportNumber: String(
            selectors.getPracticePreferenceValue(state, 'support_phone_number', DEFAULT_SUPPORT_NUMBER) ?? '',
          ),
          postLoginRedirect: resolve('ui.redirectBack', null),
          ...this.getState({
            areaMode: areaMode ?? 'login',
            areaSubMode: areaSubMode ?? null,
            errorMessage: null,
            staysHere: false,
          }),
        };
      }

      override componentMounting() {
        const { currentPractice, postLoginRedirect } = this.state;
        const staysHere =
          Boolean(getAzadb2cProvider(currentPractice) || postLoginRedirect) ||
          !this.switchToNuv('login/login', { practice: currentPractice?.handle });
        if (!staysHere) return;
        super.componentMounting();
        this.setStatePassive({ staysHere });
      }

      override onFormReferenceSet = () => {
        this.delay(() => this.onValidateRegistrationFormSilently(), FORM_DELAY, 'onFormReferenceSet');
      };

      onPropUpdated_areaMode(areaMode: string | undefined) {
        if (areaMode) this.setState({ areaMode, errorMessage: null });
      }

      onPropUpdated_areaSubMode(areaSubMode: string | number | undefined) {
        if (areaSubMode) this.setState({ areaSubMode, errorMessage: null });
      }

      // ---------------------------------------------------------------- what the person does

      /** Without a drawing: the field shows what is typed by itself. */
      onEmailValueChange(email: unknown): void {
        this.setStatePassive({ email: String(email ?? '') });
      }

      onForgotPasswordPress(): void {
        void this.navigateTo({ flow: 'auth', page: 'ForgotPasswordPage' });
      }

      onNoAccountPress(): void {
        void this.navigateTo({ flow: 'enrollment' });
      }

      onPhoneCall(): void {
        links.callNumber(this.state.practiceSupportNumber).catch((error) => this.showToastError(error));
      }

      // ---------------------------------------------------------------- what went wrong

      /** A service's own page of HTML helps nobody, and its codes have texts here. Wide views show it in the card. */
      override showToastError(
        error: unknown,
        action?: Toast['action'],
        overlay?: boolean,
      ): Closer | undefined {
        let text = this.getErrorMessage(error);
        const term = [text.replaceAll('-', '_'), toSnakeCase(text)].find(langTermExists);
        if (/<\s*html[^>]*>/i.test(text)) text = this.langTerm('error_generic_error_message');
        else if (term) text = this.langTerm(term);
        if (this.isMobileView) return super.showToastError(text, action, overlay);
        this.setState({ errorMessage: text });
        return () => this.state.errorMessage === text && this.setState({ errorMessage: null });
      }

      override popAllToasts(): unknown {
        if (this.state.errorMessage) this.setState({ errorMessage: null });
        return super.popAllToasts();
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
        const refused = Number(currentPractice?.disallow_patient_enrollment ?? 0);
        return Boolean(this.getCore().getState('practiceHandle')) && (refused & getPlatformBitmask()) === 0;
      }

      renderSupportPhoneNumber(): ReactNode {
        const { practiceSupportNumber } = this.state;
        if (!practiceSupportNumber) return null;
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
        const waiting = this.isWaiting();
        const look = this.isMobileView ? 'default' : 'auth';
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
              <Button
                caption={this.langTerm('sign_in')}
                eventID="userLogin"
                testID="loginButton"
                actionable
                onPress={this.onSignIn}
                waiting={waiting}
                disabled={waiting}
              />
              <Button
                type="link"
                caption={this.langTerm('forgot_your_password')}
                eventID="forgetPassword"
                testID="forgotPassword"
                onPress={this.onForgotPasswordPress}
                disabled={waiting}
              />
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

      renderMobile(): ReactNode {
        return (
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <AuthPageHeader {...this.getPageHeaderProps()} logoTheme="color" />
            {this.renderForm()}
            {this.renderSupportPhoneNumber()}
          </ContainerView>
        );
      }

      renderBrowser(): ReactNode {
        const { errorMessage, currentPractice } = this.state;
        return (
          <ContainerView layoutContext="main" style={this.style('areaContainer')}>
            {this.renderWelcomeMessage()}
            <ContainerView style={this.style('formCard')}>
              <Logo containerStyle={this.style('cardLogo')} />
              {errorMessage && (
                <AdvancedText accessibilityRole="alert" style={this.style('errorText')}>
                  {errorMessage}
                </AdvancedText>
              )}
              {this.renderForm()}
              {this.renderSupportPhoneNumber()}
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

      /** The page of the practice's identity provider; whoever came with a password last time gets the form. */
      renderProvider(): ReactNode {
        const app = this.getCore();
        const provider = getAzadb2cProvider(this.state.currentPractice);
        const azadb2cLoginLoading = app.getState('azadb2cLoginLoading') === true;
        const logout = app.getState('azadb2cLogout') === true;
        const lastLoginType = app.getState('lastLoginType') ?? AZADB2C_LOGIN_TYPE;
        if (lastLoginType !== AZADB2C_LOGIN_TYPE || !(provider || azadb2cLoginLoading || logout)) return null;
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
        if (!this.state.staysHere) return null;
        return super.render(
          this.renderProvider() ?? (this.isMobileView ? this.renderMobile() : this.renderBrowser()),
        );
      }
    },
  { parent: AuthBasePage },
);
export type LoginPage = InstanceType<typeof LoginPage>;
