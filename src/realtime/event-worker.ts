import type { Channel, ChannelClient } from '@/platform';
import type { DataStore, DataStoreContext, SignIn } from '@/store';
import { defineROProperty, isPromise } from '@/utils';
import type { ChannelApplication } from './application';

export interface EventOptions<Payload> {
  /** Of the events with the same key within the window, only the last is handled. */
  preventDuplicates?(payload: Payload): string;
  duplicatesWindowMS?: number;
}

const DEFAULT_WINDOW_MS = 250;

type Line = Map<unknown, Promise<unknown>>;

/** Makes the promise the last in the line of that key, until it is fulfilled. */
function hold(line: Line, key: unknown, promise: Promise<unknown> | undefined): void {
  if (!promise) return;
  line.set(key, promise);
  void promise.then(() => line.get(key) === promise && line.delete(key));
}

/** Turns the events of one channel into calls of its methods. */
export class EventWorker {
  declare readonly _channel: Channel;
  declare readonly _channelName: string;
  declare readonly _pusher: ChannelClient;
  declare readonly _app: ChannelApplication;
  declare readonly _delayCache: Map<string, ReturnType<typeof setTimeout>>;
  /** What the handler of each event name has promised last, until that is done. */
  readonly #unfinished: Line = new Map();
  /** The last event about each subject, until its handler is called. */
  readonly #notBegun: Line = new Map();

  constructor(channel: Channel, channelName: string, pusher: ChannelClient, app: ChannelApplication) {
    for (const [name, value] of Object.entries({ channel, pusher, app })) {
      if (!value) throw new TypeError(`"${name}" argument required to create a PusherChannel instance`);
    }
    defineROProperty(this, '_channel', channel);
    defineROProperty(this, '_channelName', channelName);
    defineROProperty(this, '_pusher', pusher);
    defineROProperty(this, '_app', app);
    defineROProperty(this, '_delayCache', new Map());
  }

  start(): void {}
  stop(): void {}

  getApp<T>(fn: (context: { app: ChannelApplication }) => T): T {
    return fn.call(this._app, { app: this._app });
  }

  getStore(): DataStore;
  getStore<T>(fn: (this: DataStore, context: DataStoreContext) => T): T;
  getStore(fn?: (this: DataStore, context: DataStoreContext) => unknown): unknown {
    const { store } = this._app;
    return fn ? store.storeOperation(fn) : store;
  }

  /** Runs the function after the time, unless another call with the same key or a sign-out comes before that. */
  delayWithKey(fn: () => unknown, key: string, milliseconds?: number): void {
    const { signIn } = this.getStore();
    this.cancelDelay(key);
    const timer = setTimeout(() => {
      this._delayCache.delete(key);
      if (!signIn.hasEnded) fn();
    }, milliseconds || DEFAULT_WINDOW_MS);
    this._delayCache.set(key, timer);
  }

  cancelDelay(key: string): void {
    clearTimeout(this._delayCache.get(key));
    this._delayCache.delete(key);
  }

  /** The signed-in account. */
  getAccountID(): number | null {
    return this.getStore(({ state, selectors }) => selectors.getMasterUserID(state));
  }

  /** What has to be over before the event can be handled. */
  protected getObstacle(_payload: object): Promise<unknown> | undefined {
    return undefined;
  }

  /** What the event is about. Events about one thing keep their order, whatever their names. */
  protected getSubject(_payload: object): unknown {
    return undefined;
  }

  /**
   * Has the method called for each event of that name, once what the call before has promised is settled. Of the events
   * that come meanwhile, none waits for another, unless both are about one subject.
   */
  createEventBinding<Payload extends object>(
    eventName: string,
    handler: (payload: Payload, info: { transactionID: string }) => unknown,
    { preventDuplicates, duplicatesWindowMS }: EventOptions<Payload> = {},
  ): void {
    const handle = (payload: Payload, signIn: SignIn) => {
      if (signIn.hasEnded) return undefined;
      const transactionID = `${Date.now()}-${String(Math.random()).slice(2).padEnd(16, '0').slice(0, 16)}`;
      const fail = (error: unknown) =>
        console.error(`Completed websocket transaction [${transactionID}] - ${eventName}: Error:`, { error });
      try {
        const result = handler.call(this, payload, { transactionID });
        return isPromise(result) ? result.catch(fail) : undefined;
      } catch (error) {
        fail(error);
        return undefined;
      }
    };

    const queue = (payload: Payload) => {
      const { signIn } = this.getStore();
      const subject = this.getSubject(payload);
      const ahead = [this.#unfinished.get(eventName), this.#notBegun.get(subject)].filter(Boolean);
      const begin = () => hold(this.#unfinished, eventName, handle(payload, signIn));
      if (ahead.length === 0 && !this.getObstacle(payload)) {
        begin();
        return;
      }
      // The obstacle is asked for last: an event ahead may have raised one.
      const turn = Promise.all(ahead).then(() => Promise.allSettled([this.getObstacle(payload)]));
      void turn.then(begin);
      if (subject !== undefined) hold(this.#notBegun, subject, turn);
    };

    this._channel.bind(eventName, (data: Payload | undefined) => {
      // A channel may speak a moment longer than its person is signed in.
      if (!this.getAccountID()) return;
      const payload = data ?? ({} as Payload);
      if (!preventDuplicates) queue(payload);
      else this.delayWithKey(() => queue(payload), preventDuplicates(payload), duplicatesWindowMS);
    });
  }
}
