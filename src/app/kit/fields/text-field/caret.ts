export interface SelectionRange {
  start: number;
  end: number;
}

/**
 * The selection for one position or two; negative ones count from the end of the text, where -1 is. Nothing for
 * positions that can't be used.
 */
export function toSelectionRange(text: unknown, positions: unknown): SelectionRange | null {
  const length = text == null ? 0 : String(text).length;
  const [first, last = first] = [positions]
    .flat()
    .filter((position) => Number.isFinite(position)) as number[];
  if (length === 0 || first === undefined || last === undefined) return null;
  const fromStart = (position: number) => (position < 0 ? length + 1 + position : position);
  const start = Math.max(0, fromStart(first));
  const end = fromStart(last);
  if (end < 0) return { start, end: start };
  return { start: Math.min(start, end), end: Math.max(start, end) };
}

const countSigns = (text: string) => text.match(/[\p{L}\p{N}]/gu)?.length ?? 0;

/** Where the caret belongs after a formatter has changed what was typed: behind the same letter or digit. */
export function followCaret(typed: string, caret: number, shown: string): number {
  const before = typed.slice(0, caret);
  const after = typed.slice(caret);
  if (shown.startsWith(before)) return caret;
  if (shown.endsWith(after)) return shown.length - after.length;
  const signs = countSigns(before);
  let position = 0;
  while (position < shown.length && countSigns(shown.slice(0, position)) < signs) position += 1;
  return position;
}
