export const ADDRESS_PARTS = ['line1', 'line2', 'city', 'state', 'zip', 'country'] as const;

export type AddressPart = (typeof ADDRESS_PARTS)[number];

export type PartSpans = Partial<Record<AddressPart, number>>;

/** Each part's share of a row of several columns, and its span in a single column. */
const WIDTHS: Record<AddressPart, readonly [share: number, single: number]> = {
  line1: [2 / 3, 1],
  line2: [1 / 3, 1],
  city: [1 / 3, 1],
  state: [1 / 3, 0.5],
  zip: [1 / 3, 0.5],
  country: [1 / 3, 0.5],
};

/** The country shows only where it is asked for. */
export const isPartShown = (part: AddressPart, given: PartSpans = {}): boolean =>
  part === 'country' ? Boolean(given.country) : part === 'line1' || given[part] !== 0;

export function getPartSpan(part: AddressPart, columns: number, given: PartSpans = {}): number {
  const [share, single] = WIDTHS[part];
  return given[part] || (columns > 1 ? Math.max(1, Math.floor(share * columns + 0.005)) : single);
}
