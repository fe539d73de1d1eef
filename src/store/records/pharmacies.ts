import { type Fields, mapPayloadToID } from '../record-table';
import type { ID } from '../template';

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
    phone: string;
    fax: string;
  }> {
  id: ID;
}

export const template = { pharmacies: mapPayloadToID<Pharmacy>() };
