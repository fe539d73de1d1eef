/*
 * Keeps listeners by event name and calls them in the order they were added; one that throws is
 * logged and doesn't stop the rest.
 */
import type { Emitter, Listener } from '@/framework';

/** Tells of each change of pages: "push", "pop", "reset", "staying", "aborted", "popLimit" and "pushLimit". */
export class RouteEvents implements Emitter {
  readonly #listeners = new Map<string, readonly Listener[]>();

  on(eventName: string, listener: Listener): void {
    // A new array each time, so an emit already running goes on with the list it started with.
    this.#listeners.set(eventName, [...(this.#listeners.get(eventName) ?? []), listener]);
  }

  off(eventName: string, listener: Listener): void {
    // Drops every entry of a listener that was added twice.
    const others = (this.#listeners.get(eventName) ?? []).filter((other) => other !== listener);
    this.#listeners.set(eventName, others);
  }

  emit(eventName: string, ...args: unknown[]): void {
    for (const listener of this.#listeners.get(eventName) ?? []) {
      try {
        (listener as (...args: unknown[]) => unknown)(...args);
      } catch (error) {
        console.error(`A listener of "${eventName}" failed:`, error);
      }
    }
  }
}
