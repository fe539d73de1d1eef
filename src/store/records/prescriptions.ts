import type { Fields } from '../record-table';
import type { ID } from '../template';
import type { Pharmacy } from './pharmacies';

/** The ids of a drug in one strength in the e-prescribing service's drug database. */
export type DrugIDs = Fields<{ lexi_gen_product_id: ID; lexi_drug_syn_id: ID; lexi_synonym_type_id: ID }>;

/** One order of a visit, as the e-prescribing service holds it. */
export interface Prescription
  extends DrugIDs,
    Fields<{
      /** "saved" until it is sent, then "submitted". */
      status: string;
      /** A supply (durable medical equipment), not a medication. */
      is_dme: boolean;
      drug_name: string;
      strength: string;
      days_supply: number;
      quantity: number;
      /** "Tablet(s)" */
      dispense_unit: string;
      dispense_unit_id: number;
      refills: number;
      no_substitutions: boolean;
      /** For the patient. */
      instructions: string;
      pharmacy_notes: string;
      /** The kind of supply; `free_text_type` counts when it is missing. */
      dme_type: string;
      free_text_type: string;
      /** The pharmacy that it was written for. The visit's may have changed since. */
      pharmacy: Pharmacy;
      pharmacy_id: ID;
      date_prescribed: string;
      /** Why the sending failed. */
      error_message: string;
      error_date: string;
      visit_id: ID;
      /** The service wants these back when the prescription is saved again. */
      dosespot_prescription_id: ID;
      rx_cui: ID;
      from_api: boolean;
    }> {
  id: number;
}

/** What the visit's health document keeps of a prescription, since the service doesn't. */
export interface PrescriptionSummary
  extends Fields<{ medication_name: string; frequency: string; dose: number; free_text_type: string }> {
  id: number;
}

/** "unread": nothing is known yet. "outdated": the service may hold other prescriptions than the session does, so none may be sent. */
export type PrescriptionListState = 'unread' | 'current' | 'sending' | 'outdated';
