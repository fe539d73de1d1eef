// The state tree: its records, their templates and their selectors.

export * from './data-helpers';
/** The data helpers as one record, for the application's global namespaces. */
export * as dataHelpers from './data-helpers';
export type { DataStore as Store, Resolve, StoreContext, Subscriber, Told } from './data-store';
export { DataStore } from './data-store';
export { getModelID, mapToArray, type Reference } from './read-table';
export type { Fields, RecordEntry, RecordInput, RecordTable, Table } from './record-table';
export { mapPayloadToID, mapPayloadToKeys } from './record-table';
export type { Address } from './records/addresses';
export type { BulkUserImport } from './records/bulk-user-imports';
export type { NotificationChannel } from './records/channels';
export type {
  AnswerOrigin,
  AttestationType,
  ChartAddendum,
  ChartEntry,
  ChartQuestion,
  ChartSignature,
  ChartTemplate,
  TemplateQuestion,
  TemplateResponse,
} from './records/charts';
export type { ChatMessage } from './records/chat-messages';
export type { ChatRecord } from './records/chat-records';
export type { ChatSession } from './records/chat-sessions';
export type { CustomVerbiage } from './records/custom-verbiages';
export type {
  HealthDocument,
  Insurance,
  PHIInput,
  PHIRecord,
  Vitals,
} from './records/health-documents';
export type { HealthRecordForm } from './records/health-record-forms';
export type { InsuranceForm } from './records/insurance-forms';
export type { PersonalFilterView } from './records/personal-filter-views';
export type { Pharmacy } from './records/pharmacies';
export type { Practice, VisitSurvey } from './records/practices';
export type {
  DrugIDs,
  Prescription,
  PrescriptionListState,
  PrescriptionSummary,
} from './records/prescriptions';
export type { Specialty } from './records/providers';
export type { Report } from './records/reports';
export type { TermsAgreement } from './records/terms-agreements';
export type { Preference, Trait, Verbiage } from './records/traits';
export type { Card, LiveStatus, User, UserRole } from './records/users';
export type { VisitAttendee } from './records/visit-attendees';
export type { VisitWithDetails } from './records/visit-lists';
export type { PriceFlow } from './records/visit-pricing';
export type { VisitSegment } from './records/visit-segments';
export type { VisitTypeMembership } from './records/visit-type-memberships';
export type { IntakeQuestion, VisitType, VisitTypeSettings } from './records/visit-types';
export type { Attachment, Visit } from './records/visits';
export { type At, createSelector } from './selector';
export type { ChannelConnector, CurrentUserAuthData, IntegrationMatch } from './session';
export type { Selectors, StoreActions, StorePayload, StoreState } from './state';
export { _actionNameAlias, createReducer, type ID, type StoreAction } from './template';
export type {
  CallParticipant,
  ConnectionStatus,
  CurrentRoute,
  DrawerParams,
  DrawerResult,
  DrawerType,
  IntentParams,
} from './ui';
