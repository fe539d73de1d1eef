import { expect, it } from 'vitest';
import { moveZoom, WHOLE } from './zoom';

const LIMITS = { width: 400, height: 800, maxScale: 5 };
const at = (x: number, y: number) => ({ x, y });
const DOUBLE = { scale: 2, x: -100, y: 0 };

it.each([
  ['keeps what lies under the fingers there', WHOLE, at(100, 0), at(100, 0), 2, DOUBLE],
  ['stops at the greatest size', DOUBLE, at(-100, 0), at(-100, 0), 9, { scale: 5, x: -100, y: 0 }],
  ['stops a drag at the edge', DOUBLE, at(0, 0), at(900, -900), 1, { scale: 2, x: 200, y: -400 }],
  ['comes back to the middle when it is whole', DOUBLE, at(50, 50), at(50, 50), 0.1, WHOLE],
])('a zoom %s', (_, zoom, from, to, factor, result) => {
  expect(moveZoom(zoom, from, to, factor, LIMITS)).toEqual(result);
});
