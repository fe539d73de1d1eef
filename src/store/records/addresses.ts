import { type Fields, mapPayloadToID } from '../record-table';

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

export const template = { addresses: mapPayloadToID<Address>() };
