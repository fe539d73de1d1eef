import * as session from '../session';
import * as addresses from './addresses';
import * as bulkUserImports from './bulk-user-imports';
import * as channels from './channels';
import * as chatMessages from './chat-messages';
import * as chatRecords from './chat-records';
import * as chatSessions from './chat-sessions';
import * as customVerbiages from './custom-verbiages';
import * as healthDocuments from './health-documents';
import * as healthRecordForms from './health-record-forms';
import * as insuranceForms from './insurance-forms';
import * as personalFilterViews from './personal-filter-views';
import * as pharmacies from './pharmacies';
import * as practices from './practices';
import * as reports from './reports';
import * as termsAgreements from './terms-agreements';
import * as traits from './traits';
import * as users from './users';
import * as visitAttendees from './visit-attendees';
import * as visitSegments from './visit-segments';
import * as visitTypeMemberships from './visit-type-memberships';
import * as visitTypes from './visit-types';
import * as visits from './visits';

/**
 * The parts of the `data` tree, in the order in which an answer's tables enter the store. Each file exports
 * its part as `template`; every other value that it exports is a selector.
 */
export const models = [
  addresses,
  users,
  pharmacies,
  practices,
  traits,
  session,
  visits,
  healthDocuments,
  channels,
  reports,
  bulkUserImports,
  visitTypes,
  visitTypeMemberships,
  visitAttendees,
  chatSessions,
  chatRecords,
  chatMessages,
  termsAgreements,
  customVerbiages,
  visitSegments,
  healthRecordForms,
  personalFilterViews,
  insuranceForms,
] as const;
