/*
 * Passes one document event to the registered component actions and answers false when its default
 * has been prevented. The groups with actions for the event's type share a single wrapper around
 * it, because the loops must read back from that wrapper whether a callback has stopped the event.
 */
import type { EventActionGroup } from '@/framework';

export interface SpecializedEvent extends Event {
  readonly propagationStopped: boolean;
  readonly immediatePropagationStopped: boolean;
}

/** The event, which also remembers whether it was stopped. */
function specializeEvent<E extends Event>(nativeEvent: E): E & SpecializedEvent {
  const own: Record<PropertyKey, unknown> = {
    defaultPrevented: nativeEvent.defaultPrevented,
    propagationStopped: false,
    immediatePropagationStopped: false,
    preventDefault() {
      own.defaultPrevented = true;
      nativeEvent.preventDefault();
    },
    stopPropagation() {
      own.propagationStopped = true;
      nativeEvent.stopPropagation();
    },
    stopImmediatePropagation() {
      own.immediatePropagationStopped = true;
      nativeEvent.stopImmediatePropagation();
    },
  };
  // Native getters and methods throw when their receiver is a proxy, so both are run against the
  // real event.
  return new Proxy(nativeEvent, {
    get(_, name) {
      if (name in own) return own[name];
      const value = Reflect.get(nativeEvent, name, nativeEvent);
      return typeof value === 'function' ? value.bind(nativeEvent) : value;
    },
  }) as E & SpecializedEvent;
}

/** Hands a document event to the components that registered for its type, the newest first. */
export function triggerGlobalEventActions(
  groups: readonly EventActionGroup[],
  { nativeEvent }: { nativeEvent: Event },
  wrap: (event: Event) => SpecializedEvent = specializeEvent,
): false | undefined {
  // The filter makes a new array, so the sort leaves the caller's groups as they were. Orders 1, 3
  // and 2 run as 3, 2, 1.
  const concerned = groups
    .filter(({ actions }) => actions[nativeEvent.type])
    .sort((a, b) => b._order - a._order);
  if (concerned.length === 0) return undefined;
  const event = wrap(nativeEvent);
  for (const { actions } of concerned) {
    if (event.propagationStopped) break;
    for (const { callback } of actions[event.type]!) {
      if (typeof callback === 'function')
        (callback as (event: { nativeEvent: Event }) => unknown)({ nativeEvent: event });
      if (event.immediatePropagationStopped) break;
    }
  }
  // With the default wrapper this is also false when the default was prevented before the first
  // callback ran.
  return event.defaultPrevented ? false : undefined;
}
