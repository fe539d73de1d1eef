/*
 * Offers to sign in with the device's sensor from now on, and on consent makes a key and registers
 * it with the service. The route hook rememberAccount runs first: it moves the sign-in form from
 * the store into the remembered account, then decides whether the page shows. Enabling takes a
 * mobile or a web path, both of which end by storing the key's uid and its owner. The page moves
 * on after a successful registration or a refusal; a failed registration leaves it open.
 */
import type { ReactNode } from 'react';
import { AdvancedText, AuthPageHeader, Button, ContainerView, Icon, NavigationButtons } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { TermKey } from '@/language';
import type { RouteDeclarations, RouteHookArguments } from '@/navigation';
import { WebAuthnHelper } from '@/platform';
import { isAdvocateUser, isProviderUser } from '@/store';
import {
  createKeys,
  deleteKeys,
  getBiometricSensor,
  passcodePrompt,
  simplePrompt,
} from '../../biometric-keys';
import { biometryTypeToIconName, biometryTypeToString } from '../../biometry-types';
import { loadAuthParams, rememberForm, updateAuthParams } from '../../remembered-account';
import { AuthBasePage } from '../auth-base/auth-base';
import { enableBiometricsPageStyles } from './enable-biometrics-styles';

/** Makes a key on this device and registers it with the service, after a sign-in with the switch on. */
componentFactory(
  'EnableBiometricsPage',
  ({ Parent }) =>
    class EnableBiometricsPage extends Parent {
      static override styleSheet = enableBiometricsPageStyles;
      /**
       * The hook does more than decide: it also remembers the account when the page is skipped.
       * Removing it would lose that for sign-ins that pass through this route.
       */
      static navigation: RouteDeclarations = {
        enrollment: {
          area: 'registration',
          shouldMount: rememberAccount,
          // Providers and advocates go to the onboarding flow, while everyone else is asked about
          // dependents.
          next({ state, selectors }) {
            const user = selectors.getCurrentUser(state);
            return isProviderUser(user) || isAdvocateUser(user)
              ? { flow: 'onboarding', page: 'PersonalInfoPage', reset: true }
              : { page: 'DependentQuestionPage', reset: true };
          },
        },
      };

      /**
       * The flag is cleared before the keys are deleted, so a failing deletion doesn't leave
       * biometrics marked as enabled. In a browser there is just the flag to clear.
       */
      async onCancel(): Promise<void> {
        await updateAuthParams({ biometricsEnabled: false });
        if (this.isMobilePlatform) await deleteKeys();
        await this.navigateNext();
      }

      async onEnable(): Promise<void> {
        // Both paths answer false for a registration that didn't succeed, so the person stays here
        // and can try again or decline.
        const isEnabled = await this.waitOn('credentials', () =>
          this.isMobilePlatform ? this.registerMobileCredentials() : this.registerWebCredentials(),
        );
        if (isEnabled) await this.navigateNext();
      }

      _getOwner() {
        return this.getStore(({ state, selectors }) => selectors.getMasterUserID(state));
      }

      /**
       * Asks for consent, makes the key pair, registers its public half and then stores the uid.
       * Leaving early after the old uid is cleared keeps it null, so no uid is remembered for a
       * key that the service didn't accept.
       */
      async registerMobileCredentials(): Promise<boolean> {
        const { locked } = await getBiometricSensor();
        const term = (key: TermKey) => this.langTerm(key);
        // A locked sensor has to be released with the passcode first, since the prompt that
        // follows relies on the sensor.
        if (locked && !isGranted(await passcodePrompt(term('biometric_sensor_is_locked')))) return false;
        if (!isGranted(await simplePrompt(term('enable_biometric_authentication')))) return false;
        // The new key replaces the one that the service knows.
        await updateAuthParams({ uid: null });
        const keys = await createKeys();
        // Without a public key there is nothing to register, and the method ends without a
        // message.
        if (!('publicKey' in keys)) return false;
        const credential = { credential: keys.publicKey, deviceID: this._getDeviceID() };
        // A rejected request becomes undefined and so takes the same path as an answer without
        // success: a toast, and false.
        const answer = await Promise.resolve(this.rarezeAPI('mobileAuthRegister', credential)).catch(
          () => undefined,
        );
        if (!answer?.success) {
          this.showToastError(term('cant_register_biometric_credential'));
          return false;
        }
        // Read again, after the prompts and the registration, so that the stored domainState is
        // the current one.
        const { domainState } = await getBiometricSensor();
        await updateAuthParams({ uid: answer.uid, uidOwner: this._getOwner(), domainState });
        return true;
      }

      /**
       * The three steps depend on each other: the service's options shape the credential, and the
       * credential is what the service then verifies. The uid is stored after that, and here it
       * comes from the options, not from the last answer as on mobile.
       */
      registerWebCredentials(): Promise<boolean> {
        const register = async () => {
          const { options } = (await this.rarezeAPI('webAuthnRegisterInit')) ?? {};
          // These two settings replace those of the service. With an empty exclusion list, an
          // authenticator that already holds a credential for this account isn't turned down, so
          // enabling again works.
          const publicKeyCredential = await WebAuthnHelper.create({
            ...options!,
            excludeCredentials: [],
            authenticatorSelection: { userVerification: 'discouraged' },
          });
          const answer = await this.rarezeAPI('webAuthnRegisterVerify', { publicKeyCredential });
          // Throwing sends a refusal through attempt, like a cancelled prompt or a failed request,
          // and the catch below turns each into false.
          if (!answer?.success) throw new Error(this.langTerm('cant_register_biometric_credential'));
          await updateAuthParams({ uid: options?.user?.id, uidOwner: this._getOwner() });
          return true;
        };
        return this.attempt('registerCredentials', register).catch(() => false);
      }

      override render(): ReactNode {
        const { biometryType } = this.state;
        const type = biometryTypeToString(biometryType);
        // Without a sensor type there is nothing to name or draw, so the parent renders without
        // this content.
        if (!type) return super.render();
        // Disables both buttons, so that declining can't delete the keys while a registration is
        // still under way.
        const waiting = this.isWaiting();
        return super.render(
          <ContainerView layoutContext="main" style={this.style('accountPage')}>
            <AuthPageHeader logoTheme="color" />
            <ContainerView style={this.style('content')}>
              <Icon
                icon={biometryTypeToIconName(biometryType)}
                testID="biometry_icon"
                style={this.style('sensorIcon')}
              />
              <AdvancedText
                style={this.style('headline')}
              >{`${this.langTerm('enable')} ${type}`}</AdvancedText>
              <AdvancedText style={this.style('description')}>
                {this.langTerm('you_can_use_to_sign_in', { type })}
              </AdvancedText>
            </ContainerView>
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('enable')}
                eventID="enableBiometrics"
                testID="enable_biometrics"
                actionable
                theme={this.isMobileView ? undefined : 'dark'}
                onPress={this.onEnable}
                waiting={waiting}
                disabled={waiting}
              />
              <Button
                type="link"
                caption={this.langTerm('not_right_now')}
                eventID="notRightNow"
                testID="notRightNow"
                theme={this.isMobileView ? undefined : 'white'}
                onPress={this.onCancel}
                disabled={waiting}
              />
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  { parent: AuthBasePage },
);

/**
 * An answer that lacks success, or has a value other than true, counts as a refusal.
 */
const isGranted = (answer: object) => 'success' in answer && answer.success === true;

/**
 * Remembers the values of the sign-in form, at each sign-in. Answers whether the page shows: the person has just turned
 * the switch on, and the device has a sensor.
 */
async function rememberAccount({
  store,
  state,
  selectors,
  navigation,
}: RouteHookArguments): Promise<boolean> {
  const form = selectors.getAuthParams(state);
  // Without form values, for instance when they were already taken, nothing is remembered and the
  // page is skipped.
  if (!form || !navigation) return false;
  // The values are held in form by now. Resetting the store tells login, which looks there after
  // signing in, that they have been dealt with.
  await store.dispatch(store.actions.resetUIAuthParams());
  // Read before rememberForm, which receives the form with its new switch. A sign-in with a
  // password has set the stored flag to false, so switch on and stored false shows the page; a
  // sign-in with a token leaves the flag, and stored true skips it.
  const { biometricsEnabled: wasEnabled } = await loadAuthParams();
  await rememberForm(form);
  const { available, biometryType } = await getBiometricSensor();
  return Boolean(available && biometryType && form.biometricsEnabled && !wasEnabled);
}
