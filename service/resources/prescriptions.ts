/*
 * Keeps the prescriptions of a visit from entry to sending. A new one is "Entered", a change makes
 * it "Edited" and sending makes it "eRxSent", after which reachUnsent refuses to change, delete or
 * send it again. Reading needs access to the visit's record, while writing also needs a provider,
 * which reachPrescribing checks. Entry and change both pass through readOrder, so the same rules
 * on drugs hold for both.
 */
import { type Call, OK, type Routes } from '../core/calls';
import { flag, ids, list, number, only, record, text } from '../core/input';
import { forbidden, invalid, missing, Refusal } from '../core/refusals';
import type { Fields, Stored } from '../core/tables';
import { phoneOf } from '../people';
import { isProvider, reachVisit } from '../rights';
import { findDrugByID, getOrderedName, UNIT_NAMES } from './drugs';

/**
 * Here pharmacy_id is the pharmacy's member of that name and not the id of its record, so it is
 * looked up with pharmacyOf.
 */
interface Prescription extends Stored {
  visit_id: number;
  status: string;
  pharmacy_id: number;
}

const P = '/practices/:practiceID/patients/:patientID/visits/:id/prescriptions';

const table = ({ world }: Call) => world.own<Prescription>('prescriptions');

function reachPrescribing(call: Call) {
  const visit = reachVisit(call.world, call.user, call.params['id'], 'record');
  if (!isProvider(call.user)) throw forbidden();
  return visit;
}

/**
 * Each prescription is copied before its pharmacy is attached, so the table keeps only the number.
 * An unknown pharmacy shows as null.
 */
function answer(call: Call) {
  const visit = reachVisit(call.world, call.user, call.params['id'], 'record');
  const prescriptions = table(call)
    .where(({ visit_id }) => visit_id === visit.id)
    .map((one) => ({ ...one, pharmacy: pharmacyOf(call, one.pharmacy_id) }));
  return { prescriptions, pharmacies: [] };
}

const pharmacyOf = ({ world }: Call, id: unknown) =>
  world.pharmacies.find((one) => one.pharmacy_id === number(id)) ?? null;

/** What a new and a changed prescription have in common, from the members that both requests carry. */
function readOrder(sent: Fields, name: string, days: unknown, type: unknown) {
  if (name === '') throw invalid('The medication has no name.');
  // An id that finds no drug is no error: the order then keeps the name as sent, has no strength
  // and skips the two checks below.
  const drug = findDrugByID(sent['lexi_gen_product_id']);
  // Either of the drug's two names is accepted, but the ordered name is what gets stored.
  if (drug && ![drug.name, getOrderedName(drug)].includes(name))
    throw invalid('The name and the ids are those of different drugs.');
  if (drug && drug.schedule !== '0') throw invalid('Controlled substances cannot be prescribed.');
  // A unit that cannot be read counts as 0. A unit without a name in UNIT_NAMES leaves
  // dispense_unit null, and one named "tablet" would read "tablet(s)".
  const unitID = number(sent['dispense_unit_id']) ?? 0;
  return {
    ...only(sent, ['lexi_gen_product_id', 'lexi_drug_syn_id', 'lexi_synonym_type_id']),
    drug_name: drug ? getOrderedName(drug) : name,
    strength: drug?.strength ?? null,
    is_dme: text(type) !== '',
    free_text_type: text(type) || null,
    quantity: number(sent['dispense']) ?? null,
    dispense_unit_id: unitID,
    dispense_unit: UNIT_NAMES[unitID] ? `${UNIT_NAMES[unitID]}(s)` : null,
    days_supply: number(days) ?? null,
    refills: number(sent['refills']) ?? 0,
    no_substitutions: flag(sent['no_substitutions']),
    instructions: text(sent['instructions']),
    pharmacy_notes: text(sent['pharmacy_notes']),
  };
}

function create(call: Call) {
  const visit = reachPrescribing(call);
  // All orders are read and checked before the first is added, so one bad order stores none of
  // them.
  const orders = list(call.data['prescriptions']).map((one) => {
    const sent = record(record(one)['medication']);
    const pharmacy = pharmacyOf(call, sent['pharmacy_id']);
    if (!pharmacy) throw invalid('The prescription has no pharmacy.');
    const order = readOrder(sent, text(sent['display_name']), sent['days_supply'], sent['free_text_type']);
    return { ...order, visit_id: visit.id, pharmacy_id: pharmacy.pharmacy_id, status: 'Entered' };
  });
  if (orders.length === 0) throw invalid('There is nothing to prescribe.');
  return { success: true, entered_dosespot_prescription_ids: orders.map((one) => table(call).add(one).id) };
}

/**
 * A prescription of another visit is refused just like one that does not exist, since an absent
 * one has no visit_id to match either.
 */
function reachUnsent(call: Call, id: unknown): Prescription {
  const visit = reachPrescribing(call);
  const prescription = table(call).get(id);
  if (prescription?.visit_id !== visit.id) throw missing('This prescription');
  if (!['Entered', 'Edited'].includes(prescription.status)) throw invalid('This prescription has been sent.');
  return prescription;
}

function change(call: Call) {
  const sent = record(call.data['prescription']);
  // The members of a change are called name, duration and freeTextType where a new order has
  // display_name, days_supply and free_text_type.
  const order = readOrder(sent, text(sent['name']), sent['duration'], sent['freeTextType']);
  // readOrder gives a value to each field it fills, so members left out are reset: without refills
  // the stored count becomes 0. The pharmacy is not among these fields and stays.
  Object.assign(reachUnsent(call, sent['id']), order, { status: 'Edited' });
  return OK;
}

function send(call: Call) {
  const visit = reachPrescribing(call);
  if (!phoneOf(call.world, visit.patient_id)) {
    throw new Refusal(422, 'The patient has no phone number.', 'eprescribe-patient-phone-number-invalid');
  }
  // Every id is reached before any status changes, so one that was already sent stops the whole
  // batch with nothing marked.
  const prescriptions = ids(call.data['dosespot_prescription_ids']).map((id) => reachUnsent(call, id));
  for (const one of prescriptions)
    Object.assign(one, { status: 'eRxSent', date_prescribed: new Date().toISOString() });
  return answer(call);
}

export const prescriptionRoutes: Routes = {
  [`GET v2 ${P}`]: answer,
  [`POST v2 ${P}`]: create,
  [`POST v2 ${P}/save_prescription`]: change,
  [`POST v2 ${P}/delete_prescription`]: (call) => {
    table(call).remove(reachUnsent(call, call.data['prescription_id']).id);
    return answer(call);
  },
  [`POST v2 ${P}/send_prescriptions`]: send,
  'GET v2 /visits/:id/prescriptions': answer,
};
