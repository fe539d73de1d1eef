let time = 0;

/**
 * The time of the action that is being reduced, in milliseconds since the epoch. Reducers write this and
 * never ask the clock, so that replaying recorded actions gives the same state.
 */
export const actionTime = () => time;

export function withActionTime<T>(at: number | undefined, reduce: () => T): T {
  time = at ?? Date.now();
  return reduce();
}
