/*
 * Builds the root component from a base class, a list of mixins and a class body that ties them
 * together. Construction makes the long-lived services first; after that, store state and props
 * are resolved into component state, and a context hands the services to what is rendered below.
 * The getters give out those same instances, or run a callback against them. Behaviour such as
 * signing in, moving between pages or showing toasts comes from the mixins, which share this one
 * instance and its state. Importing the module also registers validators and formatters.
 */
import { API } from '@/api';
import { ApplicationBase } from '@/app/kit';
import {
  type ApplicationServices,
  componentFactory,
  Events,
  getRarezeIconFontFamily,
  glyphMap,
  glyphStyleMap,
  IntentParamsHelper,
  type ResolveContext,
  Theme,
  type ThemeProps,
  type Values,
} from '@/framework';
import { DEFAULT_LOCALE } from '@/language';
import { AppNavigationService } from '@/navigation';
import { getPlatformName, isDesktop, isiPad } from '@/platform';
import { DataStore, type Store, type StoreContext } from '@/store';
import { initializeCustomFormatters, initializeCustomValidators, now } from '@/utils';
import { appStyles } from './application-styles';
import type { ApplicationProps, ApplicationState } from './application-types';
import { AppConfig } from './concerns/app-config';
import { Branding } from './concerns/branding';
import { Calls } from './concerns/calls';
import { ChannelKeeper } from './concerns/channels';
import { DeveloperSession } from './concerns/developer-session';
import { FaultReports } from './concerns/fault-reports';
import { Frame } from './concerns/frame';
import { IntentLinks } from './concerns/intent-uris';
import { Interaction } from './concerns/interaction';
import { SessionKeeper } from './concerns/keep-alive';
import { LanguageChoice } from './concerns/language-choice';
import { Login } from './concerns/login';
import { SignOut } from './concerns/logout';
import { SideMenus } from './concerns/menus';
import { Moving } from './concerns/moving';
import { NewBuild } from './concerns/new-build';
import { PracticeChoice } from './concerns/practice-choice';
import { SoundPlayer } from './concerns/sounds';
import { StartUp } from './concerns/start-up';
import { StoreFollower } from './concerns/store-follower';
import { SystemAnnouncements } from './concerns/system-alerts';
import { ToastStack } from './concerns/toasts';
import { ConfigManager } from './config';

// Both calls run once, when the module is first imported, and so before an Application can be
// constructed from it.
initializeCustomValidators();
initializeCustomFormatters();

/**
 * What the core is made of, one mixin a concern. Each sees the operations of all others (`application-types.ts`);
 * the hooks of later ones run around those of earlier ones.
 */
const concerns = [
  Events,
  IntentParamsHelper,
  FaultReports,
  DeveloperSession,
  AppConfig,
  Branding,
  PracticeChoice,
  Moving,
  ToastStack,
  SideMenus,
  SoundPlayer,
  Interaction,
  Frame,
  Login,
  SignOut,
  SessionKeeper,
  IntentLinks,
  ChannelKeeper,
  Calls,
  NewBuild,
  SystemAnnouncements,
  LanguageChoice,
  StoreFollower,
  // The last one starts the application, when all others are mounted.
  StartUp,
] as const;

/** The one component at the root of all pages. It owns the store, the API, the configuration and the theme. */
export const Application = componentFactory(
  'Application',
  ({ Parent }) =>
    class Application extends Parent<ApplicationProps, ApplicationState> {
      static override styleSheet = appStyles;

      /**
       * Makes a new manager on each call. It is not the one that a running application holds, so
       * changes to it don't reach that application through this method.
       */
      static getConfigManager(environment?: string): ConfigManager {
        return new ConfigManager(environment);
      }

      /**
       * `declare` gives these fields a type and emits nothing. A plain field could be set to
       * undefined after the parent's constructor has run, which would wipe out values that
       * `construct` had already put there.
       */
      declare readonly store: DataStore;
      declare readonly configManager: ConfigManager;
      declare readonly API: API;
      declare readonly navigationService: AppNavigationService;
      declare theme: Theme;
      declare _lastUserInteraction: number;
      declare _lastKeepAliveHeartbeat: number;

      override construct() {
        super.construct();
        // The default applies only when `store` is undefined. A store that is passed in is used as
        // it is, with whatever state it already holds.
        const { store = new DataStore(), environment, theme } = this.props;
        const configManager = new ConfigManager(environment);
        // Both times start at the moment of construction. Left undefined, any difference reckoned
        // from them would be NaN.
        this._lastUserInteraction = now();
        this._lastKeepAliveHeartbeat = now();
        // The whole object is built before anything is assigned, so the constructors of API and
        // AppNavigationService receive an application on which this step has set none of these
        // fields yet. They may keep the reference, but can't count on reading the new store or
        // theme through it; the navigation service therefore gets the store as an argument.
        // Object.assign also gets past `readonly`, which forbids plain assignment outside a
        // constructor.
        Object.assign(this, {
          store,
          configManager,
          API: new API(this),
          navigationService: new AppNavigationService(this, store),
          theme: new Theme(theme, { isMobilePlatform: !isDesktop(), platform: getPlatformName() }),
        });
      }

      override resolveState(context: ResolveContext<ApplicationProps>): Values {
        const { state, selectors, props } = context;
        const currentPractice = selectors.getCurrentPractice(state);
        const masterUser = selectors.getMasterUser(state);
        // Read once and used twice: as the plain flag, and joined with the device check. With the
        // flag on, a desktop still gets false for `iPadSupport`.
        const iPadSupportFeatureFlag = selectors.getPracticePreferenceValue(
          state,
          'feature_flag_ipad_support',
        );
        // Undefined and null differ here, so `??` wouldn't do below: it would bring the route from
        // the props back after the state had set it to null.
        const { defaultRoute } = this.getState();
        // Remembers the handle outside the state. If the practice goes from handle "a" to none,
        // "a" stays, since an empty handle never overwrites it.
        if (currentPractice?.handle) this._previousPracticeHandle = currentPractice.handle;
        // Order matters in this object: the keys after the spread win over those of the same name
        // in it, so what is derived from the store is fresh at each resolve.
        return this.own(super.resolveState(context), {
          ...this.getState({
            data: props.data,
            environment: props.environment ?? this.configManager.selectedConfig,
            theme: props.theme,
            practiceHandle: props.practiceHandle,
            pageData: props.pageData,
            sessionToken: props.sessionToken,
            intentURI: props.intentURI,
            hideTestMode: props.hideTestMode,
            locale:
              (selectors.getUserPreferenceValue(state, 'locale') as string | undefined) ??
              props.locale ??
              DEFAULT_LOCALE,
            toastStack: [],
            appReady: false,
            testModeHidden: false,
            sideMenuSticky: false,
            sideBarSticky: false,
            isCBA: false,
          }),
          // null: the pending route was dropped on purpose.
          defaultRoute: defaultRoute === undefined ? props.defaultRoute : defaultRoute,
          currentPractice,
          currentPracticeID: currentPractice?.id,
          practiceBranding: currentPractice?.branding,
          customStyles: String(selectors.getPracticePreferenceValue(state, 'custom_styles')).trim(),
          currentUser: selectors.getCurrentUser(state),
          masterUser,
          masterUserID: masterUser?.id,
          playLogoutAudio: Boolean(selectors.getUserPreferenceValue(state, 'audio_auto_logout')),
          debugEnabled: state.ui.debugEnabled,
          storeDataSession: selectors.getSessionForDispatch(state),
          sessionUnlock: state.data.session.unlock,
          userJumpedFromNUV: Boolean(state.ui.intentParams['nuv']),
          allowUnsupportedBrowsers: selectors.getPracticePreferenceValue(
            state,
            'feature_flag_allow_unsupported_browsers',
          ),
          iPadSupportFeatureFlag,
          iPadSupport: iPadSupportFeatureFlag && isiPad(),
        });
      }

      override provideContext(): Values {
        // The parent's entries come first, so that those named here replace them.
        return {
          ...super.provideContext(),
          application: this,
          locale: this.getState('locale'),
          store: this.store,
          theme: this.theme,
          navigationService: this.navigationService,
          iconGlyphMap: glyphMap,
          iconGlyphStyleMap: glyphStyleMap,
          iconDefaultFontFamily: getRarezeIconFontFamily(),
        };
      }

      // ---------------------------------------------------------------- what every component asks of the core

      override getApp(): this;
      override getApp<T>(fn: (this: ApplicationServices, context: { app: ApplicationServices }) => T): T;
      override getApp(
        fn?: (this: ApplicationServices, context: { app: ApplicationServices }) => unknown,
      ): unknown {
        // The callback gets the application both as `this` and as `app`; an arrow function can use
        // only the latter.
        return fn ? fn.call(this, { app: this }) : this;
      }

      override getStore(): Store;
      override getStore<T>(fn: (this: Store, context: StoreContext) => T): T;
      override getStore(fn?: (this: Store, context: StoreContext) => unknown): unknown {
        // A callback goes through the store's own operation, which supplies its context; without
        // one, the caller gets the store itself.
        return fn ? this.store.storeOperation(fn) : this.store;
      }

      override getTheme(): Theme;
      override getTheme<T>(fn: (theme: Theme, properties: ThemeProps) => T): T;
      override getTheme(fn?: (theme: Theme, properties: ThemeProps) => unknown): unknown {
        // The theme and its properties are read at each call, so a theme assigned later is used
        // from the next call on.
        return fn ? fn.call(this.theme, this.theme, this.theme.getThemeProperties()) : this.theme;
      }

      override getAPI(): API {
        return this.API;
      }

      override getNavigationService(): AppNavigationService {
        return this.navigationService;
      }

      override getConfigManager(): ConfigManager {
        return this.configManager;
      }

      getConfig() {
        return this.configManager.getConfig();
      }

      getEnvironment(): string {
        return this.configManager.configEnvironment();
      }

      isAppReady(): boolean {
        // Comparing with true gives a real boolean, and false while the state has no value yet.
        return this.getState('appReady') === true;
      }

      isCBA(): boolean {
        return this.getState('isCBA') === true;
      }
    },
  { parent: ApplicationBase, mixins: concerns },
);
/**
 * The constant above is only a value; this adds a type of the same name, so that `Application` can
 * also stand for an instance.
 */
export type Application = InstanceType<typeof Application>;
