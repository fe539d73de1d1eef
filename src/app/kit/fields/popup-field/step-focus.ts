const DIRECTIONS: Record<string, number | undefined> = {
  ArrowDown: 1,
  ArrowRight: 1,
  ArrowUp: -1,
  ArrowLeft: -1,
};

const STOPS = '[tabindex="0"], [role=option], button:not([tabindex="-1"]):not(:disabled)';

/**
 * Moves the focus among the controls of a list or calendar for an arrow key, and answers whether it did. From outside
 * the focus enters at the chosen control. A control with `data-columns` stands in a grid of that width.
 */
export function stepFocus(container: HTMLElement, { key, target }: KeyboardEvent): boolean {
  const direction = DIRECTIONS[key];
  if (!direction || !(target instanceof HTMLElement)) return false;
  const isVertical = key === 'ArrowDown' || key === 'ArrowUp';
  // In a text, left and right move the caret.
  if (!isVertical && target.matches('input, textarea')) return false;
  const stops = [...container.querySelectorAll<HTMLElement>(STOPS)];
  const index = stops.indexOf(target);
  const distance = isVertical ? Number(target.dataset.columns ?? 1) : 1;
  const next =
    index < 0
      ? (stops.find((stop) => stop.matches('[aria-selected=true], [aria-pressed=true]')) ??
        stops.find((stop) => stop.matches('[aria-current]')) ??
        stops[0])
      : stops[Math.max(0, Math.min(index + direction * distance, stops.length - 1))];
  next?.focus();
  return Boolean(next);
}
