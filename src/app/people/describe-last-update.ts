import moment from 'moment';
import { langTerm } from '@/language';
import type { HealthDocument } from '@/store';
import { get } from '@/utils';

/** When this part of the health history was last changed, or of a visit's own document; nothing when it never was. */
export function describeLastUpdate(
  document: HealthDocument | null | undefined,
  key: string,
  owner: 'patient' | 'visit' = 'patient',
): string | undefined {
  const stamps = owner === 'patient' ? 'meta.phh' : 'meta';
  const stamp = get<number>(document, `${stamps}.${key}.updated_at`);
  if (!stamp) return undefined;
  return langTerm('last_updated', { date: moment(stamp).format('L'), time: moment(stamp).format('LT') });
}
