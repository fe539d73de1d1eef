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
  const rows = Math.ceil(spans.reduce((sum, span) => sum + span, 0) / columns);
  const cells: GridCell[] = [];
  let total = 0;
  const add = (span: number) => {
    total += span;
    cells.push({
      width: (100 / columns) * span,
      total,
      hasRightSpacing: columns > 1 && Math.ceil(total) % columns !== 0,
      hasBottomSpacing: Math.ceil(total / columns) !== rows,
    });
  };
  for (const span of spans) add(span);
  if (columns > 1) for (let free = rows * columns - total; free >= 1; free--) add(1);
  return cells;
}
