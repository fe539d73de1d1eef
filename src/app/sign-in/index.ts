// Signing in, unlocking, passwords and registration.

export {
  biometricKeysExist,
  createKeys,
  createSignature,
  deleteKeys,
  getBiometricSensor,
  passcodePrompt,
  simplePrompt,
} from './biometric-keys';
export { biometryTypeToString } from './biometry-types';
export { showInCard } from './card-mode';
export { HeldLink } from './held-link';
export { AuthBasePage } from './pages/auth-base/auth-base';
export {
  changeRememberedEmail,
  forgetKeyOfOthers,
  loadAuthParams,
  updateAuthParams,
} from './remembered-account';
export { AZADB2C_LOGIN_TYPE, DEFAULT_LOGIN_TYPE, getAzadb2cProvider } from './single-sign-on';
