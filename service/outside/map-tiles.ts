import { open, type Routes } from '../core/calls';
import { missing } from '../core/refusals';

const SIZE = 256;
const CLOSEST_ZOOM = 20;

/** A number from 0 to 1 that is always the same for the same whole numbers. */
function chance(...seeds: number[]): number {
  const mixed = seeds.reduce((hash, seed) => {
    const product = Math.imul(hash ^ seed, 0x9e3779b1);
    return product ^ (product >>> 15);
  }, 0x2545f491);
  return (Math.imul(mixed, 0x85ebca6b) >>> 0) / 2 ** 32;
}

/**
 * The cells of a grid that touch a tile, along one axis, with their places in the tile's pixels. The grid of level n
 * cuts the world into 2^n cells, whatever the zoom: so tiles fit together, and a street stays where it is.
 */
function cells(level: number, zoom: number, tile: number) {
  const size = SIZE * 2 ** (zoom - level);
  const first = Math.floor((tile * SIZE) / size) - 1;
  return Array.from({ length: Math.ceil(SIZE / size) + 2 }, (_, step) => ({
    index: first + step,
    start: (first + step) * size - tile * SIZE,
    size,
  }));
}

function drawStreets(level: number, zoom: number, x: number, y: number): string {
  const places = (tile: number, axis: number) =>
    cells(level, zoom, tile).map(({ index, start, size }) =>
      (start + size * (0.2 + 0.6 * chance(level, axis, index))).toFixed(1),
    );
  const path = [
    ...places(x, 0).map((at) => `M${at} 0v${SIZE}`),
    ...places(y, 1).map((at) => `M0 ${at}h${SIZE}`),
  ];
  const width = Math.min(1.5 * (zoom - level + 3), 12);
  const color = level < zoom ? '#fbe3a3' : '#fff';
  return `<path d="${path.join('')}" stroke="${color}" stroke-width="${width}"/>`;
}

/** Parks and ponds. */
function drawGrounds(level: number, zoom: number, x: number, y: number): string[] {
  return cells(level, zoom, x).flatMap((column) =>
    cells(level, zoom, y).flatMap((row) => {
      const [kind = 0, wide = 0, high = 0] = [0, 1, 2].map((n) => chance(level, column.index, row.index, n));
      if (kind > 0.16) return [];
      const side = (part: number) => (row.size * (0.4 + 0.5 * part)).toFixed(1);
      const place = `x="${column.start}" y="${row.start}" width="${side(wide)}" height="${side(high)}"`;
      return kind < 0.05
        ? `<rect ${place} rx="${row.size / 3}" fill="#bfdcf2"/>`
        : `<rect ${place} rx="${row.size / 16}" fill="#d3e8c8"/>`;
    }),
  );
}

/** An invented town that covers the world. */
function drawTile(zoom: number, x: number, y: number): string {
  const grounds = [zoom, zoom + 1].flatMap((level) => drawGrounds(level, zoom, x, y));
  const streets = [2, 1, 0, -1, -2].map((finer) => drawStreets(zoom + finer, zoom, x, y));
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}" viewBox="0 0 ${SIZE} ${SIZE}">
<rect width="${SIZE}" height="${SIZE}" fill="#ece9e1"/>${grounds.join('')}${streets.join('')}</svg>`;
}

export const mapTileRoutes: Routes = {
  'GET root /maps/tiles/:zoom/:x/:y': open(({ params }) => {
    const [zoom = -1, x = -1, y = -1] = ['zoom', 'x', 'y'].map((name) => Number(params[name]));
    const isWithin = (value: number, count: number) => Number.isInteger(value) && value >= 0 && value < count;
    if (!isWithin(zoom, CLOSEST_ZOOM + 1) || !isWithin(x, 2 ** zoom) || !isWithin(y, 2 ** zoom))
      throw missing('This tile');
    return new Response(drawTile(zoom, x, y), {
      headers: { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=86400' },
    });
  }),
};
