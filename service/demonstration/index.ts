import type { World } from '../world';
import { addPeople } from './people';
import { addPharmacies } from './pharmacies';
import { addPractice, addVisitTypes } from './practice';
import { addVisits } from './visits';

export { ACCOUNTS, PASSWORD } from './people';

/** People and records that make the application look alive; every time is relative to now. */
export function fillWorld(world: World): World {
  addPharmacies(world);
  const practice = addPractice(world);
  const people = addPeople(world, practice);
  const types = addVisitTypes(world, practice);
  const offer = (type: keyof typeof types, ...providers: (keyof typeof people)[]) => {
    for (const name of providers) {
      world.memberships.add({
        visit_type_id: types[type].id,
        user_id: people[name].id,
        main_provider: true,
        unschedulable_for_patients: false,
        locations_served: { asterisk: true, state: [] },
      });
    }
  };
  offer('general', 'amara', 'daniel');
  offer('skin', 'amara', 'priya');
  offer('checkup', 'tomas');
  addVisits(world, people, types);
  return world;
}
