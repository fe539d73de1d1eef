import { type Call, OK, type Routes } from '../core/calls';
import { ids, list, number, record, required, text } from '../core/input';
import { forbidden, Refusal } from '../core/refusals';
import type { Fields, Stored } from '../core/tables';
import { reachVisit } from '../rights';

interface Prescription extends Stored {
  visit_id: number;
  status: string | null;
  pharmacy_id: number;
}

const P = '/practices/:practiceID/patients/:patientID/visits/:id/prescriptions';

const table = ({ world }: Call) => world.own<Prescription>('prescriptions');

function reachPrescribing(call: Call) {
  const visit = reachVisit(call.world, call.user, call.params['id'], 'record');
  if (call.user.role !== 'physician') throw forbidden();
  return visit;
}

function answer(call: Call) {
  const visit = reachVisit(call.world, call.user, call.params['id'], 'record');
  const prescriptions = table(call)
    .where(({ visit_id }) => visit_id === visit.id)
    .map((one) => ({ ...one, pharmacy: pharmacyOf(call, one.pharmacy_id) }));
  return { prescriptions, pharmacies: [] };
}

const pharmacyOf = ({ world }: Call, id: unknown) =>
  world.pharmacies.find((one) => one.pharmacy_id === number(id) || one.id === number(id)) ?? null;

function write(call: Call, medication: Fields): Prescription {
  const visit = reachPrescribing(call);
  const known = table(call).get(medication['id']);
  const fields = {
    ...medication,
    name: text(medication['name'] ?? medication['display_name'] ?? medication['medicationName']),
    pharmacy_id: number(medication['pharmacy_id'] ?? medication['pharmacyID']) ?? 0,
    visit_id: visit.id,
  };
  if (fields.name === '') throw new Refusal(422, 'The medication has no name.', 'invalid-parameters');
  if (known?.visit_id === visit.id) return Object.assign(known, fields, { status: 'Edited' });
  return table(call).add({ ...fields, id: undefined, status: 'Entered' });
}

const MEDICATIONS: Record<string, string[]> = {
  Amoxicillin: ['250 mg capsule', '500 mg capsule', '400 mg/5 mL suspension'],
  Albuterol: ['90 mcg/actuation inhaler'],
  Atorvastatin: ['10 mg tablet', '20 mg tablet', '40 mg tablet'],
  Ibuprofen: ['400 mg tablet', '600 mg tablet'],
  Lisinopril: ['5 mg tablet', '10 mg tablet', '20 mg tablet'],
  Metformin: ['500 mg tablet', '850 mg tablet'],
};

export const prescriptionRoutes: Routes = {
  [`GET v2 ${P}`]: answer,
  [`POST v2 ${P}`]: (call) => {
    const written = list(call.data['prescriptions']).map((one) =>
      write(call, record(record(one)['medication'])),
    );
    if (written.length === 0) throw new Refusal(422, 'There is nothing to prescribe.', 'invalid-parameters');
    return { success: true, entered_dosespot_prescription_ids: written.map(({ id }) => id) };
  },
  [`POST v2 ${P}/save_prescription`]: (call) => {
    write(call, record(call.data['prescription']));
    return OK;
  },
  [`POST v2 ${P}/delete_prescription`]: (call) => {
    reachPrescribing(call);
    const prescription = table(call).get(call.data['prescription_id']);
    if (prescription?.visit_id === Number(call.params['id'])) table(call).remove(prescription.id);
    return answer(call);
  },
  [`POST v2 ${P}/send_prescriptions`]: (call) => {
    const visit = reachPrescribing(call);
    if (!call.world.users.get(visit.patient_id)?.['phone_cell']) {
      throw new Refusal(422, 'The patient has no phone number.', 'eprescribe-patient-phone-number-invalid');
    }
    for (const one of table(call).pick(ids(call.data['dosespot_prescription_ids']))) {
      if (one.visit_id === visit.id) one.status = 'eRxSent';
    }
    return answer(call);
  },
  'GET v2 /visits/:id/prescriptions': answer,

  'POST v2 /dose_spot/medication_quick_search.json': ({ data }) => {
    const term = text(data['term']).toLowerCase();
    return Object.keys(MEDICATIONS).filter((name) => name.toLowerCase().includes(term));
  },
  'POST v2 /dose_spot/medication_strength_search.json': ({ data }) =>
    MEDICATIONS[text(data['medication'])] ?? [],
  'POST v2 /dose_spot/medication_select.json': ({ data }) => {
    const { medication, strength } = required(data, 'medication', 'strength');
    return {
      name: medication,
      strength,
      dispense_unit_id: 24,
      schedule: '0',
      lexi_gen_product_id: 1000 + medication.length,
      lexi_drug_syn_id: 2000 + medication.length,
      lexi_synonym_type_id: 59,
    };
  },
  'POST v2 /dose_spot/save_to_favorites.json': ({ world, user, data }) => {
    required(data, 'name');
    world.own('favorite_medications').add({ ...data, id: undefined, user_id: user.id });
    return OK;
  },
  'POST v2 /dose_spot/favorites_quick_search.json': ({ world, user, data }) => {
    const term = text(data['term']).toLowerCase();
    return world
      .own('favorite_medications')
      .where(({ user_id, name }) => user_id === user.id && text(name).toLowerCase().includes(term));
  },
};
