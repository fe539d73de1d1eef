import type { NavigationApplication } from '@/navigation';
import type { SessionStart } from '@/shell';
import type { ID, IntentParams, Store } from '@/store';
import { decodeBase64, get } from '@/utils';

/** What an invitation says, once the service has checked it. */
export interface AttendeeLinkParams {
  attendeeID?: ID;
  visitID?: ID;
  token?: string;
  email?: string;
}

export interface JoinArguments extends AttendeeLinkParams {
  firstName?: string;
  lastName?: string;
  password?: string;
  verifyUser?: boolean;
}

const toID = (value: unknown) =>
  typeof value === 'number' || (typeof value === 'string' && value !== '') ? value : undefined;

function decodeEmail(encoded: unknown): string | undefined {
  try {
    return new TextDecoder().decode(decodeBase64(String(encoded ?? ''))) || undefined;
  } catch {
    // A link that was cut short or mistyped names no address.
    return undefined;
  }
}

export const getParams = ({ membership_id, visit_id, token, email }: IntentParams): AttendeeLinkParams => ({
  attendeeID: toID(membership_id),
  visitID: toID(visit_id),
  token: toID(token)?.toString(),
  email: decodeEmail(email),
});

export const isVisitOverError = (error: unknown) =>
  [get(error, 'error_codes')].flat().includes('visit-already-ended');

/** Has the service check the link's token, and puts the invitation in the place of the link's parameters. */
export async function authorizeInvitation(
  caller: Pick<NavigationApplication, 'rarezeAPI'>,
  { getState, dispatch, actions }: Store,
  email: string | null | undefined,
): Promise<void> {
  const { token = '' } = getParams(getState().ui.intentParams);
  const answer = await caller.rarezeAPI('authorizeVisitAttendeeUser', { token, email });
  if (!answer?.data) throw new Error('The invitation was not confirmed');
  const { success: _, ...invitation } = answer.data;
  await dispatch(actions.updateUIIntentParams(invitation));
}

/** Takes the invited person's place at the visit, and signs them in. Answers nothing when they signed out meanwhile. */
export async function joinAttendeeAndLogin(
  caller: Pick<NavigationApplication, 'rarezeAPI'>,
  app: Pick<NavigationApplication, 'login' | 'getStore' | 'enterSession'> | undefined,
  { visitID = '', attendeeID = '', email = '', ...details }: JoinArguments & { requestPermisssion: boolean },
  start: SessionStart,
): Promise<{ isAllowed: boolean; userID: number } | undefined> {
  // The first try only finds out what is still to be asked: its refusal is no fault.
  const request = { ...details, visitID, attendeeID, email, skipAirbrake: details.verifyUser };
  const { user, status } = (await caller.rarezeAPI('joinVisitAttendee', request)) ?? {};
  if (!user || !app) return undefined;
  const sessionToken = user.secure_authentication_token ?? undefined;
  // The pages that follow still need the invitation.
  const options = { start, keepsLink: true, navigate: false };
  if (!(await app.login({ sessionToken }, options))) return undefined;

  const { multiDispatchUpdate } = app.getStore();
  await app.enterSession({ currentUserID: user.id });
  const isAllowed = status === 'allowed';
  // No event tells somebody who comes back that they were let in before.
  if (isAllowed) {
    const place = { id: Number(attendeeID), visit_id: Number(visitID), user_id: user.id, status };
    await multiDispatchUpdate({ data: { visit_attendees: [place] } });
  }
  return { isAllowed, userID: user.id };
}
