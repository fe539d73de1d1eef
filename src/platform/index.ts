// The device and outside SDKs: the only place that names the window, the document or a vendor.

export { showSystemAlert } from './alerts';
export { type AppState, type AppStateName, appState } from './app-state';
export { type BackButton, type BackHandler, backButton, type PageAddress, pageAddress } from './back-button';
export {
  type Biometrics,
  biometrics,
  type PromptOptions,
  type PromptResult,
  type Sensor,
} from './biometrics';
export * from './build';
export * from './channels';
export { type Clipboard, clipboard } from './clipboard';
export { type Cookies, cookies } from './cookies';
export { getDebugData, isDebugMode, isTestModeHidden, removeDebugData, saveDebugData } from './debug';
export { type Device, device, getDeviceLanguage } from './device';
export * from './device-kind';
export * from './dom';
export * from './file-types';
export * from './files';
export { registerFont } from './fonts';
export { platformForTests } from './for-tests';
export { type Fetch, type HTTP, http, type RequestOptions } from './http';
export { type KeyboardChange, keyboard, type OnScreenKeyboard } from './keyboard';
export { type Links, links } from './links';
export * from './maps';
export { type Network, type NetworkState, network } from './network';
export { type OwnWindow, openOwnWindow } from './own-window';
export * from './page';
export { loadPart, noticeMissingPart, onOutdated } from './parts';
export * from './permissions';
export { showInPhoneFrame } from './phone-frame';
export { splitPhoneNumber } from './phone-number';
export { type PickedPicture, type Picture, type PicturePicker, picturePicker } from './pictures';
export * from './position';
export { keepAwake, type Orientation, orientation } from './screen';
export { type ShareOptions, share } from './share';
export { allowSoundsInBackground, loadSound, type Sound } from './sound';
export { hideSplashScreen } from './splash-screen';
export * from './storage';
export { onUncaughtError } from './uncaught-errors';
export * from './unload';
export { type UpdateService, type UpdateStatus, updates } from './updates';
export * from './video';
export { type CredentialJSON, type WebAuthn, WebAuthnHelper } from './web-authn';
export { WebView, type WebViewProps, type WebViewSource } from './web-view';
export { isInsideWebView } from './web-view-frame';
