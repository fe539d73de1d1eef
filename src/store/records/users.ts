import type { ScheduleBlock } from '@/api';
import { type Fields, mapPayloadToKeys } from '../record-table';
import type { ID } from '../template';
import type { Address } from './addresses';
import type { NotificationChannel } from './channels';
import type { Pharmacy } from './pharmacies';
import type { Trait } from './traits';

export interface UserRole extends Fields<{ practice_id: number; rolable_type: string; rolable_id: number }> {
  role: string;
}

/** Presence, as the real-time channels report it. */
export interface LiveStatus {
  /** "present", "not_present" or "in_visit". */
  status?: string | null;
  visit_id?: number | null;
  /** Milliseconds since the epoch. */
  status_updated_ms?: number | null;
}

export interface Card
  extends Fields<{
    id: number;
    name: string;
    last4: string;
    /** The processor's code or name for the brand. */
    kind: string;
    brand: string;
    exp_month: number;
    exp_year: number;
  }> {}

export interface User
  extends Fields<{
    obfuscated_id: string;
    /** A user without one is a placeholder. */
    email: string;
    /** "patient", "physician", "advocate", "scheduler", "owner", "visit_manager", "attendee" or administrative. */
    role: string;
    roles: UserRole[];
    prefix: string;
    first_name: string;
    middle_name: string;
    last_name: string;
    suffix: string;
    full_name: string;
    full_name_with_prefix: string;
    /** A provider's national identifier. */
    npi: string;
    gender: string;
    /** YYYY-MM-DD */
    dob: string;
    /** In whole years. */
    age: number;
    phone: string;
    phone_cell: string;
    phone_home: string;
    phone_work: string;
    large_url: string;
    medium_url: string;
    thumb_url: string;
    tiny_url: string;
    address_id: number;
    address_ids: number[];
    address: Address;
    pharmacy_id: ID;
    pharmacy: Pharmacy;
    timezone: string;
    has_overridden_timezone: boolean;
    locale: string;
    primary_practice_id: number;
    target_practice_id: number;
    practice_ids: number[];
    practice_handles: string[];
    notification_channel: string;
    notification_channels: NotificationChannel[];
    /** Seconds without interaction until the automatic logout. */
    timeout: number;
    secure_authentication_token: string;
    vault_access_token: string;
    vault_access_key: string;
    vault_secret_key: string;
    vault_vault_id: string;
    vault_health_doc_id: string;
    current_visit_id: number;
    is_dependent: boolean;
    creator_user_id: number;
    creator: User;
    created_at: string;
    profile_valid: boolean;
    profile_valid_at: string;
    has_mfa_data: boolean;
    pending_integration: { id?: number | null };
    test_mode: boolean;
    last_preflight_run: string;
    last_preflight_passed: boolean;
    card: Card;
    preferred_card: Card;
    processor_mode: string;
    payment_method_enabled: boolean;
    eprescribe_enabled: boolean;
    insurance_enabled: boolean;
    health_record_enabled_items: string[];
    insurance_last_validated_at: string;
    insurance_validation_result: { validated?: boolean | 'passed' | null };
    preferred_provider_ids: number[];
    enablement_configs: Record<string, unknown>;
    preferences: Trait[];
    verbiages: Trait[];
    is_available: boolean;
    is_schedulable: boolean;
    is_scheduling_available: boolean;
    scheduled_visits_cancelable_for_patients: boolean;
    /** With an outside health-record system. */
    integration: { external_type?: string | null };
    occupied_time: number;
    waiting_visit_count: number;
    specialty: string;
    live_status: LiveStatus;
    schedulability: { schedule_blocks?: ScheduleBlock[] | null };
    integration_schedulability: {
      offset?: number | string | null;
      appointments?: { appointmentid: ID; date: string; starttime: string }[] | null;
    };
    is_location_blocked: boolean;
    /** The US state in which the person last said they are. */
    location_state_code: string;
    /** An account made for one invitation. */
    guest: boolean;
    has_reports_role: boolean;
    /** A provider's biography, as HTML. */
    profile: { body?: string | null; published?: boolean | null };
  }> {
  id: number;
}

/** A late answer must not undo a newer presence that the real-time channels told. */
function merge(stored: User, incoming: User): User {
  const merged = { ...stored, ...incoming };
  const [known, told] = [stored.live_status, incoming.live_status];
  if (known && told && (known.status_updated_ms ?? 0) > (told.status_updated_ms ?? 0))
    merged.live_status = known;
  // The service names the practice that was opened last, perhaps on another device. The person's roles here are those of this one.
  if (stored.secure_authentication_token && stored.primary_practice_id)
    merged.primary_practice_id = stored.primary_practice_id;
  return merged;
}

export const template = { users: mapPayloadToKeys<User>('id', undefined, merge) };

export * from './accounts';
export * from './providers';
export * from './user-billing';
