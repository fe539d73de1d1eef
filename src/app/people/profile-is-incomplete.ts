import type { RouteHookArguments } from '@/navigation';
import { isAdminUser } from '@/store';

/** For pages that complete a new account. On the way back they are there again. */
export function profileIsIncomplete({ direction, state, selectors }: RouteHookArguments): boolean {
  const user = selectors.getCurrentUser(state);
  return direction === 'back' || (!isAdminUser(user) && !user?.profile_valid_at);
}
