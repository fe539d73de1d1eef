import type { AnalyticsEvent } from '@/framework';
import { addPendingUnloadTask, device, removePendingUnloadTask } from '@/platform';
import { createResolvable, digest, noe, now, parseURIParts, type Resolvable, toQueryString } from '@/utils';
import { APIEngine } from './engine';

interface QueuedEvent {
  name: string;
  eventData: AnalyticsEvent;
  /** Milliseconds since the epoch. */
  timestamp: number;
  /** The whole configuration at that time, with the page and the intent. */
  config: object | undefined;
}

/** Takes a batch of events to where they are counted. */
export type AnalyticsSink = (events: QueuedEvent[]) => Promise<unknown>;

interface Batch {
  events: QueuedEvent[];
  sent: Resolvable<unknown[]>;
}

/** A tracker that the page around the application may bring along. */
interface HostTracker {
  track(action: string | undefined, properties: object): unknown;
  screen(page: string | undefined, properties: object): unknown;
}

const getTracker = () => (globalThis as { rarezeTracker?: HostTracker }).rarezeTracker;

const FLUSH_DELAY = 2500;
/** So many events are sent at once. */
const BATCH_SIZE = 20;

/** Collects what people do, and hands it on in batches. */
export class AnalyticsAPIEngine extends APIEngine {
  /** Nothing leaves the device unless a deployment puts a sink here. */
  readonly sinks: AnalyticsSink[] = [];
  private batch: Batch | undefined;
  private readonly unsettled = new Set<Promise<unknown>>();
  private timer: ReturnType<typeof setTimeout> | undefined;
  private lastScreen = '';
  private facts = { uniqueID: '', systemName: '', systemVersion: '', model: '' };

  override async start(): Promise<void> {
    await super.start();
    this.facts = {
      uniqueID: await device.getUniqueID(),
      systemName: await device.getSystemName(),
      systemVersion: await device.getSystemVersion(),
      model: await device.getModel(),
    };
  }

  getDeviceUniqueID = () => this.facts.uniqueID;
  getDeviceSystemName = () => this.facts.systemName;
  getDeviceSystemVersion = () => this.facts.systemVersion;
  getDeviceModel = () => this.facts.model;
  getDeviceUserAgent = () => device.getUserAgent();

  /** Tells devices apart without naming them. */
  getObfuscatedDeviceID = () => digest(this.getDeviceUniqueID()).toUpperCase();

  /** The page as an address of the service, and the link that has opened the application. */
  getLocationInfo() {
    const location = parseURIParts(this.getConfigValue<string>('rareze.apiEndpoint'));
    const page = ['navigation.flow', 'navigation.page'].map((name) => this.getConfigValue(name, ''));
    const pathname = `/r/${page.filter(Boolean).join('/')}`;
    const link = this.getConfigValue<string>('app.intentURI');
    return {
      location: { ...location, pathname, href: location.origin + pathname + toQueryString(location.params) },
      referrer: link ? parseURIParts(link) : null,
    };
  }

  getBrowserInfo() {
    const { systemName: name, systemVersion } = this.facts;
    return { name, fullVersion: systemVersion, majorVersion: systemVersion };
  }

  generateEventName({ area, actionTarget, action, role, targetType, targetName }: AnalyticsEvent): string {
    const who = role ? String(role).toLowerCase() : 'unknown';
    return [area, actionTarget, action, who, targetType, targetName].map((part) => part ?? '').join(':');
  }

  /** Queues an event. The answer settles when its batch was sent. */
  event(eventData: AnalyticsEvent | null | undefined): Promise<unknown[]> | undefined {
    if (!eventData) return undefined;
    this.batch ??= this.openBatch();
    const { events, sent } = this.batch;
    const name = this.generateEventName(eventData);
    // A changed configuration is a new record, so this one stays as it was.
    events.push({ name, eventData, timestamp: now(), config: this.host.getConfigManager()?.getConfig() });
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.flush(), events.length >= BATCH_SIZE ? 0 : FLUSH_DELAY);
    if (eventData.trackEvent) {
      const { action, actionTarget, targetType } = eventData;
      getTracker()?.track(action, { name, timestamp: now(), action, actionTarget, targetType });
    }
    return sent;
  }

  private openBatch(): Batch {
    const sent = createResolvable<unknown[]>();
    // A lost batch is no fault.
    sent.catch(() => undefined);
    this.unsettled.add(sent);
    if (this.sinks.length > 0) addPendingUnloadTask(sent);
    return { events: [], sent };
  }

  /** Sends what is queued at once. Settles when everything on its way has arrived. */
  flushEventQueue(): Promise<unknown> {
    this.flush();
    return Promise.all(this.unsettled);
  }

  private flush(): void {
    clearTimeout(this.timer);
    if (!this.batch) return;
    const { events, sent } = this.batch;
    this.batch = undefined;
    Promise.all(this.sinks.map((send) => send(events)))
      .finally(() => {
        removePendingUnloadTask(sent);
        this.unsettled.delete(sent);
      })
      .then(sent.resolve, sent.reject);
  }

  /** Tells the page's tracker of another screen; the same one again is no news. */
  page({ flow, page, area, areaMode, areaSubMode, title }: AnalyticsEvent): void {
    const tracker = getTracker();
    const screen = JSON.stringify([
      flow,
      page,
      area,
      noe(areaMode) ? '' : areaMode,
      noe(areaSubMode) ? '' : areaSubMode,
    ]);
    if (!tracker || screen === this.lastScreen) return;
    this.lastScreen = screen;
    tracker.screen(page as string | undefined, { title, areaMode, areaSubMode, flow });
  }
}
