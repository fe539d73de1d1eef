import type { API, SystemAlert } from '../api';
import type {
  Closer,
  Emitter,
  KeyboardPosition,
  Theme,
  ThemeOverrides,
  ThemeProps,
  Toast,
} from '../framework';
import type { AppNavigationService, RouteInfo, RouteRequest } from '../navigation';
import type { ChannelClient } from '../platform';
import type { ChannelConnector, Practice, Store, StoreAction, StoreState, User } from '../store';
import type { ConfigManager } from './config';

/** What the application is started with. The nine from `data` to `hideTestMode` are applied in that order. */
export interface ApplicationProps {
  /** Recorded store actions of a developer's session, to be replayed. */
  data?: readonly StoreAction[];
  environment?: string;
  /** The branding that the build was made with. */
  theme?: ThemeOverrides;
  practiceHandle?: string;
  /** Values for form fields by "flow/Page", then by field. */
  pageData?: Record<string, unknown>;
  defaultRoute?: RouteRequest | null;
  sessionToken?: string;
  intentURI?: string | null;
  hideTestMode?: boolean;
  store?: Store;
  locale?: string;
  onStart?(app: ApplicationCore): unknown;
  /** Awaited before the first page shows. */
  onReady?(app: ApplicationCore): unknown;
  onError?(error: unknown): unknown;
  onShutdown?(app: ApplicationCore): unknown;
  /** False keeps the branding as it is. */
  onPracticeChange?(change: { newPracticeID?: number; oldPracticeID?: number | null }): unknown;
  onGetSessionProp?(name: string, fallback?: unknown): unknown;
  onGetSideMenuItems?(...args: unknown[]): unknown;
}

/** One toast on the stack. */
export interface ToastEntry {
  id: string;
  key: string;
  _originalItem: Toast;
}

export interface ApplicationState
  extends Pick<
    ApplicationProps,
    | 'data'
    | 'environment'
    | 'theme'
    | 'practiceHandle'
    | 'pageData'
    | 'defaultRoute'
    | 'sessionToken'
    | 'intentURI'
    | 'hideTestMode'
  > {
  /** From the store. */
  currentPractice: Practice | undefined;
  currentPracticeID: number | undefined;
  practiceBranding: Record<string, unknown>;
  customStyles: string;
  currentUser: User | undefined;
  masterUser: User | undefined;
  masterUserID: number | undefined;
  playLogoutAudio: boolean;
  debugEnabled: boolean;
  storeDataSession: unknown;
  sessionUnlock: StoreState['data']['session']['unlock'];
  userJumpedFromNUV: boolean;
  allowUnsupportedBrowsers: boolean;
  iPadSupportFeatureFlag: boolean;
  iPadSupport: boolean;
  /** The core's own. */
  locale: string;
  toastStack: readonly ToastEntry[];
  appReady: boolean;
  keyboardState: Partial<KeyboardPosition>;
  testModeHidden: boolean;
  sideMenuSticky: boolean;
  sideBarSticky: boolean;
  isCBA: boolean;
  currentTheme?: Readonly<ThemeProps>;
  practiceTheme?: { logo?: unknown; LOGO?: unknown };
  currentRoute?: RouteInfo;
  lastLoginType?: string;
  azadb2cLogout?: boolean;
  azadb2cLoginLoading?: boolean;
  /** A toast that the web UI shows after the next hand-over, as base64. */
  NUVToast?: string | null;
}

// What each concern brings. An operation that only its own concern calls needs no line here.

/** What the core itself holds and hands out. */
export interface CoreServices {
  readonly store: Store;
  readonly configManager: ConfigManager;
  readonly API: API;
  readonly navigationService: AppNavigationService;
  theme: Theme;
  /** The component that shows the pages, once it is ready. */
  navigator?: unknown;
  /** Of the signed-in account as the store last told; 0 after a session was cleared. */
  currentUserID?: number | null;
  /** Of the practice whose branding was last applied. */
  currentPracticeID?: number | null;
  /** "environment:handle" of the practice last set. */
  currentPracticeHandleKey?: string | null;
  /** Times in milliseconds. */
  _lastUserInteraction: number;
  _lastKeepAliveHeartbeat: number;
  _binaryVersion?: string;
  _deviceUniqueID?: string;
  getConfig(): Readonly<Record<string, unknown>>;
  getEnvironment(): string;
  setEnvironment(environment: string | undefined): void;
  isAppReady(): boolean;
  isCBA(): boolean;
}

export interface Moving {
  /** Without a route: to the pending one, else to the first page of the application. */
  navigateTo(route?: RouteRequest | null): Promise<unknown>;
  canNavigateBack(): boolean;
  onNavigatorReady(navigator: unknown): Promise<unknown>;
}

export interface Practices {
  getCurrentPracticeHandle(): string | undefined;
  /** Never rejects. `showToasts` tells a developer how it went. */
  loadPractice(handle: string | undefined, showToasts?: boolean): Promise<void>;
  changePractice(
    practice: Pick<Practice, 'id' | 'handle'> | undefined,
    options?: { showToast?: boolean },
    callback?: (error?: unknown) => void,
  ): Promise<void>;
  onPracticeChange(): Promise<unknown>;
}

export interface Branding {
  updateBranding(
    branding?: ThemeOverrides,
    options?: boolean | { forceUpdate?: boolean; dynamicTheme?: boolean },
  ): Promise<void>;
  getBrandingUpdateNotice(milliseconds?: number): Promise<void>;
  updateAppConfig(...records: object[]): void;
}

export interface FaultReports {
  airbrakeNotify(report: Readonly<Record<string, unknown>>): void;
}

export interface DeveloperSession {
  getDeveloperSessionProp(name: string, fallback?: unknown): unknown;
}

export interface Toasts {
  getToasts(): readonly ToastEntry[];
  pushToast(...toasts: Toast[]): Closer;
  popToast(...toasts: unknown[]): void;
  popAllToasts(): void;
  popLastToast(): void;
}

export interface Menus {
  toggleSideMenu(visible?: boolean, sticky?: boolean, extra?: object): unknown;
  toggleSideBar(visible?: boolean, sticky?: boolean, extra?: object): unknown;
}

export interface Sounds {
  playSound(sound: unknown): void;
}

export interface LoginParameters {
  email?: string;
  password?: string;
  sessionToken?: string;
  withCookie?: boolean;
  consent?: unknown;
}

export interface LoginOptions {
  loginType?: string;
  navigate?: boolean;
  resetSession?: boolean;
  resetIntentParams?: boolean;
  forceLoadPractices?: boolean;
  authorizationRequired?: RouteInfo['authorizationRequired'] | 'admin';
  skipAirbrake?: boolean;
}

export interface LoginResult {
  response: unknown;
  nextRoute?: RouteRequest | null;
  jumpTo?: string;
}

export interface Login {
  login(parameters: LoginParameters, options?: LoginOptions): Promise<LoginResult | undefined>;
  /** Never rejects for a sign-in that fails. */
  authWithToken(token: string | undefined, options?: LoginOptions): Promise<void>;
  needUpdateBinary(): boolean;
  isBrowserUnsupported(): boolean;
}

export interface Logout {
  logout(options?: { loadPractice?: boolean; navigate?: boolean }): Promise<void>;
  clearLocalStorage(): Promise<void>;
  clearUserSession(): Promise<void>;
  disableAutoLogin(): void;
}

export interface IntentURIs {
  /** Never rejects. */
  handleIntentURI(uri: string | null | undefined): Promise<void>;
}

export interface KeepAlive {
  keepAliveHeartbeat(force: boolean): Promise<void>;
  updateLogoutTimeout(seconds: number | null | undefined): void;
}

export interface Channels {
  pusher?: ChannelClient;
  notificationChannels?: readonly ChannelConnector[];
  /** Connects, or connects anew when the environment's key changed. */
  initializePusher(): void;
  updateNotificationChannels(channels: readonly ChannelConnector[]): void;
  collectAllPusherNotificationChannelsForUser(user: User | undefined): ChannelConnector[];
}

export interface SystemAlerts {
  startSystemAlertsPoller(): Promise<void>;
  stopSystemAlertsPoller(): void;
  closeAllSystemAlerts(): void;
  showSystemAlert(alert: SystemAlert, ...args: unknown[]): boolean;
}

export interface Language {
  /** Never rejects. Without a locale: the person's own, else the device's. */
  updateLanguage(locale?: string): Promise<void>;
  evaluateLanguagePreferences(): Promise<void>;
}

/** All that the concerns of the application core see of each other. */
export interface ApplicationCore
  extends CoreServices,
    Emitter,
    Moving,
    Practices,
    Branding,
    FaultReports,
    DeveloperSession,
    Toasts,
    Menus,
    Sounds,
    Login,
    Logout,
    IntentURIs,
    KeepAlive,
    Channels,
    SystemAlerts,
    Language {}
