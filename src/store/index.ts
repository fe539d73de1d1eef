// The state tree: its records, their templates and their selectors.
export * from './data-helpers';
/** The data helpers as one record, for the application's global namespaces. */
export * as dataHelpers from './data-helpers';
export type { Resolve, StoreContext as DataStoreContext } from './data-store';
export { DataStore } from './data-store';
export { tellsNews } from './news';
export type { PreferenceName } from './preference-defaults';
export { getModelID, mapToArray, type Reference } from './read-table';
export { dateAnswer, dateLike, dateRecord, nextMoment } from './record-dates';
export type { Fields } from './record-table';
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
export type { Report } from './records/reports';
export type { TermsAgreement } from './records/terms-agreements';
export type { Preference, Trait } from './records/traits';
export type { Card, User } from './records/users';
export type { VisitAttendee } from './records/visit-attendees';
export type { VisitWithDetails } from './records/visit-lists';
export type { PriceFlow } from './records/visit-pricing';
export type { VisitSegment } from './records/visit-segments';
export type { VisitTypeMembership } from './records/visit-type-memberships';
export type { VisitType } from './records/visit-types';
export type { Attachment, Visit } from './records/visits';
export type { ScreenContext as StoreContext, SessionChanges, Store } from './screen-store';
export { type ChannelConnector, type IntegrationMatch, settlePerson } from './session';
export type { SignIn } from './sign-in';
export type { Selectors, StorePayload, StoreState } from './state';
export type { ID, StoreAction } from './template';
export {
  type ConnectionStatus,
  type CurrentRoute,
  type DrawerParams,
  type DrawerResult,
  type DrawerType,
  type IntentParams,
  isFlowOfOneVisit,
} from './ui';
