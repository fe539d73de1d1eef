import { answers, type ID, mainRoute, path } from '../engines';

export const resetUserPassword = mainRoute({
  require: ['email'],
  request: ({ email }: { email: string }, { engine }) => ({
    method: 'POST',
    url: path`/users/password.json`,
    API_VERSION: 'root',
    needsAuthorization: false,
    data: {
      user: {
        email,
        passwordResetRequestedFrom: 'native-mobile',
        platform: engine.getConfigValue('device.platform'),
        practiceHandle: engine.getConfigValue('appState.currentPractice.handle'),
      },
    },
  }),
});

interface UpdatePasswordProps {
  password: string;
  confirmPassword: string;
  /** From the link in the e-mail. Without it a signed-in user changes the password. */
  resetPasswordToken?: string | null;
  userID?: ID | null;
  currentPassword?: string | null;
}

export const updateUserPassword = mainRoute({
  require: ['password', 'confirmPassword'],
  request(props: UpdatePasswordProps, route) {
    const { password, confirmPassword, resetPasswordToken, userID, currentPassword } = props;
    const passwords = { password_confirmation: confirmPassword, password };
    if (resetPasswordToken) {
      return {
        method: 'PATCH',
        url: path`/users/password.json`,
        API_VERSION: 'root',
        needsAuthorization: false,
        data: { user: { ...passwords, reset_password_token: resetPasswordToken } },
      };
    }
    route.require('userID', 'currentPassword');
    return {
      method: 'PUT',
      url: path`/current_user/${userID}/update_password`,
      data: { ...passwords, current_password: currentPassword },
    };
  },
});

interface UnlockRecord {
  /** Masked, except for its end. */
  auth?: { sms?: string | null } | null;
}

export const getRecoveryPhoneNumber = mainRoute({
  require: ['email'],
  request: ({ email }: { email: string }) => ({
    url: path`/password_reset/get_recovery_phone_number`,
    needsAuthorization: false,
    data: { email },
  }),
  mutator: answers<{ data?: UnlockRecord[] }>(),
});

export const sendUnlockCode = mainRoute({
  require: ['email', 'type'],
  request: ({ email, type }: { email: string; type: string }) => ({
    method: 'POST',
    url: path`/password_reset/authenticate`,
    needsAuthorization: false,
    data: { email, type },
  }),
});

export const verifyUnlockCode = mainRoute({
  require: ['email', 'token'],
  request: ({ email, token }: { email: string; token: ID }) => ({
    method: 'POST',
    url: path`/password_reset/token/authenticate`,
    needsAuthorization: false,
    data: { email, token },
  }),
});
