import type { ReactNode } from 'react';
import { type Closer, componentFactory, type ResolveContext } from '../../../../framework';
import { langTermExists } from '../../../../language';
import type { RouteDeclarations } from '../../../../navigation';
import { getPlatformBitmask, links } from '../../../../platform';
import { formatPhoneNumber, isAdminUser, isAttendeeUser } from '../../../../store';
import { DEFAULT_SUPPORT_NUMBER } from '../../../../utils';
import { AdvancedText } from '../../../components/advanced-text/advanced-text';
import { AuthPageHeader } from '../../../components/auth-page-header/auth-page-header';
import { Button } from '../../../components/button/button';
import { ContainerView } from '../../../components/container-view/container-view';
import { EmailField } from '../../../components/fields/email-field/email-field';
import { PasswordField } from '../../../components/fields/password-field/password-field';
import { Form } from '../../../components/form/form';
import { Link } from '../../../components/link/link';
import { NavigationButtons } from '../../../components/navigation-buttons/navigation-buttons';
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

      override resolveState(context: ResolveContext<AuthBasePageProps>) {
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
          }),
        };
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

      // Without a drawing: the fields show what is typed by themselves.
      onEmailValueChange(email: unknown): void {
        this.setStatePassive({ email: String(email ?? '') });
      }

      onPasswordValueChange(password: unknown): void {
        this.setStatePassive({ password: String(password ?? '') });
      }

      onForgotPasswordPress(): void {
        if (this.isMobileView) void this.navigateTo({ page: 'ForgotPasswordPage' });
        else this.updateAreaMode({ areaMode: 'forgotPassword' });
      }

      onNoAccountPress(): void {
        if (this.isMobileView) void this.navigateTo({ flow: 'enrollment' });
        else this.updateAreaMode({ areaMode: 'registration' });
      }

      onPhoneCall(): void {
        links.callNumber(this.state.practiceSupportNumber).catch((error) => this.showToastError(error));
      }

      // ---------------------------------------------------------------- what went wrong

      /** A service's own page of HTML helps nobody, and its codes have texts here. */
      override showToastError(error: unknown, action?: unknown, overlay?: boolean): Closer | undefined {
        let text = this.getErrorMessage(error);
        const term = text.replaceAll('-', '_');
        if (/<\s*html[^>]*>/i.test(text)) text = String(this.langTerm('error_generic_error_message'));
        else if (langTermExists(term)) text = String(this.langTerm(term));
        return super.showToastError(text, action, overlay);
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

      renderSupportPhoneNumber(number: string): ReactNode {
        const phoneNumber = (
          <Link
            key="number"
            raw
            eventID="support"
            testID="supportNumber"
            textStyle={this.style('supportNumber')}
            onPress={this.onPhoneCall}
            caption={formatPhoneNumber(number)}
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

      renderMobile(): ReactNode {
        const { email, hasBiometricCredentials, isLoadingBiometricCredentials, practiceSupportNumber } =
          this.state;
        const waiting = this.isWaiting();
        return (
          <ContainerView layoutContext="main" style={this.style('pageStyle')}>
            <AuthPageHeader {...this.getPageHeaderProps()} logoTheme="color" />
            <Form ref={this.setFormReference}>
              <EmailField
                field="email"
                testID="email"
                validate="required,email"
                value={email}
                onValueChange={this.onEmailValueChange}
                disabled={waiting}
              />
              <PasswordField
                field="password"
                testID="password"
                validate="required"
                skipRulesValidation
                actionable="userLogin"
                biometricMode={hasBiometricCredentials}
                biometricSensorLocked={this.state.biometricSensorLocked}
                hideIcon={isLoadingBiometricCredentials || !hasBiometricCredentials}
                onBiometricIconPress={this.authWithBiometricSensor}
                disabled={waiting}
              />
              {this.renderRememberMe()}
              <NavigationButtons vertical style={this.style('buttons')}>
                <Button
                  caption={String(this.langTerm('sign_in'))}
                  eventID="userLogin"
                  testID="loginButton"
                  actionable
                  onPress={this.onSignIn}
                  waiting={waiting}
                  disabled={waiting}
                />
                <Button
                  type="link"
                  caption={String(this.langTerm('forgot_your_password'))}
                  eventID="forgetPassword"
                  testID="forgotPassword"
                  onPress={this.onForgotPasswordPress}
                  disabled={waiting}
                />
                {this._canRegister() && (
                  <Button
                    type="link"
                    caption={String(this.langTerm('create_patient_account'))}
                    eventID="dontHaveAccount"
                    testID="dontHaveAccount"
                    onPress={this.onNoAccountPress}
                    disabled={waiting}
                  />
                )}
              </NavigationButtons>
            </Form>
            {practiceSupportNumber && this.renderSupportPhoneNumber(practiceSupportNumber)}
          </ContainerView>
        );
      }

      override render(): ReactNode {
        return super.render(this.renderMobile());
      }
    },
  { parent: AuthBasePage },
);
export type LoginPage = InstanceType<typeof LoginPage>;
