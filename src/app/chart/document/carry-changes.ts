/** The stored list with a person's own additions and removals made to it, so that what a colleague has added stays. */
export function carryChanges<T>(
  began: readonly T[],
  own: readonly T[],
  stored: readonly T[],
  nameOf: (item: T) => string,
): T[] {
  const has = (list: readonly T[], item: T) => list.some((other) => nameOf(other) === nameOf(item));
  return [
    ...own.filter((item) => !has(began, item)),
    ...stored.filter((item) => has(began, item) === has(own, item)),
  ];
}
