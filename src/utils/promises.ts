export type Resolvable<T = void> = Promise<T> & {
  resolve(value: T | PromiseLike<T>): void;
  reject(error: unknown): void;
  readonly pending: boolean;
};

/** A promise that is settled from outside. */
export function createResolvable<T = void>(): Resolvable<T> {
  let resolve!: (value: T | PromiseLike<T>) => void;
  let reject!: (error: unknown) => void;
  let pending = true;
  const promise = new Promise<T>((yes, no) => {
    resolve = yes;
    reject = no;
  });
  return Object.defineProperties(promise, {
    resolve: {
      value: (value: T | PromiseLike<T>) => {
        pending = false;
        resolve(value);
      },
    },
    reject: {
      value: (error: unknown) => {
        pending = false;
        reject(error);
      },
    },
    pending: { get: () => pending },
  }) as Resolvable<T>;
}

/** Runs the function on the next turn and answers with its result. */
export function nextTick<T>(fn?: () => T | PromiseLike<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    setTimeout(() => {
      try {
        resolve(fn?.() as T);
      } catch (error) {
        reject(error);
      }
    }, 0);
  });
}

export const sleep = (milliseconds: number) =>
  new Promise<void>((resolve) => setTimeout(resolve, milliseconds));
