/*
 * Gives the sign-in pages a shared form state, a login and the drawing they have in common. State
 * is resolved from the link's parameters and the store; on mounting, a link's address may load an
 * invitation, and the biometric setup starts. A login first puts the form's values into the store,
 * then runs the login action, and afterwards remembers the account if the values are still there,
 * since the next page's route may have taken them. Errors become text in the state, from which the
 * error line is drawn. Methods called but not defined here, such as setupBiometrics, come from the
 * parent or the mixins named at the end.
 */
import type { ReactNode } from 'react';
import { BasePage, type BasePageProps } from '@/app/chrome';
import {
  AdvancedText,
  CheckBoxField,
  ContainerView,
  InputValidations,
  SwitchField,
  VerbiageView,
  VisibilityChange,
} from '@/app/kit';
import {
  type Closer,
  componentFactory,
  type FormData,
  getMediaAsset,
  Image,
  type ResolveContext,
  type Values,
} from '@/framework';
import { langTermExists } from '@/language';
import type { LoginOptions, LoginParameters } from '@/shell';
import { get, toSnakeCase } from '@/utils';
import { AccountForms, withoutPasswords } from '../../account-forms';
import { MFAUnlock } from '../../account-unlock';
import { knownSensor } from '../../biometric-keys';
import { BiometricSignIn, type BiometricSignInProps } from '../../biometric-sign-in';
import { biometryTypeToString } from '../../biometry-types';
import {
  loadAuthParams,
  type RememberedAccount,
  rememberForm,
  updateAuthParams,
} from '../../remembered-account';
import { AZADB2C_LOGIN_TYPE, DEFAULT_LOGIN_TYPE } from '../../single-sign-on';
import { authBasePageStyles } from './auth-base-styles';

export type AuthBasePageProps = BasePageProps & BiometricSignInProps;

/**
 * Declares just what this class adds. Other values read from the state below, such as errorMessage
 * and rememberMe, have their types from the parent and the mixins.
 */
interface AuthBasePageState {
  /** The practice's welcome text. */
  welcomeVerbiage: string | undefined;
  /** The address that a link has brought. */
  paramsEmail: string | undefined;
  /** False for an invited guest who is to sign in. */
  enroll: unknown;
}

/** The base of the pages on which people sign in. */
export const AuthBasePage = componentFactory(
  'AuthBasePage',
  ({ Parent }) =>
    class AuthBasePage extends Parent<{}, AuthBasePageState> {
      static override styleSheet = authBasePageStyles;
      static override defaultProps: object = { biometricsEnabled: false };

      static override pagePrefix() {
        return 'Auth';
      }

      override resolveState(context: ResolveContext<BasePageProps>): Values {
        const { resolve, selectors, state } = context;
        const email = String(resolve('ui.intentParams.email', ''));
        // A parameter without an @ is dropped rather than shown in the form. The empty default
        // fails this test too, so a missing address ends as undefined.
        const paramsEmail = email.includes('@') ? email : undefined;
        return this.own(super.resolveState(context), {
          welcomeVerbiage: selectors.getCurrentPracticeCustomVerbiage(state, 'welcome'),
          autoLoginDisabled: selectors.autoLoginDisabled(state),
          paramsEmail,
          enroll: resolve('ui.intentParams.enroll', undefined),
          ...this.getState({
            // The address of an account that was just unlocked.
            email: paramsEmail ?? (resolve('data.session.unlock.email', '') || undefined),
            rememberMe: false,
            biometricsEnabled: false,
            biometryType: knownSensor.biometryType,
            hasBiometricCredentials: false,
            isLoadingBiometricCredentials: false,
            biometricSensorLocked: false,
          }),
        });
      }

      override componentMounting() {
        super.componentMounting();
        const { paramsEmail, enroll } = this.state;
        // The comparison is strict, so a link that says nothing about enrolling counts as an
        // invitation. The page for forgotten passwords is left out because its link may carry an
        // address without inviting anyone.
        if (paramsEmail && enroll !== false && !this.isCurrentPage('ForgotPasswordPage'))
          void this.runDataAction('loadUserInviteData', paramsEmail);
        void this.setupBiometrics();
      }

      /** Reads the name of the person whom a link invites. Without an invitation, the sign-in form shows. */
      async loadUserInviteDataAction(email: string): Promise<void> {
        // The try also covers entering the session, so a failure there leads to the sign-in form
        // just as a failed request does.
        try {
          // An empty answer isn't an error: user is then undefined, the list of users becomes
          // empty, and a free session is entered with a null user.
          const { data: user } = (await this.rarezeAPI('getUserInviteData', { email })) ?? {};
          void this.getStore()?.multiDispatchUpdate({ data: { users: user ? [user] : [] } });
          this._invitedID = user?.id;
          // A signed-in person stays signed in until the invited one has registered.
          const isFree = !this.getStore(({ state, selectors }) => selectors.getMasterUserID(state));
          // When someone is signed in, the invited user's data and ID are still stored above; just
          // the change of session is skipped.
          if (isFree) await this.enterSession({ currentUserID: user?.id ?? null });
        } catch {
          await this._showLogin();
        }
      }

      // ---------------------------------------------------------------- signing in

      /** Signs in with the form's values or with a token. A failure is shown, and rejects. */
      async login(parameters?: LoginParameters, options?: LoginOptions): Promise<unknown> {
        // Decides three things below: where the address comes from, whether the remembered
        // biometrics flag is cleared, and what is sent. With a token, an unreadable form is
        // replaced by an empty one; without a token, it rejects before anything is stored or sent.
        const hasToken = Boolean(parameters?.sessionToken);
        // A token is that of the remembered account, whatever address stands in the form.
        const form: FormData = hasToken
          ? { ...(await this.getFormData(false).catch(() => ({}))), email: (await loadAuthParams()).email }
          : await this.getFormData();
        // The next page offers the sensor anew.
        if (!hasToken) await updateAuthParams({ biometricsEnabled: false });
        // Must come before the login action, because the route of EnableBiometricsPage reads these
        // values from the store to remember them and to decide whether to show. Passwords are
        // taken out first.
        this.getStore(({ actions, dispatch }) =>
          dispatch(actions.updateUIAuthParams(withoutPasswords(form))),
        );
        this.cleanIntentParams();
        // With a token, the caller's parameters are sent and the form serves the store alone. The
        // options are spread last, so a loginType given by the caller replaces the default.
        const result = await this.runTransitionAction('login', hasToken ? parameters! : form, {
          loginType: DEFAULT_LOGIN_TYPE,
          ...options,
        });
        // A sign-in that leads into a visit skips the page that remembers the form.
        const left = this.getStore(({ state, selectors }) => selectors.getAuthParams(state));
        // rememberAccount resets these values when the enrollment route runs, so finding them here
        // means that nothing has remembered them yet. The biometrics switch isn't passed on, as
        // the page that makes a key was skipped.
        const { email, rememberMe }: RememberedAccount = left ?? {};
        if (result && left) await rememberForm({ email, rememberMe });
        return result;
      }

      /**
       * Unlike login, it neither reads the form nor touches the store's form values or the
       * remembered account. A loginType in the options still wins.
       */
      loginAzadb2c(parameters: LoginParameters, options?: LoginOptions): Promise<unknown> {
        return this.runTransitionAction('login', parameters, { loginType: AZADB2C_LOGIN_TYPE, ...options });
      }

      /** The handler of buttons and fields. */
      async onSignIn(): Promise<void> {
        // login has shown the failure by the time it rejects, so the rejection ends here instead
        // of reaching the button or field.
        await this.login().catch(() => undefined);
      }

      // ---------------------------------------------------------------- what went wrong

      /** The text for an error: the service's codes have terms, and a page of HTML reads as a system error. */
      formatErrorMessage(error: unknown): string {
        // A body such as <html lang="en"> would otherwise be shown to people as raw markup.
        const text = this.getErrorMessage(error);
        if (/<\s*html[^>]*>/i.test(text)) return this.langTerm('error_generic_error_message');
        // Two spellings are tried in order, and the first that is a known term wins:
        // "invalid-login" is looked up as "invalid_login", then in the form that toSnakeCase
        // gives. A text that matches neither is shown as it came.
        const term = [text.replaceAll('-', '_'), toSnakeCase(text)].find(langTermExists);
        return term ? this.langTerm(term) : text;
      }

      /** Shows the error above the form, in place of a toast. */
      showErrorLine(error: unknown): Closer {
        const errorMessage = this.formatErrorMessage(error);
        this.setState({ errorMessage });
        // Clears the line just while it still shows this text. If error A is followed by error B,
        // closing A leaves B in place.
        return () => this.state.errorMessage === errorMessage && this.setState({ errorMessage: null });
      }

      // ---------------------------------------------------------------- drawing

      renderErrorLine(): ReactNode {
        const { errorMessage } = this.state;
        if (!errorMessage) return null;
        return (
          <AdvancedText accessibilityRole="alert" style={this.style('errorText')}>
            {errorMessage}
          </AdvancedText>
        );
      }

      override renderPageHeaderBar() {
        return null;
      }

      renderRememberMe(): ReactNode {
        const { rememberMe, biometricsEnabled, biometryType } = this.state;
        const disabled = this.isWaiting();
        // False without a sensor, which leaves out the switch below. A sensor type without a name
        // of its own still gets the switch, captioned "Biometric ID".
        const sensor = biometryTypeToString(biometryType);
        return (
          <ContainerView style={this.style('rememberMeRow')}>
            <CheckBoxField
              field="rememberMe"
              testID="remember_me"
              caption={this.langTerm('remember_me')}
              value={rememberMe}
              disabled={disabled}
              captionInteractable
            />
            {sensor && (
              <SwitchField
                field="biometricsEnabled"
                testID="biometrics_enabled_toggle"
                caption={sensor}
                value={biometricsEnabled}
                disabled={disabled}
                onChange={this.onBiometricsChange}
                captionStyle={this.style('switchCaption')}
              />
            )}
          </ContainerView>
        );
      }

      override renderPageBackgroundImage(): ReactNode {
        if (this.isMobileView) return <ContainerView style={this.style('pageBackground')} />;
        // Wrapping and flattening accepts a single picture, a list or nothing: "a" and ["a", "b"]
        // both give "a", and a practice without pictures gives undefined.
        const [ofPractice] = [this.state.currentPractice?.background_images].flat();
        // Tries the practice's picture, then the configured one, then the bundled asset. With ||
        // an empty string also falls through to the next.
        const uri =
          ofPractice ||
          get<string>(this.getConfigManager()?.getConfig(), 'signInPicture') ||
          getMediaAsset('sign-in', true);
        // The order of the children matters: the shade is drawn after the picture and so lies over
        // it, which keeps the white welcome text readable.
        return (
          <ContainerView style={this.style('pageBackground', 'pageBackgroundWide')}>
            <Image source={{ uri }} resizeMode="cover" style={this.style('pageBackgroundImage')} />
            <ContainerView style={this.style('pageBackgroundShade')} />
          </ContainerView>
        );
      }

      /** Answers the same record each time, so that the text isn't loaded anew. */
      getWelcomeMessageVerbiageViewProps() {
        return this.memoizeWithCacheID('welcomeMessage', buildWelcomeRules);
      }

      /**
       * The colour and size are read from the style here and handed over as arguments, so
       * buildTermsRules needs no access to the page.
       */
      getTOSVerbiageViewProps() {
        const color = this.styleProp<string>('GREY06_COLOR');
        const size = this.styleProp<number>('FONT_SIZE_XSMALL');
        return this.memoizeWithCacheID('tos', buildTermsRules, color, size);
      }

      /**
       * An undefined or empty welcome text falls back to the translated default title.
       */
      renderWelcomeMessage(): ReactNode {
        const { welcomeVerbiage } = this.state;
        return (
          <ContainerView style={this.style('welcomeColumn')}>
            {welcomeVerbiage ? (
              <VerbiageView
                verbiage={welcomeVerbiage}
                scrollEnabled={false}
                autoHeight
                {...this.getWelcomeMessageVerbiageViewProps()}
              />
            ) : (
              <AdvancedText style={this.style('welcomeText')}>
                {this.langTerm('auth_default_welcome_message_title')}
              </AdvancedText>
            )}
          </ContainerView>
        );
      }
    },
  {
    parent: BasePage,
    mixins: [MFAUnlock, InputValidations, VisibilityChange, AccountForms, BiometricSignIn],
  },
);
/**
 * Shares its name with the constant above, so that a single import serves both as the class and as
 * the type of its instances.
 */
export type AuthBasePage = InstanceType<typeof AuthBasePage>;

/** Text outside any element takes the body's look. */
const EVERY_TEXT = '*,html > body';

/**
 * Being a const, it is set after the class is declared. That works because the method that uses it
 * reads it when called, not while the module loads.
 */
const buildWelcomeRules = () => ({
  webviewCSS: { [EVERY_TEXT]: { color: '#FFFFFF', textAlign: 'left' } },
  bodyStyle: { display: 'flex', flexDirection: 'column', justifyContent: 'center' },
});

/**
 * The rules for links let a long address wrap inside the paragraph instead of running out of it.
 */
const buildTermsRules = (color: string, fontSize: number) => ({
  webviewCSS: {
    [EVERY_TEXT]: { color, fontSize, textAlign: 'left' },
    a: { display: 'inline', whiteSpace: 'normal' },
  },
});
