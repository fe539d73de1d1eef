import { MainEngine, withRoutes } from './engines';
import { AnalyticsAPIEngine } from './engines/analytics-engine';
import { MapsAPIEngine } from './engines/maps-engine';
import { PaymentProcessorAPIEngine } from './engines/payment-engine';
import type { APIHost } from './host';
import { mainRoutes } from './routes';
import { VozezaAPIEngine } from './vault';

/** The client of the main service: `rarezeAPI.getVisit({ visitID })`. */
export const RarezeAPIEngine = withRoutes(MainEngine, mainRoutes);
export type RarezeAPIEngine = InstanceType<typeof RarezeAPIEngine>;

/** The one road from the application to its outside services. */
export class API {
  readonly vozezaAPI: VozezaAPIEngine;
  readonly mapsAPI: MapsAPIEngine;
  readonly paymentProcessorAPI: PaymentProcessorAPIEngine;
  readonly rarezeAPI: RarezeAPIEngine;
  readonly analyticsAPI: AnalyticsAPIEngine;
  private started: Promise<void> | undefined;

  constructor(host: APIHost) {
    this.vozezaAPI = new VozezaAPIEngine(host);
    this.mapsAPI = new MapsAPIEngine(host);
    this.paymentProcessorAPI = new PaymentProcessorAPIEngine(host);
    this.rarezeAPI = new RarezeAPIEngine(host);
    this.analyticsAPI = new AnalyticsAPIEngine(host);
  }

  private get engines() {
    return [this.vozezaAPI, this.mapsAPI, this.paymentProcessorAPI, this.rarezeAPI, this.analyticsAPI];
  }

  /** Once; a failed start may be tried again. */
  start(): Promise<void> {
    this.started ??= this.startEngines().catch((error) => {
      this.started = undefined;
      throw error;
    });
    return this.started;
  }

  private async startEngines(): Promise<void> {
    for (const engine of this.engines) await engine.start();
  }

  async stop(): Promise<void> {
    for (const engine of this.engines) await engine.stop();
  }

  /** Takes away the session, the practice and the error handlers. */
  resetState(): void {
    this.vozezaAPI.resetState();
    this.rarezeAPI.resetState();
  }
}
