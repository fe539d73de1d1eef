export interface GridCell {
  /** Share of the row in per cent. */
  width: number;
  /** The spans of all cells up to this one. */
  total: number;
  hasRightSpacing: boolean;
  hasBottomSpacing: boolean;
}

/** Places cells of these spans, fractions too, in rows of that many columns. Cells at the end fill the last row. */
export function layOutGrid(spans: readonly number[], columns: number): GridCell[] {
  let total = 0;
  const place = (span: number) => {
    const free = columns - (total % columns);
    // What the rest of a row has no room for begins the next one.
    total += span > free ? free + span : span;
    return { width: (100 / columns) * span, total };
  };
  const cells = spans.map(place);
  const rows = Math.ceil(total / columns);
  if (columns > 1) for (let free = rows * columns - total; free >= 1; free--) cells.push(place(1));
  return cells.map((cell) => ({
    ...cell,
    hasRightSpacing: columns > 1 && Math.ceil(cell.total) % columns !== 0,
    hasBottomSpacing: Math.ceil(cell.total / columns) !== rows,
  }));
}
