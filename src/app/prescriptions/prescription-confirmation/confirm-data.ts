import moment from 'moment';
import { langTerm } from '@/language';
import {
  type Address,
  formatPhoneNumber,
  type HealthDocument,
  type Pharmacy,
  type Prescription,
  type User,
} from '@/store';
import { getConvertedMetrics } from '@/utils';
import { describePharmacy } from '../pharmacy/pharmacy-record';
import { getVitals } from '../prescription-record';

/** Joins the parts that have a value; 0 is a value. */
const concatenate = (parts: readonly (string | number | false | null | undefined)[], separator = ', ') =>
  parts.filter((part) => part || part === 0).join(separator);

function formatHeight(height: number, unit: string | null | undefined): string {
  if (unit === 'cm') return `${height} cm`;
  const feet = `${getConvertedMetrics(height, 'ft', 'in')} ${langTerm('height_ft')}`;
  const inches = getConvertedMetrics(height, 'in', 'in');
  if (inches === 0) return feet;
  return `${feet} ${inches} ${langTerm('height_inches')} (${langTerm('height_converted_in', { value: height })})`;
}

/** What the review shows of the patient. An unknown value is an empty text. */
export function getConfirmData(
  patient: User | undefined,
  address: Address | undefined,
  document: HealthDocument | null | undefined,
) {
  const vitals = getVitals(document);
  const name = concatenate(
    [patient?.prefix, patient?.first_name, patient?.middle_name, patient?.last_name],
    ' ',
  );
  const phones = [patient?.phone_cell, patient?.phone_home, patient?.phone_work];
  return {
    patientName: concatenate([name, patient?.suffix]),
    // Records from other systems have "M" or "F".
    sexAtBirth: /^[mf]/i.exec(patient?.gender ?? '')?.[0].toUpperCase() ?? '',
    // A birthday is the same day in every time zone.
    dateOfBirth: patient?.dob ? moment.utc(patient.dob.slice(0, 10)).format('L') : '',
    height: vitals ? formatHeight(vitals.height, vitals.heightUnit) : '',
    weight: vitals ? concatenate([vitals.weight, vitals.weightUnit], ' ') : '',
    address: concatenate([
      address?.line1,
      address?.line2,
      address?.city,
      address?.state,
      address?.zip,
      address?.country,
    ]),
    commNumbers: concatenate(
      phones.map((phone) => formatPhoneNumber(phone)),
      '\n',
    ),
  };
}

export function formatPharmacyAddress(pharmacy: Pharmacy): string {
  const { street, suite, town, phone } = describePharmacy(pharmacy);
  return concatenate([street, suite, town, phone]);
}

/** "Dispense 30, Refills 2, Take 1 tablet by mouth daily, DAW, 30 days supply"; DAW is "dispense as written". */
export function formatPrescriptionDetails(prescription: Prescription): string {
  const { quantity, refills, instructions, pharmacy_notes, no_substitutions, days_supply } = prescription;
  return concatenate([
    quantity != null && `${langTerm('dispense')} ${quantity}`,
    refills != null && `${langTerm('refills')} ${refills}`,
    instructions,
    pharmacy_notes,
    String(no_substitutions) === 'true' && 'DAW',
    days_supply ? `${days_supply} ${langTerm('days_supply')}` : '',
  ]);
}
