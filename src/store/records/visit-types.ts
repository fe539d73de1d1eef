import { type Fields, mapPayloadToID } from '../record-table';
import { _actionNameAlias } from '../template';
import type { Trait } from './traits';

export interface IntakeQuestion {
  name?: string | null;
  kind?: string | null;
  label?: string | null;
  value?: unknown;
  isReason?: boolean | null;
  required?: boolean | null;
  /** Of a date's answer. */
  format?: string | null;
  /** Texts, or records with a label and a value. */
  options?: readonly unknown[] | null;
}

/** Settings of a visit type that a provider's membership may override. */
export interface VisitTypeSettings
  extends Fields<{
    allow_visit_patient_location_override: boolean;
    /** Providers of this type are main providers. */
    main_provider: boolean;
    force_first_available: boolean;
    billing_default_price_cents: number;
    insurance_manual_price_cents: number;
    billing_reasons_for_no_charge: string[];
    /** "never", "as-required" or "required". */
    billing_require_credit_card: string;
    eprescribe_enabled: boolean;
    chat_enabled: boolean;
    post_visit_messaging_enabled: boolean;
    phi_require_health_record: string[];
    timing_impending_buffer_minutes: number;
    timing_estimated_duration_minutes: number;
    timing_reschedule_prompt_interval_seconds: number;
    cosignature: string;
    locations_served: { state?: string[] | null; asterisk?: boolean | null };
  }> {}

export interface VisitType
  extends VisitTypeSettings,
    Fields<{
      practice_id: number;
      name: string;
      description: string;
      /** "published" when patients can choose it. */
      status: string;
      /** A provider whose charts are cosigned decides for each whether it is. */
      can_modify_cosign_request: boolean;
      has_available_providers: boolean;
      has_available_escalation_providers: boolean;
      first_available_provider: number;
      /** What the type's providers charge, in cents. */
      billing_default_price_range: (number | null)[];
      insurance_manual_price_range: (number | null)[];
      insurance_supported_price_range: (number | null)[];
      active_intake_form: { reasons?: IntakeQuestion[] | null; descriptions?: IntakeQuestion[] | null };
      preferences: Trait[];
      verbiages: Trait[];
    }> {
  id: number;
}

export const template = { visit_types: _actionNameAlias('visitTypes', mapPayloadToID<VisitType>()) };

export * from './visit-type-providers';
