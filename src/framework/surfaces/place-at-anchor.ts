/**
 * Lines of the anchor, each with the line of the surface that is put on it: { bottom: 'top', left: 'left' } hangs
 * it below, flush on the left. Pixels to move it by may follow: 'top+4'.
 */
export type AnchorPosition = Partial<Record<AnchorLine, string>>;
type AnchorLine = 'left' | 'right' | 'centerH' | 'top' | 'bottom' | 'centerV';

export interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** Edges that a surface may not cross. */
export type Area = Record<'left' | 'top' | 'right' | 'bottom', number>;

/** Where a surface lies as seen from its anchor. */
export interface Quadrant {
  /** Empty while the two overlap on that axis. */
  x: 'left' | 'right' | '';
  y: 'top' | 'bottom' | '';
  values: {
    /** -2: wholly on the left of the anchor, 2: wholly on the right, between: beside nothing. */
    horizontal: number;
    /** -2: wholly above, 2: wholly below. */
    vertical: number;
    /** Towards which side the surface's middle lies from that of the anchor: negative, 0 or positive. */
    targetSideX: number;
    targetSideY: number;
  };
}

export interface Placement {
  left: number;
  top: number;
  quadrant: Quadrant;
  size: { width: number; height: number };
  /** The anchor's middle, measured from the surface's own corner. */
  target: { x: number; y: number };
}

/** How far along its box a line lies. */
const LINES: Record<string, number> = {
  left: 0,
  top: 0,
  center: 0.5,
  centerH: 0.5,
  centerV: 0.5,
  right: 1,
  bottom: 1,
};

/** Puts a surface at its anchor: on the other side where there is no room, and always inside the area. */
export function placeAtAnchor(
  anchor: Box,
  size: { width: number; height: number },
  position: AnchorPosition,
  area: Area,
): Placement {
  const horizontal = placeOnAxis(
    [anchor.left, anchor.width],
    size.width,
    readLines(position, ['left', 'right', 'centerH'], 'left'),
    [area.left, area.right],
  );
  const vertical = placeOnAxis(
    [anchor.top, anchor.height],
    size.height,
    readLines(position, ['top', 'bottom', 'centerV'], 'bottom'),
    [area.top, area.bottom],
  );
  return {
    left: horizontal.start,
    top: vertical.start,
    quadrant: {
      x: ({ '-2': 'left', 2: 'right' } as const)[horizontal.level] ?? '',
      y: ({ '-2': 'top', 2: 'bottom' } as const)[vertical.level] ?? '',
      values: {
        horizontal: horizontal.level,
        vertical: vertical.level,
        targetSideX: horizontal.side,
        targetSideY: vertical.side,
      },
    },
    size: { width: size.width, height: size.height },
    target: { x: horizontal.target, y: vertical.target },
  };
}

interface LinePair {
  anchor: number;
  surface: number;
  offset: number;
}

function readLines(position: AnchorPosition, names: AnchorLine[], fallback: AnchorLine): LinePair {
  const name = names.find((name) => position[name] !== undefined);
  // A surface that is told nothing hangs below its anchor, flush on the left.
  const text = name ? position[name]! : fallback === 'bottom' ? 'top' : 'left';
  const [, line = '', offset = '0'] = /^\s*(\w+)\s*([+-]\s*[\d.]+)?/.exec(text) ?? [];
  return {
    anchor: LINES[name ?? fallback]!,
    surface: LINES[line] ?? 0.5,
    offset: Number(offset.replace(/\s/g, '')),
  };
}

function placeOnAxis(
  [anchorStart, anchorSize]: readonly [number, number],
  size: number,
  lines: LinePair,
  [least, most]: readonly [number, number],
) {
  const startFor = ({ anchor, surface, offset }: LinePair) =>
    anchorStart + anchor * anchorSize - surface * size + offset;
  const overhang = (start: number) => Math.max(least - start, 0) + Math.max(start + size - most, 0);

  let start = startFor(lines);
  const isBeside = Math.abs(lines.anchor - lines.surface) === 1;
  if (isBeside && overhang(start) > 0) {
    const mirrored = startFor({
      anchor: 1 - lines.anchor,
      surface: 1 - lines.surface,
      offset: -lines.offset,
    });
    if (overhang(mirrored) < overhang(start)) start = mirrored;
  }
  // Whole pixels keep texts sharp. The first edge wins when a surface is larger than its area.
  start = Math.round(Math.max(least, Math.min(start, most - size)));

  const target = anchorStart + anchorSize / 2 - start;
  const difference = size / 2 - target;
  const side = Math.abs(difference) <= 1 ? 0 : Math.sign(difference);
  let level = side;
  if (start + size <= anchorStart + 1) level = -2;
  else if (start >= anchorStart + anchorSize - 1) level = 2;
  return { start, target, side, level };
}
