/*
 * Draws the settings of an account and carries out the changes made there. Typing a new address or
 * password sets a visibility flag in the state, which reveals the current-password field and a
 * button; the button calls `updateEmail` or `updatePassword`. These pass the form's values to a
 * named action, whose work is done in the method of the same name with `Action` at its end, and
 * then show a toast. The biometric values are read when the panel mounts, and their switch takes
 * effect without a button.
 */
import type { ReactNode } from 'react';
import { wasRefused, writeOnce } from '@/api';
import {
  AdvancedText,
  Button,
  EmailField,
  Form,
  NavigationButtons,
  PasswordField,
  SwitchField,
} from '@/app/kit';
import {
  biometricKeysExist,
  biometryTypeToString,
  changeRememberedEmail,
  getBiometricSensor,
  loadAuthParams,
  updateAuthParams,
} from '@/app/sign-in';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';
import { type ID, isAdvocateUser, isPatientUser, type User } from '@/store';
import { AccountPanel } from '../account-panel';
import { NotificationsPanel } from '../notifications/notifications-panel';
import { formPanelStyles } from '../panel-styles';

interface SettingsPanelState {
  /** The account's holder, also while a dependant is acted for. */
  user: User | undefined;
  /**
   * Decides whether the notifications show; the e-mail and password parts work on `user` instead.
   */
  currentUser: User | undefined;
  /** The name of the device's sensor. */
  biometryType: string | false;
  /**
   * While false, the switch is off and disabled, whatever `biometricsEnabled` holds.
   */
  hasBiometricKeys: boolean;
  biometricsEnabled: boolean;
  emailUpdateVisible: boolean;
  passwordUpdateVisible: boolean;
}

/**
 * The names match the `field` names in `emailForm`, and the whole object is spread into the
 * request.
 */
interface EmailChange {
  email: string;
  currentPassword: string;
}

/**
 * `confirmPassword` is compared with `password` by the form's validation and goes along in the
 * request too.
 */
interface PasswordChange {
  password: string;
  confirmPassword: string;
  currentPassword: string;
}

const settingsPanelStyles = rarezeStyleFactory(
  (theme) => ({ paddedForm: { paddingBottom: theme.DEFAULT_PADDING } }),
  formPanelStyles,
);

/** The account's e-mail address and password, biometric sign-in on this device, and notifications. */
export const SettingsPanel = componentFactory(
  'SettingsPanel',
  ({ Parent }) =>
    class SettingsPanel extends Parent<{}, SettingsPanelState> {
      static override styleSheet = settingsPanelStyles;

      /**
       * The two users come from the store, the rest is the panel's own state. With `biometryType`
       * false at the start, no biometric section is drawn until the reads are done.
       */
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          user: selectors.getMasterUser(state),
          currentUser: selectors.getCurrentUser(state),
          ...this.getState({
            biometryType: false,
            hasBiometricKeys: false,
            biometricsEnabled: false,
            emailUpdateVisible: false,
            passwordUpdateVisible: false,
          }),
        });
      }

      override componentMounting() {
        super.componentMounting();
        // A sensor that can't be reached counts as none.
        this._readBiometrics().catch(() => this.setState({ biometryType: false }));
      }

      /**
       * Sets the three values together after the last read. If one of the reads fails, none of
       * them is set, and the catch in `componentMounting` leaves the section hidden.
       */
      async _readBiometrics(): Promise<void> {
        const { biometryType } = await getBiometricSensor();
        const { biometricsEnabled = false, uid } = await loadAuthParams();
        // Without a stored `uid` the answer is false and the keys aren't asked for. With one, the
        // mobile platform also needs existing keys, while elsewhere the `uid` alone is enough.
        const hasBiometricKeys = Boolean(uid && (!this.isMobilePlatform || (await biometricKeysExist())));
        this.setState({
          biometryType: biometryTypeToString(biometryType),
          hasBiometricKeys,
          biometricsEnabled,
        });
      }

      biometricsEnabledChanged(value: unknown): Promise<void> {
        const biometricsEnabled = Boolean(value);
        // Set before the stored value is written, so that the switch follows the press without
        // waiting.
        this.setState({ biometricsEnabled });
        return updateAuthParams({ biometricsEnabled });
      }

      handleEmailChange(text: unknown): void {
        // Without a stored address, whatever is typed counts as a change.
        const stored = this.state.user?.email ?? '';
        // Case is ignored: the stored address typed in capitals reveals nothing. Clearing the
        // field does reveal the button, as an empty text differs from the stored address.
        this.setState({ emailUpdateVisible: String(text ?? '').toLowerCase() !== stored.toLowerCase() });
      }

      handlePasswordChange(text: unknown): void {
        this.setState({ passwordUpdateVisible: Boolean(text) });
      }

      async updateEmail(): Promise<void> {
        // The action gets the whole user, because it needs the old address as well as the ID.
        const save = (change: EmailChange) => this.runNamedAction('updateEmail', this.state.user!, change);
        // If the save rejects, the toast and the hiding are skipped, so the form stays open for
        // another try.
        await this.save(save, 'emailForm');
        this.showToastSuccess(this.langTerm('email_updated_successfully'));
        this.setState({ emailUpdateVisible: false });
      }

      async updatePassword(): Promise<void> {
        const { id } = this.state.user!;
        const save = (change: PasswordChange) => this.runNamedAction('updatePassword', id, change);
        await this.save(save, 'passwordForm');
        this.showToastSuccess(this.langTerm('password_update_success'));
        // Empties the three fields, so that no typed password stays in the form after the change.
        await this.setFormData({ password: '', confirmPassword: '', currentPassword: '' }, 'passwordForm');
      }

      /**
       * The order matters: the service comes first, then the remembered address, then the store.
       * If the request fails, the other two keep the old address.
       */
      async updateEmailAction(user: User, change: EmailChange): Promise<void> {
        await writeOnce(this.getStore(), {
          subject: `email of ${user.id}`,
          send: () => this.rarezeAPI('updateUserEmail', { ...change, userID: user.id }),
          find: async () => (await this.rarezeAPI('getUser', {}))?.current_user?.email === change.email,
        });
        // `user.email` is still the old address here, as `user` was taken before the store is
        // updated below.
        await changeRememberedEmail(user.email, change.email);
        await this.getStore()?.multiDispatchUpdate({
          data: { users: [{ id: user.id, email: change.email }] },
        });
      }

      async updatePasswordAction(userID: ID, change: PasswordChange): Promise<void> {
        // The `currentPassword` after the spread replaces the one in `change`. So one function can
        // make the real request with the old password and the check with the new one.
        const send = (currentPassword: string) =>
          this.rarezeAPI('updateUserPassword', { ...change, currentPassword, userID });
        await writeOnce(this.getStore(), {
          subject: `password of ${userID}`,
          send: () => send(change.currentPassword),
          // The service accepts the new password as the current one only once it is changed.
          find: () =>
            send(change.password).catch((failure) => {
              // A refusal means that the change hasn't been made, and ends as undefined, which
              // counts as not found. Other failures tell nothing about the password, so they are
              // passed on.
              if (!wasRefused(failure)) throw failure;
            }),
        });
      }

      /** The field and the button that complete a change. */
      _renderConfirmation(kind: 'Email' | 'Password'): ReactNode[] {
        // For 'Email' this is 'updateEmail', which serves as method name, event ID, test ID and
        // the name to wait for. Renaming one of the two methods therefore breaks its button. `as
        // const` keeps the literal type that `this[action]` needs.
        const action = `update${kind}` as const;
        return [
          <PasswordField
            key="currentPassword"
            field="currentPassword"
            testID={`currentPasswordFor${kind}`}
            caption={this.langTerm('current_password')}
            validate="required,password"
            // A password may be older than the rules.
            skipRulesValidation={kind === 'Password'}
          />,
          <NavigationButtons key="buttons" vertical={this.isMobileView}>
            <Button
              caption={this.langTerm(kind === 'Email' ? 'update_email' : 'update_password')}
              eventID={action}
              testID={action}
              actionable
              disabled={this.isWaiting('updateEmail', 'updatePassword')}
              waiting={this.isWaiting(action)}
              onPress={() => this[action]()}
            />
          </NavigationButtons>,
        ];
      }

      _renderBiometrics(): ReactNode {
        const { biometryType, hasBiometricKeys, biometricsEnabled } = this.state;
        // False both before the sensor has been read and when there is none to offer.
        if (!biometryType) return null;
        return (
          <>
            {this.renderSection('login_preferences')}
            <Form fullWidth style={this.style('paddedForm')}>
              <SwitchField
                field="biometricsEnabled"
                eventID="biometricsEnabled"
                testID="biometricsEnabled"
                caption={`${this.langTerm('use')} ${biometryType}`}
                value={hasBiometricKeys && biometricsEnabled}
                disabled={!hasBiometricKeys || this.isWaiting('updateEmail', 'updatePassword')}
                onChange={this.biometricsEnabledChanged}
              />
            </Form>
          </>
        );
      }

      override render(): ReactNode {
        const { user, currentUser, emailUpdateVisible, passwordUpdateVisible } = this.state;
        // An advocate gets no notifications here. Others get them in the mobile view, but in the
        // wide view a patient alone does.
        const hasNotifications =
          !isAdvocateUser(currentUser) && (this.isMobileView || isPatientUser(currentUser));
        // The address and the password have separate forms, because both contain a field named
        // `currentPassword` and each save names the form that it reads.
        return super.render(
          <>
            {this.renderHeader('settings', 'fal-fa-cog')}
            <AdvancedText style={this.style('description')}>
              {this.langTerm('configure_your_account')}
            </AdvancedText>
            {this._renderBiometrics()}
            {hasNotifications && <NotificationsPanel embedded />}
            {this.renderSection('update_email')}
            <Form guarded ref={this.captureReference('emailForm')} fullWidth style={this.style('paddedForm')}>
              <EmailField
                field="email"
                testID="email"
                value={user?.email}
                validate="required,email"
                onChange={this.handleEmailChange}
              />
              {emailUpdateVisible && this._renderConfirmation('Email')}
            </Form>
            {this.renderSection('update_password')}
            <Form
              guarded
              ref={this.captureReference('passwordForm')}
              showFirstError
              fullWidth
              style={this.style('paddedForm')}
            >
              <PasswordField
                field="password"
                testID="newPassword"
                caption={this.langTerm('new_password')}
                validate="required,password(minLength:8)"
                autoComplete="new-password"
                onChange={this.handlePasswordChange}
              />
              <PasswordField
                field="confirmPassword"
                testID="confirmNewPassword"
                caption={this.langTerm('confirm_password')}
                validate="required,password(matchAgainst:password)"
                autoComplete="new-password"
              />
              {passwordUpdateVisible && this._renderConfirmation('Password')}
            </Form>
          </>,
        );
      }
    },
  { parent: AccountPanel },
);
