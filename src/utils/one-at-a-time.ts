/** Runs work one piece at a time, in order, also after a failure. Answers the function that takes the work. */
export function oneAtATime(): <T>(work: () => T | PromiseLike<T>) => Promise<T> {
  let last: Promise<unknown> = Promise.resolve();
  return (work) => {
    const turn = last.then(work);
    last = turn.catch(() => undefined);
    return turn;
  };
}
