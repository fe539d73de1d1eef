/*
 * Checks where placeAtAnchor puts a 200 by 100 surface at an 80 by 40 anchor, between the edges 8
 * and 392 across and 8 and 792 down. A row holds the anchor, the position, the expected corner and
 * the quadrant values in the order horizontal, vertical, targetSideX, targetSideY.
 */
import { expect, it } from 'vitest';
import { type AnchorPosition, placeAtAnchor } from './place-at-anchor';

const phone = { left: 8, top: 8, right: 392, bottom: 792 };
const bubble = { width: 200, height: 100 };
const button = (left: number, top: number) => ({ left, top, width: 80, height: 40 });
const below: AnchorPosition = { bottom: 'top', centerH: 'centerH' };

// At the right edge, centring gives 352 - 100 = 252, which is pulled back to 392 - 200 = 192; the
// surface's middle then lies 60 to the left of the anchor's, hence -1.
it.each([
  ['below its anchor', button(160, 400), below, [100, 440], [0, 2, 0, 1]],
  ['at the right edge, still pointing at its anchor', button(312, 400), below, [192, 440], [-1, 2, -1, 1]],
  ['above, where there is no room below', button(160, 740), below, [100, 640], [0, -2, 0, -1]],
  ['beside', button(20, 400), { right: 'left', centerV: 'center' }, [100, 370], [2, 0, 1, 0]],
  ['on the other side', button(300, 400), { right: 'left', centerV: 'center' }, [100, 370], [-2, 0, -1, 0]],
  ['some pixels away', button(20, 400), { bottom: 'top + 4px', left: 'left-6' }, [14, 444], [1, 2, 1, 1]],
  ['below and flush by default', button(20, 400), {}, [20, 440], [1, 2, 1, 1]],
] as const)('a surface lies %s', (_, anchor, position, [left, top], values) => {
  const placement = placeAtAnchor(anchor, bubble, position, phone);
  expect(placement).toMatchObject({ left, top });
  const { horizontal, vertical, targetSideX, targetSideY } = placement.quadrant.values;
  expect([horizontal, vertical, targetSideX, targetSideY]).toEqual(values);
  expect(placement.target).toEqual({ x: anchor.left + 40 - left, y: anchor.top + 20 - top });
});

it('shows the beginning of what is too large for the screen', () => {
  const placement = placeAtAnchor(button(160, 400), { width: 900, height: 900 }, below, phone);
  // 900 fits on neither axis, so both start at the first edge, 8; the surface then overlaps its
  // anchor, which leaves x and y empty.
  expect(placement).toMatchObject({ left: 8, top: 8, quadrant: { x: '', y: '' } });
});
