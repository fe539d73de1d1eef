import type { Pharmacy } from '@/store';
import { get } from '@/utils';
import { cacheValidityCheckerFactory, type ID, mainRoute, path, type RouteRequest } from '../engines';
import { translateGetPharmaciesResponse } from '../normalise';

/** Pharmacies that the service lists by themselves, or under their name. */
const translatePharmacies = (body: unknown) =>
  translateGetPharmaciesResponse(Array.isArray(body) ? { pharmacies: body } : body);

const translateOnePharmacy = (body: unknown) =>
  translatePharmacies(Array.isArray(body) ? body : [get(body, 'pharmacy')]);

interface FavoriteProps {
  userID: ID;
  dependentID?: ID | null;
  pharmacy: PharmacyInput;
}

/** As a screen holds it, or as the service sent it. */
interface PharmacyInput extends Partial<Pharmacy> {
  /** The patient goes on without choosing one. */
  skip?: boolean | null;
  zipCode?: string | null;
}

export const setFavoritePharmacy = mainRoute({
  require: ['userID', 'pharmacy'],
  request({ userID, dependentID, pharmacy }: FavoriteProps) {
    const serviceID = pharmacy.dosespot_pharmacy_id || pharmacy.pharmacy_id;
    return {
      method: 'POST',
      url: dependentID
        ? path`/current_user/${userID}/dependents/${dependentID}/favorite_pharmacy`
        : path`/current_user/${userID}/favorite_pharmacy`,
      data: {
        skip: pharmacy.skip ? true : undefined,
        favorite_pharmacy: {
          ...pharmacy,
          address1: pharmacy.line1 || pharmacy.address1,
          address2: pharmacy.line2 || pharmacy.address2,
          zip_code: pharmacy.zip || pharmacy.zip_code || pharmacy.zipCode,
          store_name: pharmacy.name || pharmacy.store_name,
          dosespot_pharmacy_id: serviceID,
          pharmacy_id: serviceID,
        },
      },
    };
  },
  mutator: (body) => translateOnePharmacy(body).pharmacies[0],
});

/** Pharmacies rarely move: a search is good for 14 days. */
const searchRequest = (data: object): RouteRequest => ({
  method: 'POST',
  url: path`/pharmacies/new_search`,
  data,
  cache: 'pharmacies:searchPharmacies',
  cacheKey: JSON.stringify(data),
  cacheInvalid: cacheValidityCheckerFactory(14 * 86_400_000),
});

interface SearchProps {
  /** Latitude and longitude. */
  coordinates: readonly [number, number];
  miles: number;
  retail: boolean;
  mailOrder: boolean;
  name?: string | null;
}

export const searchPharmacies = mainRoute({
  require: ['coordinates', 'miles', 'retail', 'mailOrder'],
  request: ({ coordinates, miles, retail, mailOrder, name }: SearchProps) =>
    searchRequest({ coordinates, miles, retail, mail_order: mailOrder, name }),
  mutator: translatePharmacies,
});

export const searchPharmaciesZip = mainRoute({
  require: ['zip', 'miles'],
  request: ({ zip, miles }: { zip: string; miles: number }) => searchRequest({ zip, miles }),
  mutator: translatePharmacies,
});

export const getPharmacyByID = mainRoute({
  require: ['pharmacyID'],
  request: ({ pharmacyID }: { pharmacyID: ID }) => ({ url: path`/pharmacies/${pharmacyID}` }),
  mutator: translateOnePharmacy,
});
