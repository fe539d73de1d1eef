/** Each piece of work begins when the one before it has ended, well or not. Answers the function that takes them. */
export function oneAtATime(): <T>(work: () => T | PromiseLike<T>) => Promise<T> {
  let last: Promise<unknown> = Promise.resolve();
  return (work) => {
    const turn = last.then(work);
    last = turn.catch(() => undefined);
    return turn;
  };
}
