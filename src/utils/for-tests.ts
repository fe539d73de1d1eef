type Parts<T> = T extends (...args: never[]) => unknown
  ? (...args: never[]) => unknown
  : T extends object
    ? { [K in keyof T]?: Parts<T[K]> }
    : T;

/** Stands in a test for a large thing of which the code under test needs these parts only. */
export const standIn = <T>(parts: NoInfer<Parts<T>>): T => parts as T;
