import type { Routes } from './core/calls';
import { cardTokenRoutes } from './outside/cards';
import { mapTileRoutes } from './outside/map-tiles';
import { mapRoutes } from './outside/maps';
import { mediaRoutes } from './outside/media';
import { singleSignOnRoutes } from './outside/single-sign-on';
import { triggerReceiverRoutes } from './outside/trigger-receiver';
import { smallServiceRoutes } from './outside/updates';
import { webUIRoutes } from './outside/web-ui';
import { channelAuthorizationRoutes } from './realtime/routes';
import { accountRoutes, channelRoutes, identityRoutes } from './resources/accounts';
import { attachmentRoutes } from './resources/attachments';
import { attendeeRoutes } from './resources/attendees';
import { billingRoutes } from './resources/billing';
import { chartRoutes } from './resources/chart';
import { chartCodeRoutes } from './resources/chart-codes';
import { chatRoutes } from './resources/chats';
import { credentialRoutes } from './resources/credentials';
import { drugRoutes } from './resources/drugs';
import { enrollmentRoutes } from './resources/enrollment';
import { filterViewRoutes } from './resources/filter-views';
import { insuranceRoutes } from './resources/insurance';
import { passwordRoutes } from './resources/passwords';
import { patientRoutes } from './resources/patients';
import { pharmacyRoutes } from './resources/pharmacies';
import { practiceRoutes } from './resources/practices';
import { preferenceRoutes } from './resources/preferences';
import { prescriptionRoutes } from './resources/prescriptions';
import { reportRoutes } from './resources/reports';
import { scheduleRoutes } from './resources/schedule';
import { sessionRoutes } from './resources/sessions';
import { videoCallRoutes } from './resources/video-calls';
import { scheduledVisitRoutes, visitRequestRoutes } from './resources/visit-requests';
import { visitTypeRoutes } from './resources/visit-types';
import { visitRoutes } from './resources/visits';
import { vaultRoutes } from './vault/routes';

/** Every route of the service; a path that two patterns fit belongs to the one that stands first. */
export const ROUTES: Routes = {
  ...sessionRoutes,
  ...passwordRoutes,
  ...credentialRoutes,
  ...enrollmentRoutes,
  ...accountRoutes,
  ...identityRoutes,
  ...channelRoutes,
  ...patientRoutes,
  ...filterViewRoutes,
  ...practiceRoutes,
  ...scheduleRoutes,
  ...visitTypeRoutes,
  ...visitRoutes,
  ...visitRequestRoutes,
  ...scheduledVisitRoutes,
  ...chartRoutes,
  ...chartCodeRoutes,
  ...prescriptionRoutes,
  ...drugRoutes,
  ...billingRoutes,
  ...insuranceRoutes,
  ...attachmentRoutes,
  ...attendeeRoutes,
  ...chatRoutes,
  ...pharmacyRoutes,
  ...preferenceRoutes,
  ...reportRoutes,
  ...channelAuthorizationRoutes,
  ...videoCallRoutes,
  ...vaultRoutes,
  ...cardTokenRoutes,
  ...mapRoutes,
  ...mapTileRoutes,
  ...mediaRoutes,
  ...singleSignOnRoutes,
  ...smallServiceRoutes,
  ...triggerReceiverRoutes,
  ...webUIRoutes,
};
