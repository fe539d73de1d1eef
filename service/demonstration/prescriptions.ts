/*
 * Ties patients to pharmacies and records medication: two favourites of Amara's and one
 * prescription from a past visit of Elena's. It has to run after addPharmacies and addVisits,
 * because it finds pharmacies by position and the visit by patient and state. Without them the
 * lookups give undefined, and reading an id from that throws.
 */
import { both } from '../core/language';
import { findDrug, getOrderedName } from '../resources/drugs';
import type { World } from '../world';
import type { People } from './people';

/** Pharmacies for the patients who are being seen, a provider's favourites, and what a past visit prescribed. */
export function addPrescriptions(world: World, { amara, elena, george, hannah, marcus }: People): void {
  // Positions 0, 2 and 4 are Cove Road, Eastgate and Hillside; the gaps skip Harbor Drugs and the
  // mail order pharmacy. A row inserted before them in PHARMACIES would move these patients to
  // other pharmacies.
  const [coveRoad, , eastgate, , hillside] = world.pharmacies.all();
  hannah.pharmacy_id = eastgate!.id;
  marcus.pharmacy_id = hillside!.id;
  george.pharmacy_id = coveRoad!.id;

  // Shared by the favourite and the prescription, so the two agree. If findDrug found nothing, the
  // spread itself wouldn't fail; the fields of the drug would just be missing.
  const amoxicillin = {
    ...findDrug('Amoxicillin (oral - capsule)', '500 mg')!,
    days_supply: 10,
    refills: 0,
    instructions: both('Use 1 Capsule twice a day.', 'Tomar 1 cápsula dos veces al día.'),
    pharmacy_notes: '',
    is_dme: false,
  };
  const favorites = world.own('favorite_medications');
  // One capsule twice a day for 10 days makes the 20 that are dispensed here and prescribed below.
  favorites.add({
    ...amoxicillin,
    user_id: amara.id,
    frequency: '(bid) Twice a day',
    dose: 1,
    dispense: 20,
    substitutions: true,
  });
  // Three meals a day for 30 days use 90 strips, so 100 cover the days_supply.
  favorites.add({
    user_id: amara.id,
    name: both('Glucose test strips', 'Tiras reactivas de glucosa'),
    dme_type: 'Supply',
    dispense: 100,
    dispense_unit_id: 76,
    days_supply: 30,
    refills: 3,
    instructions: both('Test before each meal.', 'Medir antes de cada comida.'),
    is_dme: true,
  });

  // Elena's other past visits are paid or canceled, so the sore throat is the one that matches.
  const soreThroat = world.visits.find(
    (visit) => visit.patient_id === elena.id && visit.state === 'completed',
  )!;
  // Here pharmacy_id is the directory number, such as 7001, whereas a user's pharmacy_id holds the
  // id of the record.
  world.own('prescriptions').add({
    ...amoxicillin,
    visit_id: soreThroat.id,
    drug_name: getOrderedName(amoxicillin),
    quantity: 20,
    dispense_unit: 'Capsule(s)',
    no_substitutions: false,
    pharmacy_id: coveRoad!.pharmacy_id,
    status: 'PharmacyVerified',
    date_prescribed: soreThroat['completed_at'],
  });
}
