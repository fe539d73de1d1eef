/*
 * Finds pharmacies near a place or zip code, shows one by its id and saves a user's favorite. A
 * search walks all stored pharmacies once, keeps those that pass the tests for place, kind and
 * name, and orders them by distance unless a zip code was sent. Both favorite routes end in
 * choose, which stores the chosen record's id on the person, where a later skip finds it again.
 */
import type { Call, Routes } from '../core/calls';
import { flag, list, number, record, text } from '../core/input';
import { missing } from '../core/refusals';
import type { Pharmacy, User } from '../records';
import { reachOwnUser } from '../rights';
import type { World } from '../world';

const EARTH_RADIUS_IN_MILES = 3959;

/** Miles between two places in degrees, along the great circle. */
function distance([lat1, lng1]: number[], [lat2, lng2]: number[]): number {
  // The default of 0 makes a missing coordinate count as zero degrees instead of turning the sum
  // into NaN.
  const rad = (degrees = 0) => (degrees * Math.PI) / 180;
  // Haversine formula: two places one degree of latitude apart on the same meridian come out at
  // about 69 miles.
  const a =
    Math.sin((rad(lat2) - rad(lat1)) / 2) ** 2 +
    Math.cos(rad(lat1)) * Math.cos(rad(lat2)) * Math.sin((rad(lng2) - rad(lng1)) / 2) ** 2;
  return 2 * EARTH_RADIUS_IN_MILES * Math.asin(Math.sqrt(a));
}

function search({ world, data }: Call) {
  const place = list(data['coordinates']).map((value) => number(value) ?? 0);
  const miles = number(data['miles']) ?? 10;
  const zip = text(data['zip']);
  const name = text(data['name']).toLowerCase();
  // An unset flag leaves false in the list, which the filter drops. With neither flag set the list
  // is empty, and pharmacies of every kind pass.
  const kinds = [flag(data['retail']) && 'Retail', flag(data['mail_order']) && 'Mail Order'].filter(
    (kind) => kind !== false,
  );
  const away = (pharmacy: Pharmacy) => distance(place, [Number(pharmacy['lat']), Number(pharmacy['lng'])]);
  const found = world.pharmacies.where((pharmacy) => {
    // A zip code replaces the distance test: "10001" matches whatever begins with "100", and the
    // miles are ignored.
    const isNear = zip ? text(pharmacy['zip_code']).startsWith(zip.slice(0, 3)) : away(pharmacy) <= miles;
    const isWanted =
      kinds.length === 0 || kinds.some((kind) => text(pharmacy['pharmacy_specialties']).includes(kind));
    return isNear && isWanted && pharmacy.store_name.toLowerCase().includes(name);
  });
  return { pharmacies: zip ? found : found.sort((one, other) => away(one) - away(other)) };
}

/** The practice's recommended pharmacy, for a patient who skips the choice and has none. */
function defaultPharmacyOf(world: World, person: User) {
  const preferences = world.practices.get(person.primary_practice_id)?.preferences;
  return world.pharmacies.get(preferences?.find(({ name }) => name === 'default_pharmacy')?.value);
}

function choose(call: Call) {
  const { world, user, params, data } = call;
  const person = reachOwnUser(world, user, params['id']);
  const wanted = record(data['favorite_pharmacy']);
  // Skipping keeps the pharmacy the person has and falls back on the practice's default. Otherwise
  // pharmacy_id is tried before the record's own id.
  const pharmacy = flag(data['skip'])
    ? (world.pharmacies.get(person.pharmacy_id) ?? defaultPharmacyOf(world, person))
    : (world.pharmacies.find(({ pharmacy_id }) => pharmacy_id === number(wanted['pharmacy_id'])) ??
      world.pharmacies.get(wanted['id']));
  if (!pharmacy) throw missing('This pharmacy');
  person.pharmacy_id = pharmacy.id;
  return { pharmacy };
}

export const pharmacyRoutes: Routes = {
  'POST v2 /pharmacies/new_search': search,
  'GET v2 /pharmacies/:id': ({ world, params }) => {
    const pharmacy = world.pharmacies.get(params['id']);
    if (!pharmacy) throw missing('This pharmacy');
    return { pharmacy };
  },
  'POST v2 /current_user/:id/favorite_pharmacy': choose,
  'POST v2 /current_user/:creator/dependents/:id/favorite_pharmacy': choose,
};
