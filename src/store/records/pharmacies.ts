import { getCurrentUser, getUser } from '../core/people';
import { mapToArray, type Reference, recordAt } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import type { ID } from '../template';
import type { User } from './users';

/** One that came inside a user has the service's names (`store_name`); one from a search the application's (`name`). */
export interface Pharmacy
  extends Fields<{
    pharmacy_id: ID;
    store_name: string;
    address1: string;
    address2: string;
    city: string;
    state: string;
    zip_code: string;
    /** Decimal text. */
    lat: string;
    lng: string;
    name: string;
    line1: string;
    line2: string;
    zip: string;
    location: { lat: number; lng: number };
    /** The e-prescribing service's id, which the service's names call `pharmacy_id`. */
    dosespot_pharmacy_id: ID;
    /** A list written as one text: ["Retail", "Mail Order"]. */
    pharmacy_specialties: string;
    primary_phone: string;
    primary_fax: string;
    /** Only false says that it can no longer be chosen. */
    active: boolean;
  }> {
  id: ID;
}

export const template = { pharmacies: mapPayloadToID<Pharmacy>() };

export const getPharmacies = createSelector('data.pharmacies', (pharmacies) => mapToArray(pharmacies));

export const getPharmacy = (state: StoreState, id: ID | null | undefined) =>
  recordAt(state.data.pharmacies, id);

export const getUserPharmacy = (state: StoreState, user: Reference<User>) =>
  getPharmacy(state, getUser(state, user)?.pharmacy_id);

export const getCurrentUserPharmacy = (state: StoreState) =>
  getPharmacy(state, getCurrentUser(state)?.pharmacy_id);
