/** Work that runs later: it can be awaited, taken back, or settled early. */
export type Delay<T = unknown> = Promise<T> & {
  /** Takes the delay back. A promise of it never settles. */
  cancel(): void;
  /** Settles it now, without running the function. */
  resolve(value: T): void;
  pending(): boolean;
};

export class Delays {
  private readonly running = new Map<string | symbol, Delay>();

  /** Runs the function after the time. A later call under the same id takes the place of a pending one. */
  start<T>(fn: (() => T | PromiseLike<T>) | null | undefined, milliseconds = 0, id?: string): Delay<T> {
    const key = id ?? Symbol();
    this.clear(key);
    let settle!: (value: T | PromiseLike<T>) => void;
    let timer: ReturnType<typeof setTimeout>;
    const promise = new Promise<T>((resolve, reject) => {
      settle = (value) => resolve(value);
      timer = setTimeout(() => {
        cancel();
        try {
          resolve(fn?.() as T);
        } catch (error) {
          reject(error);
        }
      }, milliseconds);
    });
    const pending = () => this.running.get(key) === delay;
    const cancel = () => {
      clearTimeout(timer);
      if (pending()) this.running.delete(key);
    };
    const resolve = (value: T) => {
      cancel();
      settle(value);
    };
    const delay: Delay<T> = Object.assign(promise, { cancel, resolve, pending });
    this.running.set(key, delay as Delay);
    return delay;
  }

  clear(id: string | symbol): void {
    this.running.get(id)?.cancel();
  }

  clearAll(): void {
    for (const delay of [...this.running.values()]) delay.cancel();
  }
}
