/*
 * Types of the flat form that answers take before they reach the store. The tables are optional
 * because one is made only when an answer has records for it, so a reader must allow for its
 * absence.
 */
import type {
  Address,
  BulkUserImport,
  ChatMessage,
  ChatRecord,
  ChatSession,
  CustomVerbiage,
  HealthRecordForm,
  InsuranceForm,
  NotificationChannel,
  PersonalFilterView,
  PHIInput,
  Pharmacy,
  Practice,
  TermsAgreement,
  Trait,
  User,
  Visit,
  VisitAttendee,
  VisitSegment,
  VisitType,
  VisitTypeMembership,
} from '@/store';

/** Lists of records by the store's table, ready for `multiDispatchUpdate({ data })`. */
export interface RecordTables {
  users?: User[];
  addresses?: Address[];
  pharmacies?: Pharmacy[];
  preferences?: Trait[];
  verbiages?: Trait[];
  practices?: Practice[];
  visits?: Visit[];
  visit_types?: VisitType[];
  visit_type_memberships?: VisitTypeMembership[];
  visit_attendees?: VisitAttendee[];
  visit_segments?: VisitSegment[];
  chat_sessions?: ChatSession[];
  chat_records?: ChatRecord[];
  chat_messages?: ChatMessage[];
  terms_agreements?: TermsAgreement[];
  custom_verbiages?: CustomVerbiage[];
  health_record_forms?: HealthRecordForm[];
  manual_insurance_forms?: InsuranceForm[];
  supported_insurance_forms?: InsuranceForm[];
  personal_filter_views?: PersonalFilterView[];
  bulk_user_imports?: BulkUserImport[];
  /**
   * No JSON:API type maps to this table or to `phi`; the translators of the older form fill both.
   */
  channels?: NotificationChannel[];
  phi?: PHIInput[];
  /** Not kept by the store: read from the answer. */
  sso_providers?: Record<string, unknown>[];
  integration?: Record<string, unknown>[];
  pending_integration?: Record<string, unknown>[];
}

export interface ResponseMeta {
  total?: number;
  total_in_set?: number;
  /**
   * Members without a type of their own pass through as unknown, so they need a check before use.
   */
  [name: string]: unknown;
}

/** Every answer of the service in the store's form. */
export interface NormalizedResponse {
  data: RecordTables;
  meta: ResponseMeta;
}
