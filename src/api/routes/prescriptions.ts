import type { DrugIDs, Fields } from '@/store';
import { answers, type ID, mainRoute, path } from '../engines';
import { translatePrescriptionResponse } from '../normalise';

interface PrescriptionProps {
  practiceID: ID;
  patientID: ID;
  visitID: ID;
}

const addressOf = ({ practiceID, patientID, visitID }: PrescriptionProps, action?: string) =>
  action
    ? path`/practices/${practiceID}/patients/${patientID}/visits/${visitID}/prescriptions/${action}`
    : path`/practices/${practiceID}/patients/${patientID}/visits/${visitID}/prescriptions`;

/** As the prescription form builds it. */
export interface PrescriptionInput {
  /** Of one that is saved again. */
  id?: ID;
  medicationName?: string | null;
  medicationType?: string | null;
  strength?: string | null;
  dispense?: unknown;
  dispenseUnitID?: ID | null;
  quantity?: unknown;
  refills?: unknown;
  /** Days of supply. */
  duration?: unknown;
  directionsToPatient?: string | null;
  directionsToPharmacy?: string | null;
  substitutionAllowed?: boolean | null;
  pharmacyID?: ID | null;
  /** Ids of the drug database. */
  lexi_drug_syn_id?: ID | null;
  lexi_gen_product_id?: ID | null;
  lexi_synonym_type_id?: ID | null;
  /** For young patients. */
  height?: unknown;
  height_metric?: unknown;
  weight?: unknown;
  weight_metric?: unknown;
  dose?: unknown;
  frequency?: unknown;
  sigRefIndex?: unknown;
  is_dme?: boolean | null;
}

/** The e-prescribing service takes units and yes-or-no as texts. */
const toText = (value: unknown) => (value == null ? undefined : String(value));

const lexiIDs = (prescription: PrescriptionInput) => ({
  lexi_drug_syn_id: prescription.lexi_drug_syn_id ?? null,
  lexi_gen_product_id: prescription.lexi_gen_product_id ?? null,
  lexi_synonym_type_id: prescription.lexi_synonym_type_id ?? null,
});

export const createPrescription = mainRoute({
  require: ['practiceID', 'patientID', 'visitID', 'prescription'],
  request({ prescription, ...visit }: PrescriptionProps & { prescription: PrescriptionInput }) {
    const { height, height_metric, weight, weight_metric } = prescription;
    const medication = {
      dispense: prescription.dispense,
      dispense_unit_id: toText(prescription.dispenseUnitID),
      instructions: prescription.directionsToPatient ?? '',
      ...lexiIDs(prescription),
      no_substitutions: String(!prescription.substitutionAllowed),
      pharmacy_notes: prescription.directionsToPharmacy ?? '',
      refills: prescription.refills,
      pharmacy_id: prescription.pharmacyID,
      display_name: prescription.medicationName,
      free_text_type: prescription.medicationType,
      not_controlled: true,
      days_supply: prescription.duration || undefined,
    };
    return {
      method: 'POST',
      url: addressOf(visit),
      data: { prescriptions: [{ medication }], height, height_metric, weight, weight_metric },
    };
  },
  /** The new prescription's id comes last. */
  mutator: answers<{ entered_dosespot_prescription_ids?: number[] }>(),
});

export const savePrescription = mainRoute({
  require: ['visitID', 'patientID', 'practiceID', 'prescription'],
  request: ({ prescription, ...visit }: PrescriptionProps & { prescription: PrescriptionInput }) => ({
    method: 'POST',
    url: addressOf(visit, 'save_prescription'),
    data: {
      prescription: {
        ...prescription,
        instructions: prescription.directionsToPatient ?? '',
        pharmacy_notes: prescription.directionsToPharmacy ?? '',
        dispense_unit_id: toText(prescription.dispenseUnitID),
        no_substitutions: String(!prescription.substitutionAllowed),
        freeTextType: prescription.medicationType,
        name: prescription.medicationName,
        not_controlled: true,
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
  dispense_unit_id?: ID | null;
  /** Of controlled substances; "0" for any other. */
  schedule?: string | null;
}

/** A provider's prescription to begin others from. Its numbers may come as texts. */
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
