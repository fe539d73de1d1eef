import { getStatus } from '@/api';
import { langTerm } from '@/language';
import type { NavigationApplication, RouteHookArguments, RouteTarget } from '@/navigation';
import type { SessionStart } from '@/shell';
import {
  getGuarantorID,
  type ID,
  type IntentParams,
  isAttendeeUser,
  isPatientUser,
  isProviderUser,
  isVisitActiveOrPending,
  isVisitScheduled,
  type Store,
  type User,
} from '@/store';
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

/** The service doesn't know yet who the guest is. */
export const isNameNeeded = (error: unknown) => get(error, 'response.body.status') === 'info-needed';

/** Whose session is for one visit only, or who has none. */
export function isGuest({ selectors, store }: Pick<RouteHookArguments, 'selectors' | 'store'>): boolean {
  const state = store.getState();
  const user = selectors.getCurrentUser(state);
  const scopes = selectors.getCurrentSessionScopes(state) ?? [];
  return user ? isAttendeeUser(user) || scopes.includes('quick_entry_visit') : scopes.length === 0;
}

export const getHome = (user: User | undefined): RouteTarget => ({
  flow: isPatientUser(user) ? 'patientHome' : 'providerHome',
  reset: true,
});

/** Where an invitation leads whose visit is over. People with an account of their own are told on their home page. */
export function leaveEndedVisit(args: RouteHookArguments): RouteTarget {
  if (isGuest(args)) return { flow: 'attendee', page: 'AttendeeThanksPage', force: true };
  const message = langTerm('this_visit_has_ended');
  args.app?.pushToast({ type: 'info', message });
  return getHome(args.selectors.getCurrentUser(args.store.getState()));
}

/**
 * Lets the visit's patient, their guardian and its provider in without asking for permission. Answers the
 * route that they go to, and nothing for a guest.
 */
export async function enterOwnVisit({
  app,
  store,
  selectors,
  isOvertaken,
  NEXT_ROUTE,
}: RouteHookArguments): Promise<RouteTarget | RouteHookArguments['NEXT_ROUTE'] | undefined> {
  const user = selectors.getMasterUser(store.getState());
  const { visitID } = getParams(store.getState().ui.intentParams);
  if (!app || !visitID || !user || isAttendeeUser(user)) return undefined;
  const answer = await app.rarezeAPI('getVisit', { visitID }).catch((error: unknown) => {
    // Others' visits are refused.
    if ([403, 404].includes(getStatus(error))) return undefined;
    throw error;
  });
  const visit = answer?.visit;
  if (!visit) return undefined;
  await store.multiDispatchUpdate({ data: answer.data });
  const patient = selectors.getVisitPatient(store.getState(), visit);
  const isPatient = user.id === visit.patient_id || user.id === getGuarantorID(patient);
  if (!isPatient && !(isProviderUser(user) && user.id === visit.preferred_physician_id)) return undefined;

  // A scheduled visit isn't open to its patient yet, and to its provider only once they have started it.
  const isOpen = isPatient ? !isVisitScheduled(visit) : isVisitActiveOrPending(visit);
  const isEntered = isOpen && (await app.loadVisitIntoSession(visit, { awaitingState: false, isOvertaken }));
  // Removed only now, because another try after a failure needs them.
  await app.removeIntentParams(['membership_id', 'visit_id', 'token', 'email']);
  return isEntered ? NEXT_ROUTE : getHome(user);
}

/** Has the service check the link's token, and puts the invitation in the place of the link's parameters. */
export async function authorizeInvitation(
  caller: Pick<NavigationApplication, 'rarezeAPI'>,
  store: Store,
  email: string | null | undefined,
): Promise<void> {
  const getToken = () => getParams(store.getState().ui.intentParams).token ?? '';
  const token = getToken();
  const answer = await caller.rarezeAPI('authorizeVisitAttendeeUser', { token, email });
  if (!answer?.data) throw new Error('The invitation was not confirmed');
  // The link of another invitation was pressed meanwhile.
  if (getToken() !== token) return authorizeInvitation(caller, store, email);
  const { success: _, ...invitation } = answer.data;
  await store.dispatch(store.actions.updateUIIntentParams(invitation));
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
  // A guest who was let in before gets no event about it when they come back.
  if (isAllowed) {
    const place = { id: Number(attendeeID), visit_id: Number(visitID), user_id: user.id, status };
    await multiDispatchUpdate({ data: { visit_attendees: [place] } });
  }
  return { isAllowed, userID: user.id };
}
