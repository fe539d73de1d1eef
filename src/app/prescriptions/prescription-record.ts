import moment from 'moment';
import type { HealthDocument, ID, Prescription, User } from '@/store';

/** Records of another visit may be left in the session: they are never shown and never sent. */
export const ofVisit = (prescriptions: readonly Prescription[], visitID: ID | null | undefined) =>
  prescriptions.filter(({ visit_id }) => visitID != null && String(visit_id) === String(visitID));

/** Whether an order has failed, and no order for the same drug was sent since. */
export const hasFailedOrder = (orders: readonly Prescription[]): boolean =>
  orders.some(
    ({ drug_name, strength, error_message, error_date }) =>
      error_message &&
      !orders.some(
        (other) =>
          !other.error_message &&
          other.drug_name === drug_name &&
          other.strength === strength &&
          // Orders that are sent together don't replace each other: the dose may change from week to week.
          moment(other.date_prescribed ?? null).isAfter(error_date ?? null),
      ),
  );

/** "Amoxicillin (oral - capsule)": the service gives the delivery form in the last parentheses. */
export function splitMedicationName(name: string): { shortName: string; deliveryForm: string } {
  const [, shortName = name, deliveryForm = ''] = /^(.*\S)\s*\(([^()]*)\)/.exec(name) ?? [];
  return { shortName, deliveryForm };
}

/** Not every record has an `age`. A patient without a birth date, too, counts as an adult. */
export function isPediatric(patient: User | undefined): boolean {
  const age = patient?.age ?? (patient?.dob ? moment().diff(patient.dob.slice(0, 10), 'years') : undefined);
  return age !== undefined && age <= 18;
}

/** The visit's height and weight, once both are saved. */
export function getVitals(document: HealthDocument | null | undefined) {
  const { height, heightUnit, weight, weightUnit } = document?.vitals ?? {};
  return height && weight ? { height, heightUnit, weight, weightUnit } : undefined;
}
