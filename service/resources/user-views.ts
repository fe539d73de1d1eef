import { type Resource, resource } from '../core/documents';
import { only } from '../core/input';
import type { Fields } from '../core/tables';
import { cardOf } from '../people';
import type { Pharmacy, User } from '../records';
import { actsFor, isProvider, isStaff, seesPrivately } from '../rights';
import { SESSION_TIMEOUT } from '../sessions';
import type { World } from '../world';

const PRIVATE = [
  'dob',
  'phone_cell',
  'phone_home',
  'phone_work',
  'vault_vault_id',
  'vault_health_doc_id',
  'notification_channel',
  'current_visit_id',
  'card',
  'preferred_card',
  'insurance_validation_result',
];

const WAITING = ['submitted', 'impending', 'pending', 'active'];

/** How many patients a provider has before them, and the minutes that takes. */
function queueOf(world: World, provider: User): Fields {
  const queue = world.visits.where(
    ({ preferred_physician_id, state }) => preferred_physician_id === provider.id && WAITING.includes(state),
  );
  const minutes = queue.map(({ visit_type_id }) => world.visitTypes.get(visit_type_id));
  return {
    waiting_visit_count: queue.length,
    occupied_time: minutes.reduce((sum, type) => sum + (type?.timing_estimated_duration_minutes ?? 15), 0),
  };
}

/** How a dependant's guardian is reached, and in which language. */
const contactOf = (user: User | undefined) =>
  user && only(user, ['id', 'full_name', 'email', 'phone_cell', 'locale']);

/** The practices that a person can change to: their own and their children's. */
export const openPractices = (world: World, user: User): number[] => [
  ...new Set([user, ...dependentsOf(world, user)].flatMap(({ practice_ids }) => practice_ids)),
];

/** The person's record as this viewer may read it. */
export function userView(world: World, user: User, viewer: User | undefined): User {
  const view: User = {
    ...user,
    has_avatar: Boolean(user['thumb_url']),
    ...(isProvider(user) && queueOf(world, user)),
  };
  if (!viewer || !seesPrivately(viewer, user)) for (const name of PRIVATE) delete view[name];
  else if (user.is_dependent) view['creator'] = contactOf(world.users.get(user.creator_user_id));
  // Staff charge a dependant's visit to the guardian's card, as long as there is no other.
  if (viewer && isStaff(viewer) && view['preferred_card'] === null)
    view['preferred_card'] = cardOf(world, user.id) ?? null;
  if (viewer && actsFor(viewer, user)) {
    view.practice_ids = openPractices(world, user);
    view['notification_channels'] = world.notificationChannels.where(({ user_id }) => user_id === user.id);
  }
  return view;
}

/** The signed-in person's own record, with what only their device may hold. */
export function ownView(world: World, user: User, token: string): User {
  const { vault_access_token, vault_access_key, vault_secret_key } = world.accounts.get(user.id)!;
  return {
    ...userView(world, user, user),
    timeout: SESSION_TIMEOUT,
    secure_authentication_token: token,
    vault_access_token,
    vault_access_key,
    vault_secret_key,
  };
}

export const dependentsOf = (world: World, user: User) =>
  world.users.where(({ creator_user_id, is_dependent }) => is_dependent && creator_user_id === user.id);

/** Both spellings of a pharmacy: that of the older answers, and that of the application's own records. */
const pharmacyView = (pharmacy: Pharmacy): Pharmacy => ({
  ...pharmacy,
  name: pharmacy.store_name,
  line1: pharmacy['address1'],
  line2: pharmacy['address2'],
  zip: pharmacy['zip_code'],
  dosespot_pharmacy_id: pharmacy.pharmacy_id,
  location: { lat: Number(pharmacy['lat']), lng: Number(pharmacy['lng']) },
});

function related(world: World, user: User, viewer: User | undefined): Resource['related'] {
  if (!viewer || !seesPrivately(viewer, user)) return {};
  const address = world.addresses.get(user.address_id);
  const pharmacy = world.pharmacies.get(user.pharmacy_id);
  return {
    address: address && resource('address', address),
    pharmacy: pharmacy && resource('pharmacy', pharmacyView(pharmacy)),
  };
}

export const userResource = (world: World, user: User, viewer: User | undefined, type?: string) =>
  resource(
    type ?? (user.role === 'patient' ? 'patient' : 'practice_provider'),
    userView(world, user, viewer),
    related(world, user, viewer),
  );

export const ownResource = (world: World, user: User, token: string) =>
  resource('current_user', ownView(world, user, token), {
    ...related(world, user, user),
    dependents: dependentsOf(world, user).map((one) => userResource(world, one, user, 'dependent')),
  });

/** The older, nested form of a user record. */
export function nestedUser(world: World, user: User, viewer: User | undefined): Fields {
  const pharmacy = world.pharmacies.get(user.pharmacy_id);
  const open = viewer !== undefined && seesPrivately(viewer, user);
  return {
    ...userView(world, user, viewer),
    ...(open && {
      address: world.addresses.get(user.address_id) ?? null,
      pharmacy: pharmacy ? pharmacyView(pharmacy) : null,
    }),
  };
}
