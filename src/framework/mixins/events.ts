import { mixinFactory } from '../base';

export type Listener = (...args: never[]) => unknown;

/** Whatever takes events by name: a component with this mixin, or an object with the same operations. */
export interface Emitter {
  on(eventName: string, listener: Listener): unknown;
  off(eventName: string, listener: Listener): unknown;
  emit(eventName: string, ...args: unknown[]): unknown;
}

export interface EventAddress {
  eventName: string;
  target?: Emitter;
}

interface Subscription {
  readonly eventName: string;
  readonly callback: Listener;
  readonly target: Emitter;
}

/** What each component has begun to listen to, at itself or elsewhere, in that order. */
const subscriptions = new WeakMap<object, readonly Subscription[]>();

/** Makes a component an emitter of named events. All that it listens to itself ends when it unmounts. */
export const Events = mixinFactory(
  'Events',
  ({ Parent }) =>
    class Events extends Parent {
      override componentUnmounting() {
        this.off();
        super.componentUnmounting();
      }

      /** Where events of that name go to and come from. */
      eventsGetTarget(_eventName: string): Emitter {
        return this;
      }

      _getEventNameAndTarget(address: string | EventAddress): Required<EventAddress> {
        const { eventName, target }: EventAddress =
          typeof address === 'string' ? { eventName: address } : address;
        return { eventName, target: target ?? this.eventsGetTarget(eventName) };
      }

      /** Answers whether anybody listened. */
      emit(address: string | EventAddress, ...args: unknown[]): boolean {
        const { eventName, target } = this._getEventNameAndTarget(address);
        if (target !== this) return Boolean(target.emit(eventName, ...args));
        const listening = (subscriptions.get(this) ?? []).filter(
          (entry) => entry.target === this && entry.eventName === eventName,
        );
        for (const { callback } of listening) {
          try {
            (callback as (...args: unknown[]) => unknown).apply(this, args);
          } catch (error) {
            // A failing listener must not keep the event from the other listeners.
            console.error(`A listener of "${eventName}" failed:`, error);
            this.airbrakeError(`A listener of "${eventName}" failed`, error);
          }
        }
        return listening.length > 0;
      }

      on(eventName: string, callback: Listener, target = this.eventsGetTarget(eventName)): void {
        subscriptions.set(this, [...(subscriptions.get(this) ?? []), { eventName, callback, target }]);
        if (target !== this) target.on(eventName, callback);
      }

      /** Ends what `on` has begun: all of it, or what has that name, that listener and that target. */
      off(eventName?: string, callback?: Listener, target?: Emitter): void {
        const isMeant = (entry: Subscription) =>
          entry.eventName === (eventName ?? entry.eventName) &&
          entry.callback === (callback ?? entry.callback) &&
          entry.target === (target ?? entry.target);
        const entries = subscriptions.get(this) ?? [];
        subscriptions.set(
          this,
          entries.filter((entry) => !isMeant(entry)),
        );
        for (const entry of entries) {
          if (entry.target !== this && isMeant(entry)) entry.target.off(entry.eventName, entry.callback);
        }
      }
    },
);
