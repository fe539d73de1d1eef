import { clamp } from '@/framework';

/** Measured from the middle of the frame. */
export interface Point {
  x: number;
  y: number;
}

/** How a picture lies in its frame: enlarged about the middle, then moved. */
export interface Zoom extends Point {
  scale: number;
}

export interface ZoomLimits {
  width: number;
  height: number;
  maxScale: number;
}

export const WHOLE: Zoom = { scale: 1, x: 0, y: 0 };

/** Enlarges by the factor, and brings what lay under `from` to `to`. The picture never leaves its frame. */
export function moveZoom(zoom: Zoom, from: Point, to: Point, factor: number, limits: ZoomLimits): Zoom {
  const scale = clamp(zoom.scale * factor, 1, limits.maxScale);
  const place = (axis: keyof Point, size: number) => {
    const play = (size * (scale - 1)) / 2;
    return clamp(to[axis] - ((from[axis] - zoom[axis]) * scale) / zoom.scale, -play, play) || 0;
  };
  return { scale, x: place('x', limits.width), y: place('y', limits.height) };
}

/** Where the fingers are on the whole, and how far the first two are apart; 1 for a single one. */
export function readGrip([one, other = one]: readonly [Point, ...Point[]]) {
  return {
    middle: { x: (one.x + other.x) / 2, y: (one.y + other.y) / 2 },
    spread: Math.hypot(one.x - other.x, one.y - other.y) || 1,
  };
}
