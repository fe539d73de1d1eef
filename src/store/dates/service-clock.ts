import moment from 'moment';

/** What a slow network or a clock that isn't quite right may make of it. */
const TOLERANCE_MS = 60_000;

/** By how much the service's clock is ahead of the device's, where that one is wrong. */
let lead = 0;

/**
 * A phone whose clock is wrong would show today's visits under another day, and open a check-in too late. `moment()` and
 * `moment.now()` follow the service's clock then; `Date.now()` stays the device's, and is for spans of time alone.
 * Takes when the service answered, by its own clock, and when it was asked, by the device's.
 */
export function followServiceClock(answeredAt: string | null, askedAt: number): void {
  const time = Date.parse(answeredAt ?? '');
  const present = Date.now();
  const fits = (one: number) => time > askedAt + one - TOLERANCE_MS && time < present + one + TOLERANCE_MS;
  if (!Number.isNaN(time)) lead = [0, lead].find(fits) ?? time - present;
}

Object.assign(moment, { now: () => Date.now() + lead });
