import { both } from '../core/language';
import type { Practice, User } from '../records';
import type { World } from '../world';

/** A saved view of the waiting room. It isn't the default one, so it hides no patient until it is chosen. */
export function addFilterViews(world: World, practice: Practice, provider: User): void {
  world.own('filter_views').add({
    practice_id: practice.id,
    user_id: provider.id,
    name: both('Ready for me', 'Listos para mí'),
    area: 'waiting_room',
    default: false,
    data: { version: 1, provider_ids: [], patient_statuses: ['ready'] },
  });
}
