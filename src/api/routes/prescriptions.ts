/*
 * Builds the requests for the prescriptions of a visit, for the search of drugs and for a
 * provider's favourites. A drug is looked up by a term, narrowed by its strength and then
 * selected, which yields the ids that an order carries. Creating, saving, sending, deleting and
 * reading the orders of a visit share `addressOf`, and a new and a changed order share `toOrder`,
 * so a field renamed there changes in both. What is entered keeps one shape, `PrescriptionInput`,
 * and each route translates it to the names its address expects.
 */
import type { DrugIDs, Fields, Prescription } from '@/store';
import { answers, type ID, mainRoute, path } from '../engines';
import { translatePrescriptionResponse } from '../normalise';

interface PrescriptionProps {
  practiceID: ID;
  patientID: ID;
  visitID: ID;
}

/**
 * Practice 1, patient 7 and visit 9 with 'send_prescriptions' give
 * `/practices/1/patients/7/visits/9/prescriptions/send_prescriptions`. The address without an
 * action has a template of its own, so that no empty step is left at its end.
 */
const addressOf = ({ practiceID, patientID, visitID }: PrescriptionProps, action?: string) =>
  action
    ? path`/practices/${practiceID}/patients/${patientID}/visits/${visitID}/prescriptions/${action}`
    : path`/practices/${practiceID}/patients/${patientID}/visits/${visitID}/prescriptions`;

/** What is entered of an order. Numbers are texts, as they were typed, and empty when missing. */
export interface PrescriptionEntry {
  medicationName: string;
  strength: string;
  frequency: string;
  dose: string;
  dispense: string;
  /**
   * Kept as a number here and turned into a text by `toText` on the way out: 7 becomes "7", while
   * null becomes undefined and not the word "null".
   */
  dispenseUnitID: number | null;
  /** Days of supply. */
  duration: string;
  refills: string;
  /**
   * An order carries the opposite, as the text `no_substitutions`: true gives "false", and false
   * or a missing value gives "true". A favourite takes the value unturned, as `substitutions`.
   */
  substitutionAllowed: boolean;
  directionsToPatient: string;
  directionsToPharmacy: string;
  /** The kind of supply. */
  medicationType: string;
}

/**
 * Fields may be left out, so the builders below choose a fallback for each one: an empty text,
 * null or undefined.
 */
export interface PrescriptionInput
  extends DrugIDs,
    Fields<
      PrescriptionEntry & {
        pharmacyID: ID;
        /**
         * Creating an order doesn't send this. Saving a changed order does, with the rest of the
         * record, and so does saving a favourite.
         */
        is_dme: boolean;
        /** For young patients. */
        height: number;
        height_metric: string;
        weight: number;
        weight_metric: string;
        sigRefIndex: ID;
      }
    > {}

/** An order that the service holds, with what is entered anew. The rest goes back to the service as it came. */
export type ChangedPrescription = Omit<Prescription, keyof PrescriptionInput> & PrescriptionInput;

/** The e-prescribing service takes units and yes-or-no as texts. */
const toText = (value: ID | null | undefined) => (value == null ? undefined : String(value));

/** What a new and a changed order have in common, by the service's names. */
const toOrder = (prescription: PrescriptionInput) => ({
  dispense: prescription.dispense,
  dispense_unit_id: toText(prescription.dispenseUnitID),
  refills: prescription.refills,
  no_substitutions: String(!prescription.substitutionAllowed),
  instructions: prescription.directionsToPatient ?? '',
  pharmacy_notes: prescription.directionsToPharmacy ?? '',
  not_controlled: true,
});

/**
 * Missing ids become null and not undefined, so the three keys stay in the request. A changed
 * order doesn't need this helper, as it carries its ids within the record.
 */
const lexiIDs = (prescription: PrescriptionInput) => ({
  lexi_drug_syn_id: prescription.lexi_drug_syn_id ?? null,
  lexi_gen_product_id: prescription.lexi_gen_product_id ?? null,
  lexi_synonym_type_id: prescription.lexi_synonym_type_id ?? null,
});

export const createPrescription = mainRoute({
  require: ['practiceID', 'patientID', 'visitID', 'prescription'],
  // Once the order is taken out, `visit` holds just the ids for the address.
  request({ prescription, ...visit }: PrescriptionProps & { prescription: PrescriptionInput }) {
    // These four belong to the patient, so they stand beside the list of prescriptions in the body
    // and not inside the medication.
    const { height, height_metric, weight, weight_metric } = prescription;
    // An empty duration becomes undefined here and is left out, while a favourite keeps it as an
    // empty text. Strength, dose and frequency have no field of their own in a new order.
    const medication = {
      ...toOrder(prescription),
      ...lexiIDs(prescription),
      pharmacy_id: prescription.pharmacyID,
      display_name: prescription.medicationName,
      free_text_type: prescription.medicationType,
      days_supply: prescription.duration || undefined,
    };
    return {
      method: 'POST',
      url: addressOf(visit),
      data: { prescriptions: [{ medication }], height, height_metric, weight, weight_metric },
    };
  },
  reads: ['entered_dosespot_prescription_ids'],
  /** The new prescription's id comes last. */
  mutator: answers<{ entered_dosespot_prescription_ids?: number[] }>(),
});

export const savePrescription = mainRoute({
  require: ['visitID', 'patientID', 'practiceID', 'prescription'],
  // The order of the spreads matters: the held record comes first and the entered values overwrite
  // it. A record with quantity 10.5 and a new `dispense` of '20' goes out with quantity '20';
  // spread last, the record would bring 10.5 back. An entered field that is missing also replaces
  // the former value, with undefined.
  request: ({ prescription, ...visit }: PrescriptionProps & { prescription: ChangedPrescription }) => ({
    method: 'POST',
    url: addressOf(visit, 'save_prescription'),
    data: {
      prescription: {
        ...prescription,
        ...toOrder(prescription),
        name: prescription.medicationName,
        freeTextType: prescription.medicationType,
        // The new values also by the order's own names, which would else carry the former ones.
        drug_name: prescription.medicationName,
        quantity: prescription.dispense,
        days_supply: prescription.duration,
        dme_type: prescription.medicationType,
        free_text_type: prescription.medicationType,
      },
    },
  }),
});

export const deletePrescription = mainRoute({
  require: ['practiceID', 'patientID', 'visitID', 'prescriptionID'],
  request: ({ prescriptionID, ...visit }: PrescriptionProps & { prescriptionID: ID }) => ({
    method: 'POST',
    url: addressOf(visit, 'delete_prescription'),
    data: { prescription_id: prescriptionID },
  }),
  mayBeEmpty: true,
  mutator: translatePrescriptionResponse,
});

export const sendPrescription = mainRoute({
  require: ['visitID', 'patientID', 'practiceID', 'prescriptionIDs'],
  // Takes a list, so several orders can go out with one request; deleting takes a single id.
  request: ({ prescriptionIDs, ...visit }: PrescriptionProps & { prescriptionIDs: readonly ID[] }) => ({
    method: 'POST',
    url: addressOf(visit, 'send_prescriptions'),
    data: { dosespot_prescription_ids: prescriptionIDs },
  }),
  mayBeEmpty: true,
  mutator: translatePrescriptionResponse,
});

export const getPrescriptionsByVisitID = mainRoute({
  require: ['practiceID', 'patientID', 'visitID'],
  // The same address as for a new order; only the method tells reading from creating.
  request: (visit: PrescriptionProps) => ({ url: addressOf(visit) }),
  mutator: translatePrescriptionResponse,
});

export const visitOrderPrescriptions = mainRoute({
  require: ['visitID', 'prescriptions'],
  request: ({ visitID, prescriptions }: { visitID: ID; prescriptions: unknown }) => ({
    url: path`/visits/${visitID}/prescriptions`,
    data: { prescriptions },
  }),
});

export const doseSpotSearchMedications = mainRoute({
  require: ['term', 'visitID'],
  // The answer may mix plain names with objects that have a `name`, so a caller has to handle
  // both.
  request: ({ term, visitID }: { term: string; visitID: ID }) => ({
    method: 'POST',
    url: path`/dose_spot/medication_quick_search.json`,
    data: { term, visit_id: visitID },
  }),
  mutator: answers<(string | { name: string })[]>(),
});

export const doseSpotGetMedicationStrength = mainRoute({
  require: ['medication', 'visitID'],
  request: ({ medication, visitID }: { medication: string; visitID: ID }) => ({
    method: 'POST',
    url: path`/dose_spot/medication_strength_search.json`,
    data: { medication, visit_id: visitID },
  }),
  mutator: answers<string[]>(),
});

/** A drug in one strength. */
export interface Medication extends DrugIDs {
  /**
   * May be a number or a text here, whereas an entry holds a number or null; convert it before it
   * goes into a `dispenseUnitID`.
   */
  dispense_unit_id?: ID | null;
  /** Of controlled substances; "0" for any other. */
  schedule?: string | null;
}

/** A favourite: a provider's template for prescriptions. Its numbers may come as texts. */
export interface PrescriptionFavorite
  extends Medication,
    Fields<{
      strength: string;
      frequency: string;
      dose: number | string;
      days_supply: number | string;
      dispense: number | string;
      refills: number | string;
      substitutions: boolean;
      instructions: string;
      pharmacy_notes: string;
      is_dme: boolean;
      dme_type: string;
    }> {
  name: string;
}

export const doseSpotSelectMedication = mainRoute({
  require: ['medication', 'strength', 'visitID'],
  // Needs the strength as well as the name, because the ids in the answer stand for a drug in one
  // strength.
  request: (props: { medication: string; strength: string; visitID: ID }) => ({
    method: 'POST',
    url: path`/dose_spot/medication_select.json`,
    data: { medication: props.medication, strength: props.strength, visit_id: props.visitID },
  }),
  mutator: answers<Medication>(),
});

/** Finds all favourites without a term. */
export const doseSpotFavoritesQuickSearch = mainRoute({
  request: ({ term }: { term?: string | null }) => ({
    method: 'POST',
    url: path`/dose_spot/favorites_quick_search.json`,
    data: { term: term ?? '' },
  }),
  mutator: answers<PrescriptionFavorite[]>(),
});

export const doseSpotSaveMedicationToFavorites = mainRoute({
  require: ['prescription'],
  // The fixed schedule '0' marks a drug that isn't controlled, in line with `not_controlled: true`
  // in an order. Here `substitutions` goes as a real yes-or-no, not as a text.
  request: ({ prescription }: { prescription: PrescriptionInput }) => ({
    method: 'POST',
    url: path`/dose_spot/save_to_favorites.json`,
    data: {
      name: prescription.medicationName,
      strength: prescription.strength,
      dispense: prescription.dispense,
      dispense_unit_id: toText(prescription.dispenseUnitID),
      ...lexiIDs(prescription),
      refills: prescription.refills,
      dose: prescription.dose ?? '',
      unit: '',
      frequency: prescription.frequency ?? '',
      days_supply: prescription.duration ?? '',
      instructions: prescription.directionsToPatient ?? '',
      pharmacy_notes: prescription.directionsToPharmacy ?? '',
      schedule: '0',
      substitutions: prescription.substitutionAllowed,
      sig_ref_index: prescription.sigRefIndex,
      is_dme: prescription.is_dme,
      dme_type: prescription.medicationType,
    },
  }),
});
