import { langTerm } from '@/language';
import { getPageHost, openFile } from '@/platform';
import { getMetaEntityId, getMetaEntityType } from '@/store';
import { get, instanceOf, isPlainObject, isPromise, messageOf } from '@/utils';
import { completeAnalyticsEvent } from './analytics';
import { ComponentPlace } from './component-place';
import { giveUpEntries } from './entries';
import type { AnalyticsEvent, APIEngines, EngineName } from './services';

type Operation<E extends EngineName, N> = N extends keyof APIEngines[E]
  ? APIEngines[E][N] extends (...args: infer A) => infer R
    ? (...args: A) => R
    : never
  : never;

const MAX_REPORTED_LENGTH = 255;

/** What a component asks of the outside: the service, pages and reports. */
export class ComponentServices<P = {}, S = {}> extends ComponentPlace<P, S> {
  // ---------------------------------------------------------------- service calls

  /**
   * Calls an operation of an engine and reports how it went; the caller gets the operation's own answer. Once
   * another person has signed in, nothing is sent and nothing answered.
   */
  apiCall<E extends EngineName, N extends keyof APIEngines[E] & string>(
    engineName: E,
    method: N,
    ...args: Parameters<Operation<E, N>>
  ): ReturnType<Operation<E, N>> {
    type Result = ReturnType<Operation<E, N>>;
    const engines = this.getAPI();
    if (!engines || this.isForFormerAccount()) return undefined as Result;
    const engine = engines[engineName];
    if (!engine) throw new TypeError(`There is no API engine "${engineName}"`);
    const report = (value: string, extraData?: unknown[]) => {
      if (engineName === 'analyticsAPI') return;
      this.triggerAnalyticsEvent({
        action: method,
        actionTarget: 'API',
        targetType: engineName,
        value,
        extraData,
      });
    };
    report('start');
    try {
      const result = Reflect.apply(engine[method] as Operation<E, N>, engine, args);
      if (engineName !== 'analyticsAPI' && isPromise(result)) {
        result.then(
          () => report('success'),
          (error) => {
            report('error', [messageOf(error).slice(0, MAX_REPORTED_LENGTH)]);
            const quiet = args.some((arg) => isPlainObject(arg) && arg.skipAirbrake === true);
            if (!quiet) this.airbrakeError('API error', error);
          },
        );
      }
      return result as Result;
    } catch (error) {
      report('error', [messageOf(error)]);
      this.airbrakeError('API error', error);
      return undefined as Result;
    }
  }

  rarezeAPI<N extends keyof APIEngines['rarezeAPI'] & string>(
    route: N,
    ...args: Parameters<Operation<'rarezeAPI', N>>
  ) {
    return this.apiCall('rarezeAPI', route, ...args);
  }

  vozezaAPI<N extends keyof APIEngines['vozezaAPI'] & string>(
    name: N,
    ...args: Parameters<Operation<'vozezaAPI', N>>
  ) {
    return this.apiCall('vozezaAPI', name, ...args);
  }

  mapsAPI<N extends keyof APIEngines['mapsAPI'] & string>(
    name: N,
    ...args: Parameters<Operation<'mapsAPI', N>>
  ) {
    return this.apiCall('mapsAPI', name, ...args);
  }

  paymentProcessorAPI<N extends keyof APIEngines['paymentProcessorAPI'] & string>(
    name: N,
    ...args: Parameters<Operation<'paymentProcessorAPI', N>>
  ) {
    return this.apiCall('paymentProcessorAPI', name, ...args);
  }

  analyticsAPI<N extends keyof APIEngines['analyticsAPI'] & string>(
    name: N,
    ...args: Parameters<Operation<'analyticsAPI', N>>
  ) {
    return this.apiCall('analyticsAPI', name, ...args);
  }

  // ---------------------------------------------------------------- the service's web pages

  /** The service's host. In a browser that is the page's own. */
  getHost(): string {
    const configured = get<string>(this.getConfigManager()?.getConfig(), 'rareze.apiEndpoint');
    return (this.isMobilePlatform && configured) || getPageHost();
  }

  /** A link that leads back into the application. */
  buildHostURL({ path = '', practiceHandle }: { path?: string; practiceHandle?: string | null }): string {
    return `https://${this.getHost()}/r${practiceHandle ? `/${practiceHandle}` : ''}${path}`;
  }

  /**
   * Hands the person over to a page of the web UI, where the configuration says so for this component or the one
   * that is named. False: there is none, and the component shows its own.
   */
  switchToNuv(path: string, parameters?: object, component = this.getComponentName()): boolean {
    const pages = get<string[]>(this.getConfigManager()?.getConfig(), 'webUI.pages');
    const { mainApp } = globalThis as {
      mainApp?: { switchToNuv?(path: string, parameters?: object): unknown };
    };
    if (!mainApp?.switchToNuv || (pages && !pages.includes(component))) return false;
    void mainApp.switchToNuv(path, parameters);
    return true;
  }

  /** Shows a file that was asked for. Not once the person has gone on: it would open over something else. */
  async openFile(file: Parameters<typeof openFile>[0]): Promise<void> {
    if (!this.hasLeft()) await openFile(file);
  }

  // ---------------------------------------------------------------- reports

  /** Reports a fault to those who run the service. */
  airbrakeError(message: unknown, detail?: unknown): void {
    const fault = message instanceof Error ? message : detail;
    const text = message instanceof Error ? message.message : message;
    const report =
      isPlainObject(fault) && !instanceOf(fault, Error)
        ? { error: text, ...fault }
        : { error: fault, params: { message: text } };
    this.getApp()?.airbrakeNotify(report);
  }

  override componentDidCatch(error: Error, info: unknown): void {
    this.getApp()?.airbrakeNotify({ error, params: { info } });
  }

  // ---------------------------------------------------------------- analytics and session

  triggerAnalyticsEvent(event: AnalyticsEvent): unknown {
    try {
      const { trackEvent = false } = this.props as { trackEvent?: boolean };
      const { isPageTracking, ...complete } = completeAnalyticsEvent(
        { trackEvent, ...event },
        this.getNavigationService(),
        this.getStore(),
      );
      const analytics = this.getAPI()?.analyticsAPI;
      return isPageTracking ? analytics?.page?.(complete) : analytics?.event?.(complete);
    } catch (error) {
      this.airbrakeError('Analytics event track error', error);
      return undefined;
    }
  }

  triggerAnalyticsPage(event?: AnalyticsEvent): unknown {
    return this.triggerAnalyticsEvent({ isPageTracking: true, ...event });
  }

  /** Notes that someone has read a document with health information. */
  trackPHIAccess(record: unknown): void {
    try {
      const entity_type = getMetaEntityType(record);
      const entity_id = getMetaEntityId(record);
      if (!entity_type || !entity_id) return;
      // Without a current practice the call fails and is reported, so that no reading goes unnoted in silence.
      const practice_id = this.getStore(({ state, selectors }) => selectors.getCurrentPracticeID(state))!;
      // The call reports its own failure.
      Promise.resolve(this.rarezeAPI('trackPHIAccess', { entity_type, entity_id, practice_id })).catch(
        () => {},
      );
    } catch (error) {
      console.error('Could not track Darerorud event for PHI Access:', messageOf(error));
    }
  }

  userLogout(options: { confirmation?: boolean; loadPractice?: boolean; navigate?: boolean } = {}): unknown {
    const app = this.getApp();
    if (options.confirmation === false) return app?.logout(options);
    return app?.showConfirmModal({
      title: langTerm('logout'),
      message: langTerm('are_you_sure_you_want_to_log_out'),
      onConfirm: () => {
        giveUpEntries();
        app.logout(options);
      },
    });
  }

  triggerUserInteraction(): void {
    const app = this.getApp();
    if (!app) return;
    app._lastUserInteraction = Date.now();
    app.keepAliveHeartbeat(false);
  }
}
