import { type FormReference, mixinFactory } from '@/framework';
import type { FlowName } from '@/navigation';
import { showSystemAlert, WebAuthnHelper } from '@/platform';
import { get } from '@/utils';
import { biometricKeysExist, createSignature, getBiometricSensor } from './biometric-keys';
import { loadAuthParams, updateAuthParams } from './remembered-account';

export interface BiometricSignInProps {
  /** Whether the page offers a sign-in by sensor. Others don't ask the service for a challenge. */
  biometricsEnabled?: boolean;
}

export interface BiometricSignInState {
  email: string | undefined;
  rememberMe: boolean;
  /** The remembered account signs in with this device's sensor; also what the form's switch shows. */
  biometricsEnabled: boolean;
  biometryType: string | undefined;
  /** The sensor can't be used until the device has been unlocked by other means. */
  biometricSensorLocked: boolean;
  /** The service has sent a challenge for this device to sign. */
  hasBiometricCredentials: boolean;
  isLoadingBiometricCredentials: boolean;
  /** The id of the remembered account's key. */
  uid: string | undefined;
  /** True once the prompt has opened by itself in this run, or a person has signed in. */
  autoLoginDisabled: boolean;
}

/** The page that carries these operations. */
interface SignInPage {
  login(parameters: { sessionToken?: string }): Promise<unknown>;
  isCurrentFlow(flow: FlowName): boolean;
}

/** Whether the device's message holds the words. It begins with the kind of the error. */
const tells = (error: string, words: string) => error.indexOf(words) > 0;

/** Signs a remembered person in with the device's own key instead of a password. */
export const BiometricSignIn = mixinFactory(
  'BiometricSignIn',
  ({ Parent }) =>
    class BiometricSignIn extends Parent<BiometricSignInProps, BiometricSignInState, SignInPage> {
      _isSignInFlow() {
        return this.host.isCurrentFlow('auth');
      }

      // ---------------------------------------------------------------- getting ready

      async setupBiometrics(): Promise<void> {
        // The remembered address doesn't wait for the sensor, which can take its time.
        const remembered = this._isSignInFlow() ? this.loadAuthParams() : undefined;
        const { biometryType, locked } = await getBiometricSensor();
        this.setState({ biometryType, biometricSensorLocked: Boolean(locked) });
        if (!remembered) return;
        await remembered;
        void this.loadBiometricCredentials();
      }

      async loadAuthParams(): Promise<void> {
        const { biometricsEnabled, uid, email, rememberMe } = await loadAuthParams();
        this.setState({ biometricsEnabled: Boolean(biometricsEnabled), uid: uid ?? undefined });
        // An address that was typed meanwhile stays.
        if (rememberMe) this.setState({ rememberMe, email: this.state.email || email });
      }

      /** Gets a challenge from the service. On the first sign-in page of a run, the device's prompt then opens by itself. */
      async loadBiometricCredentials(): Promise<void> {
        if (!this.props.biometricsEnabled) return;
        this.setState({ isLoadingBiometricCredentials: true });
        try {
          const answer = await this._askForChallenge();
          if (!answer?.success) return;
          this.setState({ hasBiometricCredentials: true });
          await updateAuthParams({ challenge: answer.challenge, options: answer.options });
          if (this.state.autoLoginDisabled) return;
          this.getStore(({ actions, dispatch }) => dispatch(actions.setUIAutoLoginDisabled(true)));
          if (this.isMobilePlatform && !(await this._isTaken())) await this.authWithBiometricSensor();
        } catch (error) {
          // The person can sign in with the password.
          console.log('No biometric sign-in:', error);
        } finally {
          this.setState({ isLoadingBiometricCredentials: false });
        }
      }

      /**
       * Whether a person is signing in with a password already. On a shared phone each owner's finger opens
       * the remembered account, which may not be theirs.
       */
      async _isTaken(): Promise<boolean> {
        const { email: remembered = '' } = await loadAuthParams();
        const { email = remembered } = this.state;
        const { password } = this.getReference<FormReference>('form')?.value() ?? {};
        return Boolean(password) || email !== remembered || this.isWaiting() || this.hasLeft();
      }

      async _askForChallenge() {
        const { uid, biometryType, biometricsEnabled } = this.state;
        if (!uid || !biometryType || !biometricsEnabled) return undefined;
        if (!this.isMobilePlatform) return this.rarezeAPI('webAuthnInit', { uid });
        // A device without its key can't sign a challenge.
        return (await biometricKeysExist())
          ? this.rarezeAPI('mobileAuthInit', { uid, deviceID: this._getDeviceID() })
          : undefined;
      }

      _getDeviceID(): string {
        return get(this.getConfigManager()?.getConfig(), 'device.uuid', '');
      }

      // ---------------------------------------------------------------- signing in

      async authWithBiometricSensor(): Promise<unknown> {
        try {
          return await this.runNamedAction(
            `authWithBiometricSensor${this.isMobilePlatform ? 'Mobile' : 'Web'}`,
          );
        } catch {
          // Each challenge can be answered once.
          void this.loadBiometricCredentials();
          return this.showToastError(this.langTerm('unable_to_authenticate_with_sensor'));
        }
      }

      async authWithBiometricSensorMobileAction(): Promise<void> {
        if (!(await biometricKeysExist())) return;
        const [{ domainState: before }, { domainState: now }] = await Promise.all([
          loadAuthParams(),
          getBiometricSensor(),
        ]);
        if (before && now && before !== now) {
          await this.biometricProfileHasChanged();
          return;
        }
        const sessionToken = await this.signBiometricRequestMobile();
        if (sessionToken) await this.host.login({ sessionToken });
      }

      async authWithBiometricSensorWebAction(): Promise<void> {
        const { options } = await loadAuthParams();
        const credential = await WebAuthnHelper.get({
          publicKey: options as PublicKeyCredentialRequestOptionsJSON,
        });
        const answer = await this.rarezeAPI('webAuthnVerify', { publicKeyCredential: credential });
        await this.host.login({ sessionToken: answer?.secure_authentication_token });
      }

      /** Answers a session token; undefined when the person or the service declined. */
      async signBiometricRequestMobile(): Promise<string | undefined> {
        const { challenge } = await loadAuthParams();
        const result = await createSignature(
          String(challenge ?? ''),
          `${this.langTerm('authenticating')}...`,
        );
        if (!('signature' in result) || !result.success || !result.signature) {
          await this._handleRefusal(result.error ?? '');
          return undefined;
        }
        const answer = await this.rarezeAPI('mobileAuthVerify', { signature: result.signature });
        return answer?.success ? answer.secure_authentication_token : undefined;
      }

      async _handleRefusal(error: string): Promise<void> {
        if (tells(error, 'Key permanently invalidated')) await this.biometricProfileHasChanged();
        else if (tells(error, 'Too many attempts') || (tells(error, '-128') && !(await biometricKeysExist())))
          this.setState({ biometricSensorLocked: true });
      }

      // ---------------------------------------------------------------- what changes on the way

      /** Turns signing in by the sensor off: the device may know another person's finger now. */
      async biometricProfileHasChanged(): Promise<void> {
        this.setState({ biometricSensorLocked: true });
        void updateAuthParams({ biometricsEnabled: false });
        await this.setFormData({ biometricsEnabled: false });
        showSystemAlert(this.langTerm('biometric_profile_has_hanged'));
      }

      /** Unlocks the sensor when that was done in the device's settings meanwhile. */
      async onNativeAppVisibilityChange(visible: boolean): Promise<void> {
        if (!visible || !this._isSignInFlow() || !this.state.biometricSensorLocked) return;
        if (await biometricKeysExist()) this.setState({ biometricSensorLocked: false });
      }

      /** Turns the switch back while the form can't be sent, since it takes effect with the next sign-in. */
      async onBiometricsChange(isWanted: boolean): Promise<void> {
        if (!this._isSignInFlow()) return;
        await this.getFormData(true, 'form', true);
        if (this.allFieldsAreValidExcept(['tos'])) return;
        await this.setFormData({ biometricsEnabled: !isWanted });
        showSystemAlert(
          this.langTerm(isWanted ? 'sign_in_to_enable_biometrics' : 'sign_in_to_disable_biometrics'),
        );
      }
    },
);
