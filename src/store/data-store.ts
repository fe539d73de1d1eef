import { applyMiddleware, type Middleware } from 'redux';
import { isDebugMode } from '@/platform';
import { createResolvable, get, type Resolvable } from '@/utils';
import { buildStore, type Container, type MultiDispatchPayload } from './build-store';
import { withoutSecrets } from './secrets';
import type { At } from './selector';
import { SignIn } from './sign-in';
import {
  type Selectors,
  type StoreActions,
  type StorePayload,
  type StoreState,
  selectors,
  template,
} from './state';
import type { StoreAction } from './template';

/** Called after the state changed, with the store as its receiver. */
export type Subscriber = (this: DataStore, state: StoreState, previous: StoreState, store: DataStore) => void;

/** Settles when the subscribers have been told; null when there was nothing to tell. */
export type Told = Promise<void> | null;

export interface Resolve {
  /** The value at a dotted path of the state. */
  <Path extends string>(path: Path): At<StoreState, Path> | undefined;
  <Path extends string, Fallback>(
    path: Path,
    fallback: Fallback,
    state?: StoreState,
  ): unknown extends At<StoreState, Path> ? unknown : NonNullable<At<StoreState, Path>> | Fallback;
}

/** What an operation on the store is given. */
export interface StoreContext {
  store: DataStore;
  resolve: Resolve;
  dispatch(action: StoreAction): Promise<void>;
  /** Dispatches a list of actions, or the actions of a `reset`, a `set` and an `update` tree. */
  multiDispatch(
    payload: readonly StoreAction[] | { reset?: StorePayload; set?: StorePayload; update?: StorePayload },
  ): Told;
  multiDispatchUpdate(tree: StorePayload): Told;
  multiDispatchSet(tree: StorePayload): Told;
  multiDispatchReset(tree: StorePayload): Told;
  actions: StoreActions;
  /** The state when the operation began: later changes are in `store.getState()`. */
  state: StoreState;
  selectors: Selectors;
  /** The promise of the notification that is due, if one is. */
  finalizeDispatch(): Told;
}

export interface DataStoreOptions {
  template?: { template: typeof template; selectors: Selectors };
  middleware?: Middleware[];
  /** Records every action, so that a developer's session can be replayed. */
  debug?: boolean;
}

/** Changes that follow each other within this time are told together. */
const NOTIFICATION_DELAY_MS = 5;
/** A steady stream of changes is told in steps of this length: the screen must not stand still. */
const LONGEST_SILENCE_MS = 50;
/** As many as a fault report carries. Actions hold whole answers of the service, and a working day has thousands. */
const RECORDED_ACTIONS = 100;

/** The application's one store: its state, its changes and those who follow them. */
export class DataStore {
  static readonly template = { template, selectors };

  readonly store: Container<typeof template>;
  readonly actions: StoreActions;
  readonly selectors: Selectors;
  subscribers: Subscriber[] = [];
  /** What belongs to the person who is signed in, or about to be. */
  signIn = new SignIn();
  #recorded: StoreAction[] = [];
  #frozen = false;
  #timer: ReturnType<typeof setTimeout> | null = null;
  /** When the first change came that wasn't told yet. */
  #silentSince = 0;
  #told: Resolvable<void> | null = null;
  #previous: StoreState;

  constructor({
    template: model = DataStore.template,
    middleware = [],
    debug = isDebugMode(),
  }: DataStoreOptions = {}) {
    const record: Middleware = () => (next) => (action) => {
      this.#recorded.push(withoutSecrets(action as StoreAction, this.store.pathOf(action as StoreAction)));
      if (!debug && this.#recorded.length > RECORDED_ACTIONS) this.#recorded.shift();
      return next(action);
    };
    this.store = buildStore(model.template, applyMiddleware(record, ...middleware));
    this.actions = this.store.actions;
    this.selectors = model.selectors;
    this.#previous = this.store.getState();
    this.store.subscribe(() => {
      if (this.#timer === null) this.#silentSince = performance.now();
      else if (performance.now() - this.#silentSince >= LONGEST_SILENCE_MS) return;
      else clearTimeout(this.#timer);
      this.#timer = setTimeout(() => this.#notify(), NOTIFICATION_DELAY_MS);
    });
  }

  /** The latest actions, without passwords and cards. In debug mode all since the last reset: `multiDispatch` replays them. */
  get recordedActions(): StoreAction[] {
    return this.#recorded;
  }

  set recordedActions(actions: StoreAction[]) {
    this.#recorded = actions;
  }

  getState = (): StoreState => this.store.getState();

  resolve: Resolve = (path: string, fallback?: unknown, state: StoreState = this.getState()) =>
    get(state, path, fallback);

  dispatch = (action: StoreAction): Promise<void> => {
    this.store.dispatch(action);
    return this.#promise();
  };

  multiDispatch: StoreContext['multiDispatch'] = (payload) => {
    this.store.multiDispatch(payload as MultiDispatchPayload);
    if (this.#timer !== null) return this.#promise();
    this.#settle();
    return null;
  };

  multiDispatchUpdate = (update: StorePayload): Told => this.multiDispatch({ update });
  multiDispatchSet = (set: StorePayload): Told => this.multiDispatch({ set });
  multiDispatchReset = (reset: StorePayload): Told => this.multiDispatch({ reset });

  finalizeDispatch = (): Told => this.#told;

  /** Adds a subscriber and answers the function that takes it away again. */
  subscribe(subscriber: Subscriber): () => void {
    this.subscribers.push(subscriber);
    return () => {
      const index = this.subscribers.indexOf(subscriber);
      if (index !== -1) this.subscribers.splice(index, 1);
    };
  }

  /** Subscribers hear of nothing until `unfreeze`, which tells them nothing by itself. */
  freeze(): void {
    this.#frozen = true;
  }

  unfreeze(): void {
    this.#frozen = false;
  }

  storeOperation<R, Extra extends object = object>(
    operation: (this: DataStore, context: Omit<StoreContext, keyof Extra> & Extra) => R,
    extra?: Extra,
  ): R {
    const { resolve, dispatch, multiDispatch, multiDispatchUpdate, multiDispatchSet, multiDispatchReset } =
      this;
    const context: StoreContext = {
      store: this,
      resolve,
      dispatch,
      multiDispatch,
      multiDispatchUpdate,
      multiDispatchSet,
      multiDispatchReset,
      actions: this.actions,
      state: this.getState(),
      selectors: this.selectors,
      finalizeDispatch: this.finalizeDispatch,
    };
    return operation.call(this, Object.assign(context, extra));
  }

  /** Ends this sign-in with all that belongs to it, and begins an empty one for the next person. */
  endSignIn(): void {
    this.signIn.hasEnded = true;
    this.signIn = new SignIn();
  }

  /** Everything back to its initial value, and an empty record of actions. */
  resetState(): void {
    this.dispatch(this.actions.resetData());
    this.dispatch(this.actions.resetUI());
    this.recordedActions = [];
  }

  #promise(): Promise<void> {
    this.#told ??= createResolvable();
    return this.#told;
  }

  #settle(): void {
    this.#told?.resolve();
    this.#told = null;
  }

  #notify(): void {
    const state = this.getState();
    this.#timer = null;
    for (const subscriber of this.#frozen ? [] : [...this.subscribers]) {
      try {
        subscriber.call(this, state, this.#previous, this);
      } catch (error) {
        console.error('A store subscriber failed:', error);
      }
    }
    this.#previous = state;
    this.#settle();
  }
}
