import type { API, SystemAlert } from '@/api';
import type { importPages } from '@/app';
import type { CallServices, createCallServices } from '@/app/video';
import type { Closer, Emitter, Handler, Theme, ThemeOverrides, ThemeProps, Toast } from '@/framework';
import type { AppNavigationService, RouteInfo, RouteRequest, RouteTarget, ShownRoute } from '@/navigation';
import type { ChannelClient } from '@/platform';
import type {
  ChannelConnector,
  DataStore,
  IntentParams,
  Practice,
  Store,
  StoreAction,
  StoreContext,
  StoreState,
  User,
} from '@/store';
import type { LoginResponse, LoginResponseOptions } from './concerns/login-response';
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
  /** The link by which the application's own web view was last left. */
  webUIReturn?: string;
  store?: DataStore;
  locale?: string;
  onStart?: Handler<[app: ApplicationCore]>;
  /** Awaited before the first page shows. */
  onReady?: Handler<[app: ApplicationCore]>;
  onError?: Handler<[error: unknown]>;
  onShutdown?: Handler<[app: ApplicationCore]>;
  /** False keeps the branding as it is. */
  onPracticeChange?: Handler<{ newPracticeID?: number; oldPracticeID?: number | null }>;
  onGetSessionProp?: Handler<[name: string, fallback?: unknown]>;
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
  practiceBranding: Record<string, unknown> | null | undefined;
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
  testModeHidden: boolean;
  sideMenuSticky: boolean;
  sideBarSticky: boolean;
  /** What is loaded with the pages, after the sign-in page shows. */
  laterParts?: Awaited<ReturnType<typeof importPages>>;
  isCBA: boolean;
  /** The term for what keeps the application from starting. */
  startProblem?: 'service_does_not_answer' | 'system_error' | null;
  /** A sign-out takes its time. */
  isSigningOut?: boolean;
  currentTheme?: Readonly<ThemeProps>;
  practiceTheme?: { logo?: unknown; LOGO?: unknown };
  currentRoute?: ShownRoute;
  lastLoginType?: string;
  azadb2cLogout?: boolean;
  azadb2cLoginLoading?: boolean;
  /** A toast that the web UI shows after the next hand-over, as base64. */
  NUVToast?: string | null;
}

/** A page whose parts lie on the way back, with the parameters of the one that it has shown until now. */
export type HistoryRoute = Pick<RouteTarget, 'page' | 'urlParams'>;

// What each concern brings. An operation that only its own concern calls needs no line here.

/** What the core itself holds and hands out. */
interface CoreServices {
  readonly store: DataStore;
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
  getStore(): Store;
  getStore<T>(fn: (this: Store, context: StoreContext) => T): T;
  getAPI(): API;
  getNavigationService(): AppNavigationService;
  getConfigManager(): ConfigManager;
  getConfig(): Readonly<Record<string, unknown>>;
  getEnvironment(): string;
  isAppReady(): boolean;
  removeIntentParams(names: readonly string[]): Promise<boolean>;
  isCBA(): boolean;
}

export interface Moving {
  /** All pages but the sign-in page; the gallery's only for its flow. After a failure the next call tries again. */
  loadPages(flow?: string): Promise<void>;
  /** Shows another part of the page. In a wide view, back in the browser leads to the one before. */
  updateBrowserNavigationStack(route?: HistoryRoute, urlParams?: IntentParams): void;
  /** Without a route: to the pending one, else to the first page of the application. */
  navigateTo(route?: RouteRequest | null): Promise<unknown>;
  canNavigateBack(): boolean;
  onNavigatorReady(navigator: unknown): Promise<unknown>;
}

/** "failed" has been told; "unwanted" when the person would rather stay, or has gone on to something else. */
export type PracticeChange = 'done' | 'failed' | 'unwanted';

export interface PracticeChangeOptions {
  showToast?: boolean;
  /** Once it is true, the practice was wanted for something that the person has left meanwhile. */
  hasLeft?(): boolean;
}

export interface Practices {
  /** The last non-empty handle of the store's current practice. */
  _previousPracticeHandle?: string;
  getCurrentPracticeHandle(): string | undefined;
  /** Never rejects. `showToasts` tells of a failure, and a developer of a success, too. */
  loadPractice(handle: string | undefined, showToasts?: boolean): Promise<void>;
  changePractice(
    practice: Pick<Practice, 'id' | 'handle'> | undefined,
    options?: PracticeChangeOptions,
    callback?: (error?: unknown) => void,
  ): Promise<PracticeChange>;
  onPracticeChange(): Promise<unknown>;
}

export interface Branding {
  /** The update that is due. */
  _brandingUpdatePromise?: Promise<void> | null;
  updateBranding(
    branding?: ThemeOverrides,
    options?: boolean | { forceUpdate?: boolean; dynamicTheme?: boolean },
  ): Promise<void>;
  updateFavIcon(branding: { favicon?: unknown }): void;
  /** Settles at the end of the next update, at the latest after the time (1,000 when not given). */
  getBrandingUpdateNotice(milliseconds?: number): Promise<void>;
}

export interface AppConfig {
  /** Brings the configuration record up to date, and merges the given records into it. */
  updateAppConfig(...records: object[]): void;
}

export interface FaultReports {
  airbrakeNotify(report: Readonly<Record<string, unknown>>): void;
  /** Marks an error as dealt with, so that it isn't reported as a fault where it stays uncaught. */
  settleFault(error: unknown): void;
}

/** What developers can change while the application runs. */
export interface RuntimeConfig {
  /** Minutes after a visit for which its chat stays open, in place of the practice's. */
  overrideChatLockoutToMinutes: number | false;
}

export interface DeveloperSession {
  /** All but the last five do something only while debugging is on. */
  saveDebugData(): Promise<void>;
  saveDebugRoute(route?: RouteRequest): Promise<void>;
  debugSnapshot(): Promise<void>;
  saveDebugPageData(values?: Record<string, unknown>, routeName?: string): Promise<void>;
  clearDebugData(): Promise<void>;
  getDeveloperSessionProp(name: string, fallback?: unknown): unknown;
  displayFullRouteFlow(route: RouteRequest): Promise<void>;
  enableAPIDebug(): void;
  setRuntimeConfig(name: string, value: unknown): void;
  getRuntimeConfig(name: string): unknown;
}

export interface StartUp {
  /** Starts what the sign-in page can do without. A second call changes nothing. */
  finishStart(): void;
  /** For what the start can't do without: asks again while the service is down, and says so. A refusal rejects. */
  askUntilAnswered<T>(ask: () => Promise<T>): Promise<T>;
  setEnvironment(environment: string | undefined): void;
  setData(data: ApplicationProps['data']): Promise<void>;
}

export interface Toasts {
  getToasts(): readonly ToastEntry[];
  pushToast(...toasts: Toast[]): Closer;
  popToast(...toasts: unknown[]): void;
  popAllToasts(): void;
  popLastToast(): void;
  tellLastErrors(): void;
}

interface LinkParameters {
  /** Forgets parameters of a link that were used. */
  removeIntentParams(names: readonly string[]): Promise<boolean>;
}

export interface Menus {
  isSideMenuOpen(): boolean;
  isSideBarOpen(): boolean;
  toggleSideMenu(visible?: boolean, sticky?: boolean, extra?: object): unknown;
  toggleSideBar(visible?: boolean, sticky?: boolean, extra?: object): unknown;
  onCloseSideMenu(): void;
  notifySideMenuOfVisibilityChange(isVisible: boolean): void;
  notifySideBarOfVisibilityChange(isVisible: boolean): void;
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
  /** The details of a person who registers. */
  newAccount?: object;
}

/**
 * What a session begins with. Another person than the one before begins anew in any case.
 * - "anew": nothing that the application holds stays.
 * - "resumed": the person goes on where they were, also after the web UI.
 * - "translated": the same, and the practices' texts are read again.
 * - "moved": the person stays, in another practice.
 */
export type SessionStart = 'anew' | 'resumed' | 'translated' | 'moved';

export interface LoginOptions {
  loginType?: string;
  navigate?: boolean;
  /** "anew" when not given. A cookie's session is always resumed. */
  start?: SessionStart;
  /** The token is that of a session which is open here already, and outlasts a failure as a cookie's does. */
  wasOpen?: boolean;
  /** The pages that follow still need what the link has said. */
  keepsLink?: boolean;
  authorizationRequired?: RouteInfo['authorizationRequired'] | 'admin';
  skipAirbrake?: boolean;
  /** False once the person has gone on to something else, which ends the sign-in. */
  isWanted?(): boolean;
}

export interface LoginResult {
  response: unknown;
  nextRoute?: RouteRequest | null;
  jumpTo?: string;
}

export interface Login {
  login(parameters: LoginParameters, options?: LoginOptions): Promise<LoginResult | undefined>;
  /** The first half of `login`: the answer with its records in the store, or "locked". It chooses no page. */
  openSession(
    parameters: LoginParameters,
    options?: LoginOptions,
  ): Promise<LoginResponse | 'locked' | undefined>;
  /** Signs in with a token from outside. False when the person before stays. Never rejects: a refusal is shown. */
  authWithToken(token: string | undefined, options?: LoginOptions): Promise<boolean>;
  /** Reads the signed-in person and their records anew. Rejects once they have gone on to something else. */
  reloadUser(hasGoneOn?: () => boolean): Promise<void>;
  /** Brings the answer to a sign-in or a registration into the store, with all that the first page needs. */
  loginResponseHandler(response: LoginResponse, options?: LoginResponseOptions): Promise<boolean>;
  needUpdateBinary(): boolean;
  isBrowserUnsupported(): boolean;
}

/** Why a session ended by itself: it was unused for too long, or the service has refused it. */
export type SessionEnd = 'idle' | 'refused';

/** How it stands with what a person has done: a save without an answer is "late", and may still arrive. */
export type LastWork = 'saved' | 'failed' | 'late';

export interface Logout {
  runningLogout?: Promise<void>;
  logout(options?: {
    loadPractice?: boolean;
    navigate?: boolean;
    /** Set where the person hasn't asked for it. */
    ended?: SessionEnd;
  }): Promise<void>;
  /** Does what pages still have to do for the person who is signed in. */
  finishLastWork(): Promise<LastWork>;
  endSessionAtService(): Promise<void>;
  clearLocalStorage(): Promise<void>;
  clearUserSession(): Promise<void>;
  disableAutoLogin(): void;
}

export interface IntentURIs {
  /** Whether the last link came from the application's own web view, and not from outside. True only once. */
  takeWebUIReturn(): boolean;
  /** Where the link comes from that leads to the next page; nothing when a press does. */
  getLeadingLink(): 'outside' | 'webUI' | undefined;
  /** Its page has come. */
  forgetLeadingLink(): void;
  /**
   * Shows what a link has sent along: base64 of a toast's type, term and parameters. Any other text than a term shows
   * nothing, and the parameters count only in a link of the application's own web view.
   */
  handleToastFromNUV(encoded: string, isOwn?: boolean): void;
  /** Never rejects. */
  handleIntentURI(uri: string | null | undefined): Promise<void>;
}

export interface KeepAlive {
  keepAliveHeartbeat(force: boolean): Promise<void>;
  updateLogoutTimeout(seconds: number | null | undefined): void;
  cancelSessionTimers(): void;
  /** Timers stand still while a phone sleeps. Answers nothing while the session goes on. */
  endOverdueSession(): Promise<void> | undefined;
  /** Signs out a person who didn't ask for it, and says so. Never rejects. */
  leaveEndedSession(ended: SessionEnd): Promise<void>;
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
  /** What the account's record said at sign-in: this device may have saved a language there since. */
  localeAtSignIn?: { userID: number; locale: string | null | undefined };
  /** Never rejects. Without a locale: the person's own, else the device's. */
  updateLanguage(locale?: string): Promise<void>;
  evaluateLanguagePreferences(): Promise<void>;
  /** The screens' language is this person's: they aren't asked in this session. */
  confirmLanguage(): Promise<void>;
}

export interface Calls {
  /** The operations of `CallServices` are there only after this, which is before any page but the sign-in page. */
  takeCallServices(create: typeof createCallServices): void;
}

/** All that the concerns of the application core see of each other. */
export interface ApplicationCore
  extends CoreServices,
    Emitter,
    StartUp,
    Moving,
    Practices,
    Branding,
    AppConfig,
    FaultReports,
    DeveloperSession,
    Toasts,
    LinkParameters,
    Menus,
    Sounds,
    Login,
    Logout,
    IntentURIs,
    KeepAlive,
    Channels,
    SystemAlerts,
    Calls,
    CallServices,
    Language {}
