import moment, { type Moment } from 'moment-timezone';
import { type Box, clamp } from '@/framework';
import { atMinute, minuteOfDay } from '../week/week';
import { SLOT_MINUTES, type Span } from './blocks';

export const TIME_CELL_HEIGHT = 18;
/** A cell and the line under it. */
export const ROW_PITCH = TIME_CELL_HEIGHT + 1;
export const TIME_CELL_WIDTH = 64;

const DAY_MINUTES = 1440;

export interface Point {
  clientX: number;
  clientY: number;
}

/** A place in the week: Sunday is day 0, and 1440 minutes are the end of a day. */
export interface Slot {
  day: number;
  minutes: number;
}

/** The grid's height stands for half a slot more than a day, so that the end of the day can be reached. */
export function getSlotAt({ clientX, clientY }: Point, grid: Box): Slot {
  const across = clamp(clientX - grid.left, 0, grid.width - 1) / grid.width;
  const down = clamp(clientY - grid.top, 0, grid.height - 1) / grid.height;
  const minute = Math.round((DAY_MINUTES + SLOT_MINUTES / 2) * down);
  return { day: Math.floor(7 * across), minutes: Math.floor(minute / SLOT_MINUTES) * SLOT_MINUTES };
}

/** Pixels from the top of the grid. */
export const minutesToPixels = (minutes: number) => (minutes / SLOT_MINUTES) * ROW_PITCH;
export const getClientPositionY = (time: Moment) => minutesToPixels(minuteOfDay(time));

/** The block that a press begins: one slot. */
export function startBlock(sunday: Moment, { day, minutes }: Slot): Span {
  const start = atMinute(sunday, day * DAY_MINUTES + Math.min(minutes, DAY_MINUTES - SLOT_MINUTES));
  return { start, end: start.clone().add(SLOT_MINUTES, 'minutes') };
}

/** The day of the block zone in which the time lies, on the time's own clock. */
function getBlockDay(time: Moment, blockZone: string): Span {
  const start = time.clone().tz(blockZone).startOf('day');
  const end = start.clone().add(1, 'day');
  const zone = time.tz() ?? blockZone;
  return { start: start.tz(zone), end: end.tz(zone) };
}

/** A block that is being drawn only grows, within its own day. */
export function growBlock({ start, end }: Span, minutes: number, blockZone: string): Span {
  const day = getBlockDay(start, blockZone);
  const reached = atMinute(start, minutes);
  return {
    start: moment.max(day.start, moment.min(start, reached)),
    end: moment.min(day.end, moment.max(end, reached)),
  };
}

/** The end follows the pointer; one slot always remains. */
export function resizeBlock({ start }: Span, pressed: Moment, minutes: number, blockZone: string): Span {
  const shortest = start.clone().add(SLOT_MINUTES, 'minutes');
  const end = moment.max(shortest, atMinute(pressed, minutes));
  return { start, end: moment.min(getBlockDay(start, blockZone).end, end) };
}

/** The block goes as far as the pointer went. It keeps its length, and stops at the edges of its day. */
export function moveBlock(block: Span, from: Slot, to: Slot, blockZone: string): Span {
  const length = block.end.diff(block.start);
  const sameTime = block.start.clone().add(to.day - from.day, 'days');
  const day = getBlockDay(sameTime, blockZone);
  const wanted = atMinute(sameTime, minuteOfDay(sameTime) + to.minutes - from.minutes);
  const start = moment.max(day.start, moment.min(wanted, day.end.clone().subtract(length)));
  return { start, end: start.clone().add(length) };
}

/** Pixels to scroll for one move of a pointer that is near the upper or lower edge of the area. */
export function getEdgeScroll(clientY: number, { top, height }: Box): number {
  const part = (clientY - top) / height;
  if (part < 0.15) return -25 * (0.15 - part);
  return part > 0.85 ? 50 * (part - 0.85) : 0;
}
