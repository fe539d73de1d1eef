import type { RouteDeclaration, RouteHookArguments, RouteTarget } from '@/navigation';
import { isAttendeeUser, isPatientUser, type User } from '@/store';
import { get } from '@/utils';
import { hasLobby } from '../has-lobby';
import {
  enterOwnVisit,
  getHome,
  getParams,
  isNameNeeded,
  isVisitOverError,
  joinAttendeeAndLogin,
  leaveEndedVisit,
} from '../join-attendee';

const LOGIN: RouteTarget = { flow: 'auth', page: 'LoginPage', reset: true };

/** Answers whether the practice holds its visits in the web UI, which has taken over then. */
function handOverToWebUI({ app, state, selectors }: RouteHookArguments): boolean {
  if (!app || !selectors.getPracticeConfigEnablement(state, 'feature_flag_enable_nuv_visits', false))
    return false;
  const { membership_id: vam, token, email, requestedVisitID, visit_id } = state.ui.intentParams;
  const visitID = selectors.getCurrentVisitID(state) ?? requestedVisitID ?? visit_id;
  const practice = selectors.getCurrentPractice(state)?.handle;
  const path = `video/visit/${encodeURIComponent(String(visitID))}`;
  return app.switchToNuv(path, { vam, token, email, practice }, 'AttendeeJoinPage');
}

/** The route to take when the service has refused the request to join; true shows the page. */
async function followRefusal(
  args: RouteHookArguments,
  error: unknown,
  user: User | undefined,
): Promise<RouteTarget | true> {
  const { app, store, state } = args;
  if (isNameNeeded(error)) return true;
  if (get(error, 'response.body.status') === 'login') {
    const urlParams = state.ui.intentParams;
    await store.multiDispatchSet({
      ui: {
        intentParams: { email: getParams(urlParams).email, enroll: false },
        redirectBack: { flow: 'attendee', page: 'AttendeeJoinPage', urlParams },
      },
    });
    return LOGIN;
  }
  if (isVisitOverError(error)) return leaveEndedVisit(args);

  app?.pushToast({ type: 'error', message: app.getErrorMessage(error), outlastsPages: true });
  app?.triggerAnalyticsEvent({ action: 'failed', actionTarget: 'joinVisitAttendee', targetType: 'action' });
  if (!user) return LOGIN;
  return isAttendeeUser(user) || isPatientUser(user) ? true : { flow: 'providerHome', reset: true };
}

export const attendeeJoinRoute: RouteDeclaration = {
  title: { term: 'welcome' },
  authorizationRequired: false,
  firstInFlow: true,
  hasSideMenu: false,
  scopes: ['quick_entry_visit'],
  next: { page: 'VerifyLocationPage', reset: true },

  /** Joins at once. The page shows only when something is left to ask. */
  async willMount(args) {
    const { app, state, selectors, navigationService, NEXT_ROUTE } = args;
    if (!app || handOverToWebUI(args)) return false;
    if (app.isBrowserUnsupported()) return { flow: 'notSupported' };
    // Where there is a lobby, it asks for permission once the devices work.
    const request = {
      ...getParams(state.ui.intentParams),
      verifyUser: true,
      requestPermisssion: !hasLobby(),
    };
    try {
      const ownPlace = await enterOwnVisit(args);
      if (ownPlace) return ownPlace;
      const joined = await joinAttendeeAndLogin(app, app, request, 'anew');
      // The person has chosen to stay signed in as another user, and stays on their page, too.
      if (!joined)
        return navigationService.getCurrentRoute() ? false : getHome(selectors.getMasterUser(state));
      // Only the sign-in tells whether the visit is their own.
      return (await enterOwnVisit(args)) ?? (joined.isAllowed || NEXT_ROUTE);
    } catch (error) {
      return followRefusal(args, error, selectors.getCurrentUser(state));
    }
  },
};
