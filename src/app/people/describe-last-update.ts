import moment from 'moment';
import { langTerm } from '@/language';
import type { HealthDocument } from '@/store';
import { get } from '@/utils';

/** When this part of the health history was last changed; nothing when it never was. */
export function describeLastUpdate(
  document: HealthDocument | null | undefined,
  key: string,
): string | undefined {
  const stamp = get<number>(document, `meta.phh.${key}.updated_at`);
  if (!stamp) return undefined;
  return langTerm('last_updated', { date: moment(stamp).format('L'), time: moment(stamp).format('LT') });
}
