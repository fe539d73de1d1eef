export { type AppState, type AppStateName, appState } from './app-state';
export {
  type Biometrics,
  biometrics,
  type PromptOptions,
  type PromptResult,
  type Sensor,
} from './biometrics';
export { getDebugData, isDebugMode, isTestModeHidden, saveDebugData } from './debug';
export { type Device, device, getDeviceLanguage } from './device';
export * from './device-kind';
export * from './dom';
export { type KeyboardChange, keyboard, type OnScreenKeyboard } from './keyboard';
export { type Network, type NetworkState, network } from './network';
export * from './page';
export * from './permissions';
export { type PickedPicture, type Picture, type PicturePicker, picturePicker } from './pictures';
export * from './position';
export * from './storage';
export * from './unload';
export { type CredentialJSON, type WebAuthn, WebAuthnHelper } from './web-authn';
