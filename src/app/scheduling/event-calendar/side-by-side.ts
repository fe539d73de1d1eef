import type { Moment } from 'moment';

/** What the text of an event takes of the time grid. */
const TEXT_MINUTES = 15;

/** A share of the column that events would have to themselves. */
export interface Share {
  left: number;
  width: number;
}

/** Events, by their start, that would cover each other's text stand side by side. */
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
