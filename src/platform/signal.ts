export interface Signal<T> {
  /** Answers the function that takes the listener away again. */
  add(listener: (value: T) => void): () => void;
  emit(value: T): void;
}

/** A list of listeners. `connect` runs with the first one and answers how to disconnect after the last. */
export function createSignal<T>(connect?: (emit: (value: T) => void) => (() => void) | undefined): Signal<T> {
  const listeners = new Set<{ call: (value: T) => void }>();
  let disconnect: (() => void) | undefined;

  const emit = (value: T) => {
    for (const listener of [...listeners]) {
      try {
        listener.call(value);
      } catch (error) {
        console.error('A platform listener failed:', error);
      }
    }
  };

  return {
    emit,
    add(call) {
      const listener = { call };
      if (listeners.size === 0) disconnect = connect?.(emit);
      listeners.add(listener);
      return () => {
        if (!listeners.delete(listener) || listeners.size > 0) return;
        disconnect?.();
        disconnect = undefined;
      };
    },
  };
}

/** Listens to events of a target that may be missing, as in plain Node. */
export function listen(
  target: EventTarget | null | undefined,
  names: string,
  listener: (event: Event) => void,
  options?: AddEventListenerOptions,
): () => void {
  const list = names.split(' ');
  for (const name of list) target?.addEventListener(name, listener, options);
  return () => {
    for (const name of list) target?.removeEventListener(name, listener, options);
  };
}
