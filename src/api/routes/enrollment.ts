import type { IntegrationMatch, User } from '@/store';
import { answers, type ID, mainRoute, path } from '../engines';

/** The account that an invitation was made out for, by its e-mail address. */
export const getUserInviteData = mainRoute({
  require: ['email'],
  request: ({ email }: { email: string }) => ({
    method: 'POST',
    url: path`/users/email_enroll`,
    needsAuthorization: false,
    data: { email },
  }),
  mutator: answers<{ data?: User }>(),
});

/** The practice's own record that may belong to the user, and where its owner can be reached. */
export const getIntegrationMatchData = mainRoute({
  require: ['userID'],
  request: ({ userID }: { userID: ID }) => ({
    url: path`/current_user/${userID}/get_integration_match_data`,
  }),
  mutator: answers<{ data?: IntegrationMatch[] }>(),
});

interface SendCodeProps {
  userID: ID;
  patientID?: ID | null;
  /** "sms", "voice" or "email". */
  type: string;
}

export const sendCode = mainRoute({
  require: ['userID', 'type'],
  request: ({ userID, patientID, type }: SendCodeProps) => ({
    method: 'POST',
    url: path`/integrations/authenticate`,
    data: { dependent_id: userID, patientid: patientID, type },
  }),
});

export const verifyCode = mainRoute({
  require: ['userID', 'token'],
  request: ({ userID, token }: { userID: ID; token: ID }) => ({
    method: 'POST',
    url: path`/integrations/token/authenticate`,
    data: { dependent_id: userID, token },
  }),
});

export const skipIntegration = mainRoute({
  require: ['userID'],
  request: ({ userID }: { userID: ID }) => ({
    method: 'POST',
    url: path`/integrations/skip`,
    data: { dependent_id: userID },
  }),
});
