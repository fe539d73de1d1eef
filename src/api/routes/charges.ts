/*
 * Asks for the price of a visit and records how it is settled: by a charge, by the patient's
 * payment or by a reason for charging nothing. Amounts pass through as given, as numbers or
 * strings; nothing is calculated here.
 */
import type { Visit } from '@/store';
import { answers, type ID, mainRoute, path } from '../engines';

interface PriceProps {
  providerID: ID;
  practiceID: ID;
  visitTypeID?: ID | null;
  insurance?: object | null;
  patientID?: ID | null;
}

export const getVisitPrice = mainRoute({
  require: ['providerID', 'practiceID'],
  // Missing insurance becomes an empty object and a null patient becomes undefined, while a null
  // visitTypeID goes through as null.
  request: ({ providerID, practiceID, visitTypeID, insurance, patientID }: PriceProps) => ({
    method: 'POST',
    url: path`/visit_price_calculations`,
    data: {
      provider_id: providerID,
      practice_id: practiceID,
      visit_type_id: visitTypeID,
      insurance: insurance ?? {},
      patient_id: patientID ?? undefined,
    },
  }),
  mutator: answers<NonNullable<Visit['pricing']>>(),
});

interface ChargeProps {
  visitID: ID;
  amount?: number | string | null;
  /** Charges just the amount, whatever the insurance says. */
  forcePrice?: boolean | null;
}

export const chargeVisit = mainRoute({
  require: ['visitID'],
  // The key decides what the amount means: 50 with forcePrice gives amount: 50 and force_price:
  // true, without it base_price: 50. Null, undefined and an empty string become 0.
  request: ({ visitID, amount, forcePrice }: ChargeProps) => ({
    method: 'POST',
    url: path`/visits/${visitID}/charge`,
    data: {
      visit: forcePrice ? { amount: amount || 0, force_price: true } : { base_price: amount || 0 },
    },
  }),
  reads: ['visit'],
  mutator: answers<{ visit?: Visit }>(),
});

export const billPatient = mainRoute({
  require: ['visitID'],
  request: ({ visitID, amount }: Omit<ChargeProps, 'forcePrice'>) => ({
    url: path`/visits/${visitID}/pay`,
    data: { visit: { amount: amount || 0 } },
  }),
});

export const updateReasonForNoCharge = mainRoute({
  require: ['visitID', 'reason'],
  request: ({ visitID, reason }: { visitID: ID; reason: string }) => ({
    method: 'PUT',
    url: path`/visits/${visitID}/set_reason_for_no_charge`,
    data: { reason },
  }),
});
