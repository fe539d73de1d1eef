import pluralize from 'pluralize';
import type { ChangedPrescription, PrescriptionEntry, PrescriptionFavorite, PrescriptionInput } from '@/api';
import type { DrugIDs, Prescription, PrescriptionSummary } from '@/store';
import { toNumber } from '@/utils';
import { DIRECTIONS, UNITS } from './prescription-constants';

export const EMPTY_ENTRY: PrescriptionEntry = {
  medicationName: '',
  strength: '',
  frequency: '',
  dose: '',
  dispenseUnitID: null,
  dispense: '',
  duration: '',
  refills: '',
  substitutionAllowed: true,
  directionsToPatient: '',
  directionsToPharmacy: '',
  medicationType: '',
};

const asText = (value: string | number | null | undefined) => String(value ?? '');
/** "30", also for the service's "30.0". A typed "1-2" isn't a number. */
const asNumberText = (value: string | number | null | undefined) => asText(toNumber(value));

const findFrequency = (label: string) => DIRECTIONS.find((row) => row.label === label);

export const needsDispenseInput = ({ frequency }: PrescriptionEntry) =>
  Boolean(findFrequency(frequency)?.needs_dispense_input);

/** The id of "Tablet(s)". */
function getDispenseUnitID(unit: string | null | undefined): number | undefined {
  const name = unit?.split('(s)')[0]?.toLowerCase();
  return UNITS.find((row) => row.name.toLowerCase() === name)?.id;
}

/** The frequency and dose of directions that the form has written; nothing for typed ones. */
export function readDirections(entry: PrescriptionEntry) {
  const dose = /^Use ([\d.]+) /.exec(entry.directionsToPatient)?.[1] ?? '';
  return DIRECTIONS.map(({ label: frequency }) => ({ frequency, dose })).find(
    (schedule) => writeDirections({ ...entry, ...schedule }) === entry.directionsToPatient,
  );
}

/**
 * The order as the service holds it. The summary adds what the service doesn't keep: the frequency, the dose, and the
 * drug's name in the drug search. Where it has missed the order's last change, the directions tell the dose.
 */
export function entryOfPrescription(
  prescription: Prescription,
  summary?: PrescriptionSummary,
): PrescriptionEntry {
  const entry: PrescriptionEntry = {
    medicationName: asText((!prescription.is_dme && summary?.medication_name) || prescription.drug_name),
    strength: asText(prescription.strength),
    frequency: asText(summary?.frequency),
    dose: asNumberText(summary?.dose),
    dispenseUnitID:
      getDispenseUnitID(prescription.dispense_unit) ?? (Number(prescription.dispense_unit_id) || null),
    dispense: asNumberText(prescription.quantity),
    duration: asNumberText(prescription.days_supply),
    refills: asNumberText(prescription.refills),
    substitutionAllowed: String(prescription.no_substitutions) !== 'true',
    directionsToPatient: asText(prescription.instructions),
    directionsToPharmacy: asText(prescription.pharmacy_notes),
    medicationType: asText(prescription.dme_type || prescription.free_text_type || summary?.free_text_type),
  };
  return { ...entry, ...(writeDirections(entry) !== entry.directionsToPatient && readDirections(entry)) };
}

export const entryOfFavorite = (favorite: PrescriptionFavorite): PrescriptionEntry => ({
  medicationName: favorite.name,
  strength: asText(favorite.strength),
  frequency: asText(favorite.frequency),
  dose: asNumberText(favorite.dose),
  dispenseUnitID: Number(favorite.dispense_unit_id) || null,
  dispense: asNumberText(favorite.dispense),
  duration: asNumberText(favorite.days_supply),
  refills: asNumberText(favorite.refills),
  substitutionAllowed: favorite.substitutions ?? true,
  directionsToPatient: asText(favorite.instructions),
  directionsToPharmacy: asText(favorite.pharmacy_notes),
  medicationType: asText(favorite.dme_type),
});

/** Dose × days × doses a day. Without a dose the amount stays. */
export function computeDispense(entry: PrescriptionEntry): string {
  const dose = toNumber(entry.dose);
  if (dose === undefined) return entry.dispense;
  const days = Math.trunc(toNumber(entry.duration, 0));
  return String(Number((dose * days * (findFrequency(entry.frequency)?.multiplier ?? 0)).toFixed(5)));
}

/** "Use 2 Capsules twice a day." In English for everyone: the pharmacy prints it. */
export function writeDirections(entry: PrescriptionEntry): string {
  const unit = !needsDispenseInput(entry) && UNITS.find(({ id }) => id === entry.dispenseUnitID);
  const amount = unit ? [asNumberText(entry.dose), pluralize(unit.name, Number(entry.dose))] : [];
  return ['Use', ...amount, findFrequency(entry.frequency)?.note].filter(Boolean).join(' ');
}

/** Only a schedule that reads as 0 is known to be no controlled substance. */
export const isAllowedSchedule = (schedule: string | number | null | undefined) =>
  Number.parseInt(asText(schedule), 10) === 0;

/** The entry for the routes, without the fields that the form hides. */
export function toRequestValues(entry: PrescriptionEntry, medicationMode: boolean): PrescriptionInput {
  const { strength, frequency, dose, medicationType, ...shared } = entry;
  return {
    ...shared,
    medicationName: entry.medicationName.trim(),
    directionsToPatient: entry.directionsToPatient.trim(),
    directionsToPharmacy: entry.directionsToPharmacy.trim(),
    dispense: asNumberText(entry.dispense),
    ...(medicationMode
      ? { strength, frequency, dose: needsDispenseInput(entry) ? '' : asNumberText(dose) }
      : { medicationType }),
  };
}

/** A saved prescription with its changes. When the drug has changed, the ids of the former one go. */
export function toEditedPrescription(
  saved: Prescription,
  values: PrescriptionInput,
  isNewDrug: boolean,
): ChangedPrescription {
  const { rx_cui, lexi_gen_product_id, lexi_drug_syn_id, lexi_synonym_type_id, refills, ...others } = saved;
  const unit = UNITS.find(({ id }) => id === values.dispenseUnitID);
  return {
    ...others,
    ...(!isNewDrug && { rx_cui, lexi_gen_product_id, lexi_drug_syn_id, lexi_synonym_type_id }),
    ...values,
    dispense_unit: unit && `${unit.name}(s)`,
  };
}

/** Compares the drug and its strength by their id. Supplies have none. */
export const isSameDrug = ({ lexi_gen_product_id: one }: DrugIDs, { lexi_gen_product_id: other }: DrugIDs) =>
  !one || !other || String(one) === String(other);

/** Whether the service's order is the one that these values asked for. */
export const isOrderOf = (order: Prescription, values: PrescriptionInput) =>
  isSameDrug(order, values) &&
  (!order.is_dme || order.drug_name === values.medicationName) &&
  Number(order.quantity) === Number(values.dispense) &&
  order.instructions === values.directionsToPatient;

export const summarize = (
  id: number,
  { medicationName, dose, frequency, medicationType }: PrescriptionInput,
): PrescriptionSummary => ({
  id,
  medication_name: medicationName,
  dose: dose ? Number.parseFloat(dose) : null,
  ...(frequency && { frequency }),
  ...(medicationType && { free_text_type: medicationType }),
});
