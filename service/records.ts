/*
 * Types only, with nothing that runs. Records point to each other by numeric id: a visit names its
 * practice, patient and visit type, an attendee ties a user to a visit, and a chat record ties a
 * user to a chat session. Documents in the vault are named by text ids instead. Null marks a link
 * or a moment that isn't set.
 */
import type { Wording } from './core/language';
import type { Fields, Stored } from './core/tables';

// The records as they are kept, which is how the application reads them, with the members that the
// service itself relies on. Members that only the application reads are left open.

export type Role =
  'patient' | 'physician' | 'advocate' | 'scheduler' | 'owner' | 'visit_manager' | 'attendee';

export interface Address extends Stored {
  line1: string;
  line2: string | null;
  city: string;
  state: string;
  zip: string;
  /**
   * Null when no usable number was sent with the address; both are dropped when the place changes
   * without new ones.
   */
  latitude: number | null;
  longitude: number | null;
}

export interface Pharmacy extends Stored {
  store_name: string;
  pharmacy_id: number;
}

/**
 * The owner's id has a meaning only together with the owner type, since a practice and a user may
 * have the same number.
 */
export interface Trait extends Fields {
  owner_type: 'Practice' | 'User' | 'Visit' | 'VisitType';
  owner_id: number;
  name: string;
  value: unknown;
}

export interface NotificationChannel extends Stored {
  user_id: number;
  kind: string;
  target: string;
  default: boolean;
  is_active: boolean;
}

export interface User extends Stored {
  obfuscated_id: string;
  email: string;
  role: Role;
  first_name: string;
  last_name: string;
  full_name: string;
  dob: string | null;
  /**
   * One entry is added for each practice joined, copying the role the person has at that moment.
   */
  roles: { role: string; practice_id: number; rolable_type: string; rolable_id: number }[];
  /**
   * Runs parallel to the handles below: joinPractice adds to both at once, so the same index means
   * the same practice. Change them together.
   */
  practice_ids: number[];
  practice_handles: string[];
  primary_practice_id: number | null;
  is_dependent: boolean;
  /**
   * The guardian of a dependant. It decides whose card and telephone number stand in for missing
   * ones, and which children follow a parent into a practice.
   */
  creator_user_id: number | null;
  current_visit_id: number | null;
  address_id: number | null;
  pharmacy_id: number | null;
  timezone: string | null;
  locale: string | null;
  notification_channel: string;
  vault_vault_id: string;
  vault_health_doc_id: string;
  preferences: Trait[];
  verbiages: Trait[];
  is_available?: boolean;
}

/** Everybody's secrets, kept apart from the user record so that no answer can carry them. */
export interface Account extends Stored {
  /** Null for people who were entered or invited by others and have chosen none yet. */
  password: string | null;
  locked: boolean;
  failures: number;
  vault_access_token: string;
  vault_access_key: string;
  vault_secret_key: string;
}

export interface Practice extends Stored {
  /**
   * Part of the name of the practice's channel, so changing it also changes where events are
   * published.
   */
  handle: string;
  name: string;
  address_id: number;
  has_single_sign_on: boolean;
  /** The host name of its identity provider, where that isn't the application's own. */
  sign_on_host?: string;
  preferences: Trait[];
  verbiages: Trait[];
}

export interface Segment extends Stored {
  name: Wording;
  order: number;
  collector: 'impending' | 'waiting' | 'active';
  owner_id: number;
}

export interface VisitType extends Stored {
  practice_id: number;
  name: Wording;
  billing_default_price_cents: number;
  timing_impending_buffer_minutes: number;
  timing_estimated_duration_minutes: number;
}

export interface Membership extends Stored {
  visit_type_id: number;
  user_id: number;
}

export type VisitState =
  | 'unsubmitted'
  | 'unscheduled'
  | 'submitted'
  | 'scheduled'
  | 'impending'
  | 'pending'
  | 'active'
  | 'completed'
  | 'canceled'
  | 'expired'
  | 'paid';

interface Attachment extends Stored {
  blob_id: string;
  filename: string;
  created_at: string;
}

export interface Visit extends Stored {
  /**
   * The id by which private and presence channels name the visit, in place of the numeric one.
   */
  obfuscated_id: string;
  state: VisitState;
  kind: string | null;
  practice_id: number;
  patient_id: number;
  preferred_physician_id: number | null;
  /**
   * While true, visit events carry no provider, even if a preferred physician is set.
   */
  prefers_first_available: boolean;
  visit_type_id: number | null;
  current_segment_id: number | null;
  created_at: string;
  submitted_at: string | null;
  started_at: string | null;
  completed_at: string | null;
  scheduled_at: string | null;
  estimated_duration_in_minutes: number | null;
  attachments: Attachment[];
  chat_session_id: number | null;
  vault_id: string;
  health_doc_id: string;
}

export interface Attendee extends Stored {
  visit_id: number;
  user_id: number;
  status: 'invited' | 'waiting_for_permission' | 'allowed' | 'removed';
  token: string;
}

export interface ChatSession extends Stored {
  /**
   * A visit's id, as the type below allows nothing else.
   */
  chat_sessionable_id: number;
  chat_sessionable_type: 'visit';
  vault_id: string;
}

export interface ChatRecord extends Stored {
  chat_session_id: number;
  user_id: number;
  document_id: string;
  last_read_at: string | null;
}
