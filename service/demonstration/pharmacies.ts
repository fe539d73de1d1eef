import type { World } from '../world';

const PHARMACIES = [
  ['Cove Road Pharmacy', '90 Cove Road', '04103', 43.6838, -70.2871],
  ['Harbor Drugs', '3 Harbor Street', '04101', 43.6584, -70.2551],
  ['Eastgate Pharmacy', '410 Eastgate Avenue', '04102', 43.6617, -70.2822],
  ['Pineview Mail Order', '1 Pineview Park', '04106', 43.6306, -70.2901],
] as const;

export function addPharmacies(world: World): void {
  PHARMACIES.forEach(([store_name, address1, zip_code, lat, lng], index) => {
    world.pharmacies.add({
      store_name,
      address1,
      address2: null,
      city: 'Portland',
      state: 'ME',
      zip_code,
      lat: String(lat),
      lng: String(lng),
      pharmacy_id: 7001 + index,
      primary_phone: '2075550160',
      mail_order: store_name.includes('Mail Order'),
    });
  });
}
