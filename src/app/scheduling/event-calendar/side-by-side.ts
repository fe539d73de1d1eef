import type { Moment } from 'moment';

/** The minutes of the time grid that an event's text covers. */
const TEXT_MINUTES = 15;

/** An event's share of its column, from 0 to 1. */
export interface Share {
  left: number;
  width: number;
}

/** Places events side by side where they would cover each other's text. They come in the order of their start. */
export function shareColumn(events: readonly { start: Moment }[]): Share[] {
  /** The last start in each of the lanes. */
  let lanes: Moment[] = [];
  const places = events.map(({ start }) => {
    const isFree = (last: Moment) => start.diff(last, 'minutes') >= TEXT_MINUTES;
    if (lanes.every(isFree)) lanes = [];
    const free = lanes.findIndex(isFree);
    const lane = free < 0 ? lanes.length : free;
    lanes[lane] = start;
    return { lane, lanes };
  });
  return places.map(({ lane, lanes: { length } }) => ({ left: lane / length, width: 1 / length }));
}
