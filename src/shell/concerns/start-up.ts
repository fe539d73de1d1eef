import { type GlobalErrorHandler, getStatus } from '@/api';
import type { ModalRequest } from '@/framework';
import { langTerm } from '@/language';
import { device, hideSplashScreen, isCBA, isDebugMode, network, storage } from '@/platform';
import type { StoreAction } from '@/store';
import { createResolvable, defineROProperty, defineRWProperty, noe, parseURIParts } from '@/utils';
import type { ApplicationProps, ApplicationState, StartUp as Operations } from '../application-types';
import { concernFactory } from '../concern';
import { SESSION_ENDED } from '../session-end';

const APPLIED = [
  'data',
  'environment',
  'theme',
  'practiceHandle',
  'pageData',
  'defaultRoute',
  'sessionToken',
  'intentURI',
  'hideTestMode',
] as const;
/** Those that also count when they change later. */
const WATCHED: readonly string[] = ['environment', 'practiceHandle', 'sessionToken', 'intentURI'];

const ALERTS_DELAY_MS = 2500;
const WARNING_DELAY_MS = 50;
/** How long an answer may take before the person is told why nothing happens. */
const PATIENCE_MS = 5000;
/** Between two questions to a service that doesn't answer. */
const RETRY_MS = 3000;
const ERROR_HANDLER = 'rarezeApp';

/** Brings the application from its properties to its first page, and follows those that change. */
export const StartUp = concernFactory<Operations>(
  'StartUp',
  ({ Parent }) =>
    class StartUp extends Parent {
      /** The recorded actions that were replayed last. */
      declare currentSetData?: readonly StoreAction[];

      override componentMounting() {
        super.componentMounting();
        this.navigationService.resetState();
        this.store.resetState();
        this.props.onStart?.(this);
        void this._start();
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this.props.onShutdown?.(this);
        this.pusher?.disconnect();
        this.API.rarezeAPI.removeGlobalErrorHandler(ERROR_HANDLER);
        this.stopSystemAlertsPoller();
      }

      /** A link may ask something before the first page is there. */
      override pushModal(...request: ModalRequest) {
        if (!this.isAppReady()) hideSplashScreen();
        return super.pushModal(...request);
      }

      /** One step after the other: no page shows before all that it needs is there. */
      async _start() {
        try {
          void this.updateLanguage();
          this.setStatePassive({ isCBA: await isCBA() });
          await this.startApp();
          this.API.rarezeAPI.addGlobalErrorHandler(this._onFailedCall, ERROR_HANDLER);
          await this.props.onReady?.(this);
          // The web UI may have taken over meanwhile.
          if (!this.canUpdateState()) return;
          this.setState({ appReady: true });
          this.emit('ready');
          this.delay(this.startSystemAlertsPoller, ALERTS_DELAY_MS);
          this.delay(this._warnOfEnvironment, WARNING_DELAY_MS);
          this.delay(this._tellOfEndedSession, WARNING_DELAY_MS);
        } catch (error) {
          console.error('The application could not start:', error);
          this._tellOf('system_error');
          this.props.onError?.(error);
        }
      }

      async startApp() {
        defineROProperty(this, '_binaryVersion', device.getVersion());
        defineRWProperty(this, '_deviceUniqueID', await device.getUniqueID());
        await this.API.start();
        this.API.resetState();
        for (const name of APPLIED) await this.handlePropChange(name, this.state[name], true);
        const lastLoginType = await storage.getItem('_rarezeLastLoginType', 'session');
        this.setStatePassive({ lastLoginType });
      }

      finishStart() {
        // The web UI may have taken over meanwhile.
        if (!this.canUpdateState()) return;
        // A connection brings itself up to date.
        this.initializePusher();
        // Loaded ahead: a page that is needed is asked for again, and a failure is shown then.
        this.loadPages().catch((error) => console.log('The pages could not be loaded:', error.cause));
      }

      /** A session that the service no longer knows is over here, too. */
      _onFailedCall: GlobalErrorHandler = (call, failure) => {
        if (!this.currentUserID || call.request.needsAuthorization === false) return;
        if (getStatus(failure) !== 401) return;
        // Neither the call's token nor what it sent goes into a log.
        console.log('AUTO-LOGOUT: global error handler', call.name, call.address.replace(/[?#].*/s, ''), 401);
        void this.leaveEndedSession('refused');
      };

      async _tellOfEndedSession() {
        if (!(await storage.getItem(SESSION_ENDED, 'session'))) return;
        await storage.removeItem(SESSION_ENDED, 'session');
        if (this.currentUserID) return;
        const message = langTerm('session_has_ended');
        this.pushToast({ id: SESSION_ENDED, type: 'warning', message, outlastsPages: true });
      }

      _warnOfEnvironment() {
        const environment = this.getEnvironment();
        if (!isDebugMode() || environment === this.configManager.getDefaultConfigEnvironment()) return;
        const message = langTerm('environment_changed_to_env', { env: environment });
        this.pushToast({ type: 'warning', message });
      }

      async handlePropChange(name: string, value: unknown, initial: boolean): Promise<unknown> {
        if (initial && value == null) return undefined;
        switch (name) {
          case 'intentURI':
            return this.handleIntentURI(value as ApplicationProps['intentURI']);
          case 'data':
            return this.setData(value as ApplicationProps['data']);
          case 'defaultRoute':
            return this.navigateTo(value as ApplicationProps['defaultRoute']);
          case 'practiceHandle':
            return this.loadPractice(value as string | undefined);
          case 'environment':
            return this.setEnvironment(value as string | undefined);
          case 'theme':
            return this.updateBranding(value as ApplicationProps['theme']);
          case 'sessionToken':
            return this.authWithToken(value as string | undefined);
          case 'hideTestMode':
            return this.setState({ testModeHidden: Boolean(value) });
          default:
            return undefined;
        }
      }

      async askUntilAnswered<T>(ask: () => Promise<T>): Promise<T> {
        // The debug page is the only way back from an environment that doesn't answer.
        if (parseURIParts(this.props.intentURI ?? '').hostname === 'debug') return ask();
        this.delay(() => this._tellOf('service_does_not_answer'), PATIENCE_MS, 'tellOfWaiting');
        try {
          for (;;) {
            try {
              return await ask();
            } catch (error) {
              if (getStatus(error) < 500) throw error;
              this._tellOf('service_does_not_answer');
              await this._waitForService();
              if (!this.canUpdateState()) throw error;
            }
          }
        } finally {
          this.clearDelay('tellOfWaiting');
          this.setState({ startProblem: null });
        }
      }

      _tellOf(startProblem: ApplicationState['startProblem']) {
        this.setState({ startProblem });
        hideSplashScreen();
      }

      async _waitForService() {
        const signal = createResolvable();
        const stop = network.onChange(({ isConnected }) => isConnected && signal.resolve());
        const timer = setTimeout(signal.resolve, RETRY_MS);
        await signal;
        clearTimeout(timer);
        stop();
      }

      override onPropsUpdated(
        props: Readonly<ApplicationProps>,
        previous: Readonly<ApplicationProps> | undefined,
        initial: boolean,
      ) {
        super.onPropsUpdated(props, previous, initial);
        if (!initial && this.isAppReady()) void this._followProps(props, previous);
      }

      async _followProps(
        props: Readonly<ApplicationProps>,
        previous: Readonly<ApplicationProps> | undefined,
      ) {
        for (const name of APPLIED) {
          if (!WATCHED.includes(name) || props[name] === previous?.[name]) continue;
          await this.handlePropChange(name, props[name], false);
        }
      }

      setEnvironment(environment: string | undefined) {
        if (!environment || environment === this.getEnvironment()) return;
        if (!this.configManager.configEnvironment(environment)) return;
        // In another environment the same id is another practice's.
        this.API.rarezeAPI.setPractice(undefined);
        this.initializePusher();
        this.setStatePassive({ environment });
      }

      /** Replays recorded store actions: a developer's session goes on where it was. */
      async setData(data: ApplicationProps['data']) {
        if (noe(data) || data === this.currentSetData) return;
        this.currentSetData = data;
        this.currentPracticeHandleKey = undefined;
        const { store } = this;
        await store.dispatch(store.actions.resetData());
        store.recordedActions = [];
        await store.multiDispatch(data!);
        const user = store.selectors.getCurrentUser(store.getState());
        this.API.rarezeAPI.setAuthToken(user?.secure_authentication_token);
      }
    },
);
