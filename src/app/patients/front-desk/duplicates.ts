import type { User } from '@/store';
import { get } from '@/utils';

/**
 * The patients that a refusal names as the same person: none when they are another practice's, and nothing when the
 * refusal has another reason.
 */
export function findDuplicates(message: string, error: unknown): User[] | undefined {
  const place = new Map([
    ['duplicate', 'user.patient'],
    ['probable duplicate', 'users'],
  ]).get(message.toLowerCase());
  return place ? [get<User | User[]>(error, `response.body.${place}`) ?? []].flat() : undefined;
}
