/*
 * Stores preferences of users, practices, visits and visit types, and answers a few small requests
 * beside them. A preference id has the form type:owner:name. The route splits it, traitsOf finds
 * the owner's list and checks the right to change it, and the route then replaces or appends the
 * entry in that same list.
 */
import { type Call, OK, type Routes } from '../core/calls';
import { record, required } from '../core/input';
import { forbidden, invalid, missing } from '../core/refusals';
import type { Trait } from '../records';
import { assertStaff, reachOwnUser, reachVisit } from '../rights';

const FACTS = [
  ['en', 'Laughing raises the heart rate and burns a few calories.'],
  ['en', 'Your nose can tell apart more than a trillion smells.'],
  ['es', 'Reír acelera el corazón y quema algunas calorías.'],
  ['es', 'El hueso más pequeño del cuerpo está en el oído.'],
] as const;

/** The preferences that belong to the owner a preference id names. */
function traitsOf({ world, user }: Call, type: string, id: number): Trait[] {
  if (type === 'User') return reachOwnUser(world, user, id).preferences;
  // The whole object is built before one entry is picked. Without the condition, a practice's id
  // would be looked up as a visit's too, and could be refused as such.
  const owner = {
    Practice: world.practices.get(id),
    VisitType: world.visitTypes.get(id),
    Visit: type === 'Visit' ? reachVisit(world, user, id) : undefined,
  }[type];
  if (!owner) throw missing('The owner of this preference');
  const practice = type === 'Practice' ? id : owner['practice_id'];
  assertStaff(user, practice);
  // Hands out the owner's own array and no copy, which is what lets the caller's splice take
  // effect.
  return owner['preferences'] as Trait[];
}

export const preferenceRoutes: Routes = {
  'PUT v2 /preferences/:id': (call) => {
    // Only the first two colons separate: "Practice:7:a:b" gives the type "Practice", the owner
    // "7" and the name "a:b".
    const [type = '', owner = '', ...rest] = decodeURIComponent(call.params['id'] ?? '').split(':');
    const name = rest.join(':');
    if (!name || !['User', 'Practice', 'Visit', 'VisitType'].includes(type)) {
      throw invalid('This is no name of a preference.');
    }
    const traits = traitsOf(call, type, Number(owner));
    const preference: Trait = {
      id: `${type}:${owner}:${name}`,
      owner_type: type as Trait['owner_type'],
      owner_id: Number(owner),
      name,
      value: record(call.data['preference'])['value'] ?? null,
    };
    const index = traits.findIndex((one) => one.name === name);
    // A known name is replaced at its place, so names stay unique. With three traits and no match
    // this is splice(3, 1, preference), which removes nothing and appends.
    traits.splice(index < 0 ? traits.length : index, 1, preference);
    return { preference };
  },

  'GET v2 /fun_facts': () => ({ fun_facts: FACTS.map(([locale, fact]) => ({ locale, fact })) }),
  'POST v2 /referrals': ({ user, data }) => {
    if (user.role === 'patient') throw forbidden();
    return { success: true, referral: record(data['referral']) };
  },
  'POST v3 /darerorud_events': ({ data }) => {
    required(data, 'entity_type', 'entity_id', 'practice_id');
    return OK;
  },
};
