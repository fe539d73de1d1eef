import type { MapPoint } from '@/platform';
import { type Fields, formatPhoneNumber, type Pharmacy } from '@/store';
import { pharmacyNameFormatter } from './pharmacy-name';

// A pharmacy that came inside a user has the service's member names, any other those of the application.

/** A pharmacy, an address or a place's geometry. */
export type Located = Fields<{
  latitude: number | string;
  longitude: number | string;
  lat: number | string;
  lng: number | string;
  location: { lat: number | string; lng: number | string };
}>;

/** The service writes 0 for a position that it doesn't know. */
export function getLocation(record: Located | null | undefined): MapPoint | undefined {
  const latitude = Number(record?.latitude || record?.location?.lat || record?.lat);
  const longitude = Number(record?.longitude || record?.location?.lng || record?.lng);
  return latitude && longitude ? { latitude, longitude } : undefined;
}

const EARTH_RADIUS_IN_MILES = 3958.8;

/** Along the great circle. */
export function milesBetween(from: MapPoint, to: MapPoint): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const haversine = (degrees: number) => Math.sin(radians(degrees) / 2) ** 2;
  const narrowing = Math.cos(radians(from.latitude)) * Math.cos(radians(to.latitude));
  const arc = haversine(to.latitude - from.latitude) + narrowing * haversine(to.longitude - from.longitude);
  return 2 * EARTH_RADIUS_IN_MILES * Math.asin(Math.sqrt(arc));
}

type MaybePharmacy = Pharmacy | null | undefined;

/** The id under which the e-prescribing service knows the pharmacy. */
export const getPharmacyServiceID = (pharmacy: MaybePharmacy) =>
  pharmacy?.dosespot_pharmacy_id || pharmacy?.pharmacy_id || undefined;

/** One pharmacy can have several records, each with an `id` of its own. */
export function isSamePharmacy(one: MaybePharmacy, other: MaybePharmacy): boolean {
  if (!one || !other) return false;
  const [a, b] = [one, other].map(getPharmacyServiceID);
  return a && b ? String(a) === String(b) : one.id != null && String(one.id) === String(other.id);
}

export const getPharmacyName = (pharmacy: MaybePharmacy) =>
  pharmacyNameFormatter(pharmacy?.store_name || pharmacy?.name || '');

/** The texts that show a pharmacy; each is empty when the record lacks it. */
export function describePharmacy(pharmacy: Pharmacy) {
  const zip = String(pharmacy.zip_code || pharmacy.zip || '').replace(/(\d{5})(\d{4})/, '$1-$2');
  const region = [pharmacy.state, zip].filter(Boolean).join(' ');
  return {
    name: getPharmacyName(pharmacy),
    street: addressFormatter(pharmacy.address1 || pharmacy.line1),
    suite: addressFormatter(pharmacy.address2 || pharmacy.line2),
    town: [pharmacy.city, region].filter(Boolean).join(', '),
    specialties: (pharmacy.pharmacy_specialties ?? '').replace(/[[\]"\\]/g, ''),
    phone: formatPhoneNumber(pharmacy.primary_phone),
    fax: formatPhoneNumber(pharmacy.primary_fax),
  };
}

/** Without the points of abbreviations, but with those of numbers: "Carr 2 Km 45.7". */
const addressFormatter = (street: string | null | undefined) =>
  (street ?? '')
    .toLowerCase()
    .replace(/(?<![\p{L}\p{N}_])\p{L}/gu, (letter) => letter.toUpperCase())
    .replace(/(?<!\d)\.|\.(?!\d)/g, '');

/** The list itself when it has the pharmacy, else with the pharmacy in front. */
export const pharmacyListWithHighlightedPharmacy = (pharmacy: MaybePharmacy, list: readonly Pharmacy[]) =>
  !pharmacy || list.some((other) => isSamePharmacy(pharmacy, other)) ? list : [pharmacy, ...list];

/** Where the practice recommends a pharmacy, the chosen one and the recommended one lead the results. */
export function pharmacyListWithSections(
  results: readonly Pharmacy[],
  selected: MaybePharmacy,
  recommended: MaybePharmacy,
): readonly Pharmacy[] {
  if (!recommended || results.length === 0) return results;
  const leading =
    selected && !isSamePharmacy(selected, recommended) ? [selected, recommended] : [recommended];
  return [...leading, ...results.filter((result) => !leading.some((one) => isSamePharmacy(one, result)))];
}
