import * as accounts from './accounts';
import * as appointments from './appointments';
import * as attachments from './attachments';
import * as attendees from './attendees';
import * as avatars from './avatars';
import * as calls from './calls';
import * as cards from './cards';
import * as charges from './charges';
import * as charts from './charts';
import * as chats from './chats';
import * as currentUser from './current-user';
import * as deviceCredentials from './device-credentials';
import * as enrollment from './enrollment';
import * as insurance from './insurance';
import * as notificationChannels from './notification-channels';
import * as passwords from './passwords';
import * as patients from './patients';
import * as personalFilterViews from './personal-filter-views';
import * as pharmacies from './pharmacies';
import * as practiceServices from './practice-services';
import * as practices from './practices';
import * as prescriptions from './prescriptions';
import * as providerSchedule from './provider-schedule';
import * as providers from './providers';
import * as reports from './reports';
import * as signIn from './sign-in';
import * as telemetry from './telemetry';
import * as termsAgreements from './terms-agreements';
import * as visitTypes from './visit-types';
import * as visits from './visits';

export type { ChartCode } from './charts';
export type { SystemAlert } from './practice-services';
export type {
  ChangedPrescription,
  Medication,
  PrescriptionEntry,
  PrescriptionFavorite,
  PrescriptionInput,
} from './prescriptions';
export { buildScheduleRequest, getFilteredBlocks, type ScheduleBlock } from './schedule-request';
export { type PickedFile, toStoredName } from './upload-file';
export type { UserInput } from './user-input';

/** Every route of the main service, by the name that it is called by. These files export nothing but routes. */
export const mainRoutes = {
  ...accounts,
  ...appointments,
  ...attachments,
  ...attendees,
  ...avatars,
  ...calls,
  ...cards,
  ...charges,
  ...charts,
  ...chats,
  ...currentUser,
  ...deviceCredentials,
  ...enrollment,
  ...insurance,
  ...notificationChannels,
  ...passwords,
  ...patients,
  ...personalFilterViews,
  ...pharmacies,
  ...practiceServices,
  ...practices,
  ...prescriptions,
  ...providerSchedule,
  ...providers,
  ...reports,
  ...signIn,
  ...telemetry,
  ...termsAgreements,
  ...visitTypes,
  ...visits,
};
