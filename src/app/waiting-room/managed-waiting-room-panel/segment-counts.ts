import type { NormalizedResponse } from '@/api';
import { noe } from '@/utils';

/** Numbers of visits by the id of their segment. */
export type SegmentCounts = Readonly<Record<number, number | undefined>>;

export function readSegmentCounts(response: NormalizedResponse | undefined): SegmentCounts | undefined {
  const counts = response?.meta?.['segment_visit_counts'];
  return noe(counts) ? undefined : (counts as SegmentCounts);
}

/** "Waiting (7)", or "Waiting (3/7)" when a personal view hides some of them. */
export function getSegmentCaption(name: string, total = 0, filtered = 0, hasFilters = false): string {
  if (total === 0) return name;
  return hasFilters && filtered !== total ? `${name} (${filtered}/${total})` : `${name} (${total})`;
}
