import { capitalize, nextTick } from '@/utils';
import { ComponentNotices } from './component-notices';
import type { Closer } from './services';

export type AwaitingStates = Record<string, boolean>;

const awaitingKey = (name: string) => `awaiting${capitalize(name)}`;

/** Named actions, and the states that tell a person that something is under way. */
export class ComponentActions<P = {}, S = {}> extends ComponentNotices<P, S> {
  /** By an action's name: what takes the toast of its last failure away. */
  declare _failureToasts?: Record<string, Closer | undefined>;

  getAwaitingStates(): AwaitingStates {
    const keys = Object.entries(this.getState() as object).filter(([key]) => /^awaiting[A-Z]/.test(key));
    return Object.fromEntries(keys.map(([key, count]) => [key, Boolean(count)]));
  }

  isWaiting(...names: string[]): boolean {
    const states = this.getAwaitingStates();
    return names.length > 0
      ? names.some((name) => states[awaitingKey(name)])
      : Object.values(states).some(Boolean);
  }

  setAwaiting(name: string): void {
    const key = awaitingKey(name);
    const count = this.getComputedState(key);
    this.setComputedState(key, (typeof count === 'number' ? count : 0) + 1);
    const states = this.getAwaitingStates();
    this.callComputedCallback('onAwaitingStateChange', [{ ...states, [key]: false }, states, name]);
  }

  /** Lowers the count at once and draws a moment later, so that work that follows on doesn't flicker. */
  unsetAwating(name: string, milliseconds = 50): void {
    const key = awaitingKey(name);
    this._mergeState({ [key]: Math.max(0, Number(this.getComputedState(key) ?? 0) - 1) }, false);
    const states = this.getAwaitingStates();
    this.callComputedCallback('onAwaitingStateChange', [{ ...states, [key]: true }, states, name]);
    this.delay(() => this._redraw(), milliseconds, `_${key}ClearDelay`);
  }

  /** As a child's `onAwaitingStateChange`: this component waits while the child does. */
  proxyAwaitingStates(_previous: AwaitingStates, current: AwaitingStates, name: string): void {
    if (current[awaitingKey(name)]) this.setAwaiting(name);
    else this.unsetAwating(name, 0);
  }

  async waitOn<T>(name: string, fn: () => T | PromiseLike<T>): Promise<T> {
    return nextTick(async () => {
      this.setAwaiting(name);
      try {
        return await fn.call(this);
      } finally {
        this.unsetAwating(name);
      }
    });
  }

  /** Until an attempt at the action of that name that begins later succeeds. */
  showFailure(name: string, error: unknown): void {
    this._failureToasts = { ...this._failureToasts, [name]: this.showToastError(error) };
  }

  /** Runs the method called name + "Action". A failure is shown, and reaches the caller too. */
  async runAction<T = unknown>(
    action: string | { name: string; awaiting?: string },
    ...args: unknown[]
  ): Promise<T> {
    const { name, awaiting = 'data' } = typeof action === 'string' ? { name: action } : action;
    const method = Reflect.get(this, `${name}Action`);
    if (typeof method !== 'function') {
      console.warn(`Action [${name}] does not exist. Ignoring.`);
      return Promise.reject();
    }
    this.setAwaiting(awaiting);
    // Read now: what fails beside this attempt is not made good by it.
    const closeEarlierFailure = this._failureToasts?.[name];
    try {
      const result = await method.call(this, ...args);
      closeEarlierFailure?.();
      this.triggerAnalyticsEvent({ action: 'succeeded', actionTarget: name, targetType: 'action' });
      return result;
    } catch (error) {
      this.showFailure(name, error);
      this.triggerAnalyticsEvent({ action: 'failed', actionTarget: name, targetType: 'action' });
      throw error;
    } finally {
      this.unsetAwating(awaiting);
    }
  }

  runNamedAction<T = unknown>(name: string, ...args: unknown[]): Promise<T> {
    return this.runAction({ name, awaiting: name }, ...args);
  }

  runDataAction<T = unknown>(name: string, ...args: unknown[]): Promise<T> {
    return this.runAction({ name, awaiting: 'data' }, ...args);
  }

  runTransitionAction<T = unknown>(name: string, ...args: unknown[]): Promise<T> {
    return this.runAction({ name, awaiting: 'transition' }, ...args);
  }
}
