/*
 * Provides the parts that drawings are made of, and a pen that merges them into one outline with
 * PathKit. Each part becomes a filled path, lines included, and is added to or taken from the
 * whole in order. The result is then scaled, split into contours, given the directions a font
 * needs and written as SVG path text. `makePen` loads PathKit anew at each call, so one pen should
 * serve many drawings.
 */
import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import PathKitInit from 'pathkit-wasm/bin/pathkit.js';

const { resolve } = createRequire(import.meta.url);
const THIN = 12;

// What a drawing is made of, on a grid of 256. A text such as "light/house" is a picture of the icon set.
export const line = (d, width = THIN) => ({ d, width });
export const solid = (d) => ({ d });
/** Takes away what was drawn before it: inside the shape, and `gap` around it. */
export const cut = (d, gap = 0) => ({ d, width: 2 * gap, away: true, filled: true });
/** Takes away a line of this width. */
export const cutLine = (d, width) => ({ d, width, away: true });
/**
 * The parts are combined by themselves first, then scaled, then moved by `x` and `y`.
 */
export const at = (x, y, scale, ...parts) => ({ x, y, scale, parts });
export const carve = (...parts) => ({ x: 0, y: 0, scale: 1, parts, away: true });

/** Gives the function that turns a drawing into one outline without overlaps, as an SVG path. */
export async function makePen() {
  const kit = await startPathKit();
  const { UNION, DIFFERENCE } = kit.PathOp;
  const round = { join: kit.StrokeJoin.ROUND, cap: kit.StrokeCap.ROUND };

  async function shape(part) {
    if (typeof part === 'string') return fromSet(part);
    if (part.parts) {
      const { x, y, scale } = part;
      return (await combine(part.parts)).transform(scale, 0, x, 0, scale, y, 0, 0, 1);
    }
    const path = kit.FromSVGString(part.d);
    if (!part.width) return path;
    // Stroking changes the path it is called on, and a filled part still needs the original: the
    // stroke alone is a band along the edge, and the union fills its inside.
    const outline = path.copy().stroke({ width: part.width, ...round });
    if (part.filled) outline.op(path, UNION);
    return outline;
  }

  async function fromSet(name) {
    const [weight, icon] = name.split('/');
    const file = resolve(`@phosphor-icons/core/assets/${weight}/${icon}-${weight}.svg`);
    const path = kit.NewPath();
    for (const [, d] of (await readFile(file, 'utf8')).matchAll(/ d="([^"]+)"/g))
      path.addPath(kit.FromSVGString(d));
    return path;
  }

  async function combine(parts) {
    const whole = kit.NewPath();
    // Starting from nothing, a part that takes away has no effect if it comes first.
    for (const part of parts) whole.op(await shape(part), part.away ? DIFFERENCE : UNION);
    return whole;
  }

  return async (drawing, { scale = 1, x = 0, y = 0, flip = false } = {}) => {
    const path = await combine([drawing].flat());
    // Has to precede `toOutline`, because a flip reverses the direction of every contour.
    path.transform(scale, 0, x, 0, flip ? -scale : scale, y, 0, 0, 1);
    return toOutline(path.toCmds(), kit);
  };
}

async function startPathKit() {
  const events = ['uncaughtException', 'unhandledRejection'];
  const before = events.map((event) => process.listeners(event));
  const kit = await PathKitInit({ wasmBinary: await readFile(resolve('pathkit-wasm/bin/pathkit.wasm')) });
  // It hooks into the whole process; the errors of a build or a test run are not its business.
  events.forEach((event, index) => {
    for (const listener of process.listeners(event)) {
      if (!before[index].includes(listener)) process.off(event, listener);
    }
  });
  return kit;
}

/** A font fills by direction: outer contours run one way, holes the other. */
function toOutline(commands, kit) {
  const contours = [];
  for (const [verb, ...numbers] of commands) {
    if (verb === kit.CLOSE_VERB) continue;
    const points = pairs(verb === kit.CONIC_VERB ? numbers.slice(0, 4) : numbers);
    if (verb === kit.MOVE_VERB) contours.push({ start: points[0], curves: [] });
    else {
      const { start, curves } = contours.at(-1);
      // A curve is stored without its starting point, which is the end of the one before.
      const from = curves.at(-1)?.at(-1) ?? start;
      curves.push(verb === kit.CONIC_VERB ? conicToCubic(from, points, numbers[4]) : points);
    }
  }
  const polygons = contours.map(flatten);
  return contours
    .map((contour, index) => {
      const [[ax, ay], [bx, by]] = polygons[index];
      const inside = polygons.filter(
        (other, at) => at !== index && surrounds(other, (ax + bx) / 2, (ay + by) / 2),
      );
      // In the logo mask the tile lies in no other contour, the letter in one and the heart in
      // two: solid, hole, solid.
      const isHole = inside.length % 2 === 1;
      // Holes keep a positive area and outer contours a negative one; the rest are turned round.
      return write(area(polygons[index]) > 0 === isHole ? contour : reverse(contour));
    })
    .join('');
}

function pairs(numbers) {
  return numbers.flatMap((number, index) => (index % 2 ? [] : [[number, numbers[index + 1]]]));
}

function conicToCubic(from, [control, to], weight) {
  // A quarter circle has a weight of about 0.707, which gives the familiar 0.552.
  const pull = ((4 / 3) * weight) / (1 + weight);
  const towards = (point) => point.map((value, axis) => value + pull * (control[axis] - value));
  return [towards(from), towards(to), to];
}

function flatten({ start, curves }) {
  const polygon = [start];
  for (const curve of curves) {
    const points = [polygon.at(-1), ...curve];
    // Six chords are enough to tell direction and nesting; the written outline keeps its curves.
    const steps = curve.length === 1 ? 1 : 6;
    for (let step = 1; step <= steps; step++) polygon.push(pointAt(points, step / steps));
  }
  return polygon;
}

function pointAt(points, part) {
  if (points.length === 1) return points[0];
  const between = points
    .slice(1)
    .map((point, index) => point.map((value, axis) => points[index][axis] * (1 - part) + value * part));
  return pointAt(between, part);
}

function edges(polygon) {
  return polygon.map((point, index) => [...point, ...polygon[(index + 1) % polygon.length]]);
}

function area(polygon) {
  return edges(polygon).reduce((sum, [ax, ay, bx, by]) => sum + ax * by - bx * ay, 0);
}

function surrounds(polygon, x, y) {
  // Counts the edges to the right of the point. An edge that passes the test isn't level, so the
  // division is never by zero.
  const crossed = edges(polygon).filter(
    ([ax, ay, bx, by]) => ay > y !== by > y && x < ax + ((y - ay) / (by - ay)) * (bx - ax),
  );
  return crossed.length % 2 === 1;
}

function reverse({ start, curves }) {
  const points = [start, ...curves.flat()].reverse();
  const turned = [];
  let next = 1;
  // Start A with curves [B] and [C, D, E] becomes start E with [D, C, B] and [A].
  for (const { length } of curves.toReversed()) {
    turned.push(points.slice(next, next + length));
    next += length;
  }
  return { start: points[0], curves: turned };
}

function write({ start, curves }) {
  const text = (points) => points.map((point) => point.map((value) => +value.toFixed(1)).join(' ')).join(' ');
  // The number of points picks the command: one L, two Q, three C.
  return `M${text([start])}${curves.map((curve) => ' LQC'[curve.length] + text(curve)).join('')}Z`;
}
