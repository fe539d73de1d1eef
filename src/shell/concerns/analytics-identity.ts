/*
 * Makes one identify call with two records, the user's traits and the practice as their group, on
 * a client that is looked up on the global object. The user's role decides how much is told of the
 * person, and the session is told as a digest of its token.
 */
import { isPatientUser, type Practice, type User } from '@/store';
import { digest, get, noe } from '@/utils';
import { getClientTag } from './fault-reports';

interface AnalyticsClient {
  identify(traits: object, group: object): unknown;
}

/** Tells the event-analytics client who uses the application, where the page has such a client. */
export function initializeAnalyticsIntegration(user: User, practice: Practice): void {
  const { analytics } = globalThis as { analytics?: AnalyticsClient };
  const customerID = get(practice, 'cr_customer_id');
  // Without a client the optional call skips its arguments too, so no digest is worked out then.
  analytics?.identify(
    {
      id: user.id,
      role: user.role,
      createdAt: user.created_at,
      testMode: user.test_mode,
      sessionID: digest(user.secure_authentication_token ?? ''),
      crApp: getClientTag(true),
      // Nothing by which a patient could be recognised.
      ...(!isPatientUser(user) && {
        email: user.email,
        fullName: user.full_name,
        specialty: user.specialty,
        address: user.address,
        discipline: get(user, 'discipline'),
      }),
    },
    {
      id: practice.id,
      createdAt: get(practice, 'created_at'),
      name: practice.handle,
      kind: practice.kind,
      status: get(practice, 'status'),
      ...(!noe(customerID) && { parentGroupId: customerID }),
    },
  );
}
