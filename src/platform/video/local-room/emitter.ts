import { createSignal, type Signal } from '../../signal';

/** Events by name, each with its list of arguments. */
export class Emitter<Events extends Record<string, unknown[]>> {
  readonly #signals: { [E in keyof Events]?: Signal<Events[E]> } = {};

  /** Answers the function that ends the listening. */
  on<E extends keyof Events>(event: E, listener: (...args: Events[E]) => void): () => void {
    this.#signals[event] ??= createSignal();
    return this.#signals[event].add((args) => listener(...args));
  }

  emit<E extends keyof Events>(event: E, ...args: Events[E]): void {
    this.#signals[event]?.emit(args);
  }
}
