/**
 * What belongs to one person's stay in the application, from one sign-out to the next. The store has a new one as soon
 * as a sign-out begins. The old one lives on with the last saves that hold it, and goes with them.
 */
export class SignIn {
  /** True once the person has signed out: answers that are still on their way for them are dropped. */
  hasEnded = false;
  readonly #own = new Map<() => object, object>();

  /** What the function makes, once for each sign-in: `signIn.own(makeDrafts)` is always the same table of drafts. */
  own<T extends object>(make: () => T): T {
    const made = (this.#own.get(make) as T | undefined) ?? make();
    this.#own.set(make, made);
    return made;
  }
}
