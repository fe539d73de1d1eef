import { capitalize, nextTick } from '@/utils';
import { ComponentNotices } from './component-notices';

export type AwaitingStates = Record<string, boolean>;

/** A component's members. Written out, so that the compiler also finds them on a component that is still being defined. */
type MembersOf<T> = { [K in keyof T]: T[K] };

/** The method "saveCardAction" is the action "saveCard". */
type ActionName<T> = { [K in keyof T]: K extends `${infer N}Action` ? N : never }[keyof T];

type ActionOf<T, N extends string> = T[`${N}Action` & keyof T];

type ActionArguments<T, N extends string> = ActionOf<T, N> extends (...args: infer A) => unknown ? A : never;

type ActionAnswer<T, N extends string> =
  ActionOf<T, N> extends (...args: never[]) => infer R ? Promise<Awaited<R>> : never;

const awaitingKey = (name: string) => `awaiting${capitalize(name)}`;

/** Named actions, and the states that tell a person that something is under way. */
export class ComponentActions<P = {}, S = {}> extends ComponentNotices<P, S> {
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

  /** Runs the component's method called name + "Action". A failure is shown, and reaches the caller too. */
  runAction<T, N extends ActionName<T>>(
    this: MembersOf<T>,
    action: N | { name: N; awaiting?: string },
    ...args: ActionArguments<T, N>
  ): ActionAnswer<T, N>;
  runAction(action: string | { name: string; awaiting?: string }, ...args: unknown[]): Promise<unknown> {
    return this.runComputedAction(action, ...args);
  }

  runNamedAction<T, N extends ActionName<T>>(
    this: MembersOf<T>,
    name: N,
    ...args: ActionArguments<T, N>
  ): ActionAnswer<T, N>;
  runNamedAction(name: string, ...args: unknown[]): Promise<unknown> {
    return this.runComputedAction({ name, awaiting: name }, ...args);
  }

  runDataAction<T, N extends ActionName<T>>(
    this: MembersOf<T>,
    name: N,
    ...args: ActionArguments<T, N>
  ): ActionAnswer<T, N>;
  runDataAction(name: string, ...args: unknown[]): Promise<unknown> {
    return this.runComputedAction({ name, awaiting: 'data' }, ...args);
  }

  runTransitionAction<T, N extends ActionName<T>>(
    this: MembersOf<T>,
    name: N,
    ...args: ActionArguments<T, N>
  ): ActionAnswer<T, N>;
  runTransitionAction(name: string, ...args: unknown[]): Promise<unknown> {
    return this.runComputedAction({ name, awaiting: 'transition' }, ...args);
  }

  /** As `runAction`, which goes through here, for a name that is put together at run time. */
  runComputedAction(
    action: string | { name: string; awaiting?: string },
    ...args: unknown[]
  ): Promise<unknown> {
    const { name, awaiting = 'data' } = typeof action === 'string' ? { name: action } : action;
    const method = Reflect.get(this, `${name}Action`);
    if (typeof method !== 'function') {
      console.warn(`Action [${name}] does not exist. Ignoring.`);
      return Promise.reject();
    }
    const report = (outcome: string) =>
      this.triggerAnalyticsEvent({ action: outcome, actionTarget: name, targetType: 'action' });
    const run = async () => {
      this.setAwaiting(awaiting);
      try {
        const result = await method.call(this, ...args);
        report('succeeded');
        return result;
      } catch (error) {
        report('failed');
        throw error;
      } finally {
        this.unsetAwating(awaiting);
      }
    };
    return this.attempt(name, run, args);
  }
}
