/*
 * Fills an empty world step by step, handing the practice, people and visit types made early on to
 * the functions that add visits, bills, charts and chats. Everything is stored in the world that
 * was passed in, which is also returned. The order of the calls matters, because later steps look
 * up or change what earlier ones added.
 */
import { both } from '../core/language';
import { joinPractice } from '../people';
import { openChat, say } from '../resources/chats';
import type { World } from '../world';
import { addAccountDetails } from './accounts';
import { addBilling } from './billing';
import { addCharting } from './charts';
import { addFamily } from './family';
import { addFilterViews } from './filter-views';
import { addHours } from './hours';
import { addPatients } from './patients';
import { addPeople } from './people';
import { addPharmacies } from './pharmacies';
import { addPractice, addVisitTypes, offer } from './practice';
import { addPrescriptions } from './prescriptions';
import { addVisits } from './visits';

export { ACCOUNTS, PASSWORD } from './people';

/** People and records that make the application look alive; every time is relative to now. */
export function fillWorld(world: World): World {
  // Comes first because people refer to pharmacies: addFamily picks one from the table.
  addPharmacies(world);
  // The practices carry fixed ids, 12 to 14 here and 15 in addFamily, which have to stay distinct.
  const harbor = addPractice(world, {
    id: 12,
    handle: 'harbor',
    name: 'Harbor Family Health',
    has_single_sign_on: false,
  });
  const lakeside = addPractice(world, {
    id: 13,
    handle: 'lakeside',
    name: 'Lakeside Clinic',
    has_single_sign_on: true,
  });
  const people = addPeople(world, harbor);
  const { amara, daniel, priya, tomas } = people;
  const types = addVisitTypes(world, harbor);
  // Has to come before addCharting, which looks up the general memberships of Amara and Daniel.
  offer(world, types.general, amara, daniel);
  offer(world, types.skin, amara, priya);
  offer(world, types.checkup, tomas);

  // Daniel works in two practices, so he joins the second one before he offers its general visit.
  joinPractice(daniel, lakeside);
  offer(world, addVisitTypes(world, lakeside).general, daniel);

  addFilterViews(world, harbor, amara);
  // Adds a block for each weekday and provider, 28 in all.
  addHours(world, amara, daniel, priya, tomas);
  const inVisit = addVisits(world, people, types);
  addAccountDetails(world, harbor, people);
  addBilling(world, people, types);
  addPrescriptions(world, people);
  addCharting(world, harbor, people, types);
  addPatients(world, harbor, people, types);
  // The chat belongs to the visit that addVisits returned, and it must be open before anything is
  // said in it.
  const chat = openChat(world, inVisit, daniel);
  say(world, inVisit, chat, people.marcus, both('Can you hear me?', '¿Me escucha?'));
  say(world, inVisit, chat, daniel, both('Yes, loud and clear.', 'Sí, perfectamente.'));
  addPractice(world, {
    id: 14,
    handle: 'summit',
    name: 'Summit Medical Group',
    has_single_sign_on: true,
    sign_on_host: 'identity.localhost',
  });
  addFamily(world, harbor, types);
  return world;
}
