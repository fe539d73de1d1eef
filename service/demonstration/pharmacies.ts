/*
 * Loads a fixed directory of pharmacies in two cities into the world, turning each short row into
 * a full record. Ids and phone numbers are derived from how many pharmacies the table already
 * holds, so they run on from one city to the next. The order of the rows matters, because
 * people.ts and prescriptions.ts pick pharmacies by position.
 */
import type { World } from '../world';

/** Most of them are spelt as a pharmacy directory has them: in capitals, shortened, with store numbers. */
const PHARMACIES = {
  'Portland, ME': [
    ['Cove Road Pharmacy', '90 Cove Road', '04103', 43.6838, -70.2871],
    ['Harbor Drugs', '3 Harbor Street', '04101', 43.6584, -70.2551],
    ['Eastgate Pharmacy', '410 Eastgate Avenue', '04102', 43.6617, -70.2822],
    ['Pineview Mail Order', '1 Pineview Park', '04106', 43.6306, -70.2901],
    ['HILLSIDE PHARMACY #0452', '77 N. HILLSIDE AVE.', '041032214', 43.6962, -70.3105],
    ['CMTY HLTH CNTR PHARM #2', '180 PARK ST.', '04102', 43.6702, -70.3124],
    ['GreenLeafPharmacy', '25 ORCHARD LANE', '04103', 43.7008, -70.2662],
    ['MILL POND APOTHECARY', '6 MILL POND RD', '04092', 43.6771, -70.3712],
    ['RIVERBEND DRUG #17', '940 RIVERBEND BLVD', '04092', 43.6905, -70.3874],
    ['NORTH SHORE PHARM', '212 SHORE RD', '04105', 43.7391, -70.2259],
    ["FAMILY'S DRUG", '58 OAK HILL PLAZA', '04074', 43.5902, -70.3345],
  ],
  'Boston, MA': [
    ['BEACON LANE PHARMACY #8', '14 BEACON LANE', '02108', 42.3579, -71.0668],
    ['MEM HOSP OUTPT PHARM', '300 WILLOW AVE.', '021151804', 42.3398, -71.1012],
    ['WHARF SIDE DRUG', '9 WHARF ST', '02110', 42.3712, -71.0524],
  ],
} as const;

export function addPharmacies(world: World): void {
  for (const [place, pharmacies] of Object.entries(PHARMACIES)) {
    // The key holds both parts, so it must keep its comma and single space: 'Portland, ME' gives
    // the city Portland and the state ME.
    const [city, state] = place.split(', ');
    for (const [store_name, address1, zip_code, lat, lng] of pharmacies) {
      // Counted again for each row, before the row is added. In an empty world the first gets
      // pharmacy_id 7001 and the fourteenth 7014. Phone and fax numbers start 20 apart, so a 21st
      // pharmacy would have the first one's fax number as its phone.
      const count = world.pharmacies.all().length;
      // Coordinates are stored as text and the specialties as a JSON string. The test for Mail
      // Order is case-sensitive, so a name in capitals would count as retail.
      world.pharmacies.add({
        store_name,
        address1,
        address2: null,
        city,
        state,
        zip_code,
        lat: String(lat),
        lng: String(lng),
        pharmacy_id: 7001 + count,
        primary_phone: String(2075550160 + count),
        primary_fax: String(2075550180 + count),
        pharmacy_specialties: JSON.stringify([store_name.includes('Mail Order') ? 'Mail Order' : 'Retail']),
        active: true,
      });
    }
  }
}
