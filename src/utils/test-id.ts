/** The test id of a component that was given none: its kind, and what names it among its like. */
export function getComponentTestID(kind: string, props: object | null | undefined): string {
  const { eventID, field, id, icon, caption } = (props ?? {}) as Record<string, unknown>;
  const name = [eventID, field, id, icon, caption].find((value) => typeof value === 'string' && value !== '');
  return name
    ? `${kind}-${String(name)
        .trim()
        .toLowerCase()
        .replace(/[^\w]+/g, '-')}`
    : kind;
}
