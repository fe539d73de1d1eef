/*
 * Keeps addresses in a table by id and finds the one that belongs to another record. Such a record
 * may point to its address by id or carry it along, and the stored one is preferred, as later
 * updates reach only that.
 */
import { getCurrentUser } from '../core/people';
import { mapToArray, recordAt } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import type { ID } from '../template';

export interface Address
  extends Fields<{
    line1: string;
    line2: string;
    city: string;
    state: string;
    zip: string;
    country: string;
    latitude: number;
    longitude: number;
  }> {
  id: number;
}

/** A record that names its address, or holds it. */
interface Addressed {
  address_id?: ID | null;
  /**
   * Only the first is looked up.
   */
  address_ids?: ID[] | null;
  address?: Address | null;
}

export const template = { addresses: mapPayloadToID<Address>() };

export const getAddresses = createSelector('data.addresses', (addresses) => mapToArray(addresses));

/**
 * Undefined for a missing id, an unknown one, or an address that is still awaiting its data.
 */
export const getAddress = (state: StoreState, id: ID | null | undefined) =>
  recordAt(state.data.addresses, id);

/** The stored address that a record names, else the one it holds. */
export function getModelAddress(
  state: StoreState,
  owner: Addressed | ID | null | undefined,
): Address | undefined {
  if (!owner) return undefined;
  // A bare id is taken as the address's own, not as that of its owner.
  if (typeof owner !== 'object') return getAddress(state, owner);
  return (
    getAddress(state, owner.address_id) ??
    getAddress(state, owner.address_ids?.[0]) ??
    owner.address ??
    undefined
  );
}

/** @alias */
export const getUserAddress = getModelAddress;

export const getCurrentUserAddress = (state: StoreState) => getModelAddress(state, getCurrentUser(state));
