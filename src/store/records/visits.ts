import { type Fields, mapPayloadToKeys } from '../record-table';
import type { ID } from '../template';
import type { Pharmacy } from './pharmacies';

export interface Attachment
  extends Fields<{
    blob_id: string;
    filename: string;
    created_at: string;
    content_type: string;
    user_id: number;
  }> {
  /** Missing on the device that uploaded it, until the service has told of it. */
  id?: number;
}

export interface VisitInvoice
  extends Fields<{ copay: number | string; coinsurance: number | string; fixed_price: number | string }> {}

export interface Visit
  extends Fields<{
    obfuscated_id: string;
    /** One of `VISIT_STATES`, "confirmed", "paid", or a text ending in "canceled" or "expired". */
    state: string;
    /** "quick_entry" for a visit that was only written down. */
    kind: string;
    practice_id: number;
    patient_id: number;
    preferred_physician_id: number;
    prefers_first_available: boolean;
    visit_type_id: number;
    created_at: string;
    submitted_at: string;
    confirmed_at: string;
    started_at: string;
    finished_at: string;
    completed_at: string;
    canceled_at: string;
    duration_seconds: number;
    scheduled_at: string;
    estimated_duration_in_minutes: number;
    needs_patient_confirmation: boolean;
    check_in_at: string;
    current_segment_id: number;
    patient_status: string;
    /** A state's code, or what was chosen when. */
    patient_location: string | { overridden_state_code?: string | null }[];
    state_geo_determined_by: string;
    vault_id: string;
    health_doc_id: string;
    attachments: Attachment[];
    chat_session_id: number;
    chat_message_count: number;
    chat_unread_message_count: number;
    pricing: { total?: number | string | null; success?: boolean | null; invoice?: VisitInvoice | null };
    copay: number | string | Record<string, unknown>;
    signed_at: string;
    signed_by_user_id: number;
    cosigned_at: string;
    cosigned_by_user_id: number;
    has_been_paid: boolean;
    requires_cosign: boolean;
    canceled_by: ID | Record<string, unknown>;
    last_requeued_by: number;
    reason_for_no_charge: string;
    /** What the patient answered after the visit. */
    visit_survey: { label?: string | null; kind?: string | null; value?: unknown; response?: unknown }[];
    platforms: string[];
    enablement_configs: Record<string, unknown>;
    /** Local time in milliseconds at which an event or a load last changed the visit; only the client writes it. */
    vtime: number;
    /** Where a provider sends this visit's orders, in place of the patient's own; only the client writes it. */
    pharmacy_choice: { patientID: ID | null | undefined; pharmacy: Pharmacy };
    /** The names that a visit has while it is being requested. */
    visitTypeID: number;
    patientID: number;
    providerID: number;
    practiceID: number;
  }> {
  id: number;
}

/** Only the client has asked for the price: a visit that is read again comes without it. */
const keepPricing = (stored: Visit, incoming: Visit): Visit => ({
  ...stored,
  ...incoming,
  pricing: incoming.pricing ?? stored.pricing,
});

export const template = {
  visits: mapPayloadToKeys<Visit>(['id', 'obfuscated_id'], undefined, keepPricing),
};

export * from './current-visit';
export * from './visit-lists';
export * from './visit-people';
export * from './visit-pricing';
