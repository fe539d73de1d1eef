/*
 * Decides for each flow whether the patient has to state their location and where they go
 * afterwards. The shared route asks needsLocation, which compares the stored state code with the
 * states of the visit's provider, and requestVisit replaces that check with a simpler one. After
 * enrollment, an invitation or a visit under way goes before the ordinary next page.
 */
import type { RouteDeclaration, RouteDeclarations, RouteHookArguments, RouteTarget } from '@/navigation';
import { isPatientLocationBlocked } from '@/store';
import { getNamedVisit, loadNamedVisit, stay } from '../../request/routes';
import { listLimits } from './states-served';

/** Whether the patient has not said where they are, or is where the visit's provider may not treat them. */
function needsLocation({ store, state, selectors, navigationService }: RouteHookArguments): boolean {
  const user = selectors.getMasterUser(state);
  const isArriving = /^(enrollment|auth)$/.test(navigationService.getCurrentFlow() ?? '');
  // Someone just arriving without a current visit passes: there is no visit whose limits could
  // apply.
  if (isArriving && !user?.current_visit_id) return false;
  const visit = getNamedVisit(store) ?? selectors.getCurrentVisit(state);
  const membership = selectors.getVisitTypeMembershipFromVisitTypeAndProvider(
    state,
    visit?.visit_type_id,
    visit?.preferred_physician_id,
  );
  const limits = listLimits(membership?.locations_served);
  // With limits TX and CA, a patient in NY is outside. An unknown location becomes an empty
  // string, which matches no code and counts as outside too. Without limits nobody is.
  const isOutside = limits.length > 0 && !limits.includes(user?.location_state_code ?? '');
  return isOutside || isPatientLocationBlocked(store);
}

const OWN_VISIT: RouteTarget = { flow: 'visit', page: 'VideoLobbyPage', reset: true };

/** The visit that a guest was invited to, also while they are in one of their own. */
const nextInvitation = ({ state }: RouteHookArguments): RouteTarget | undefined =>
  state.ui.intentParams['membership_id']
    ? { flow: 'attendee', page: 'VideoAttendeeLobbyPage', reset: true }
    : undefined;

function nextAfterEnrollment(args: RouteHookArguments): RouteTarget {
  const isInVisit = args.selectors.getMasterUser(args.state)?.current_visit_id;
  // A guest who leaves the call or its waiting room isn't led back into it.
  const isLeaving = /^(attendee|visit)$/.test(args.navigationService.getCurrentFlow() ?? '');
  // The invitation comes first, then the account's own visit, then the question about dependents.
  return (
    (!isLeaving && nextInvitation(args)) ||
    (isInVisit ? OWN_VISIT : { page: 'DependentQuestionPage', reset: true })
  );
}

const route: RouteDeclaration = {
  area: 'geoblock',
  sideMenuItem: false,
  hasSideMenu: true,
  scopes: ['quick_entry_visit'],
  headTitle: { term: 'verify_location', params: { format: '{^^term}' } },
  title: { term: 'confirm_your_location', params: { format: '{^^term}' } },
  shouldMount: needsLocation,
};

export const verifyLocationRoutes: RouteDeclarations = {
  enrollment: { ...route, next: nextAfterEnrollment },
  requestVisit: {
    ...route,
    // No visit of this request exists yet to take limits from, so the block alone counts. Going
    // back shows the page regardless, so that the choice can be changed.
    shouldMount: ({ direction, store }) => direction === 'back' || isPatientLocationBlocked(store),
    next: { page: 'VisitTypePage' },
  },
  confirmVisit: {
    ...route,
    firstInFlow: true,
    willMount: async (args) => (await loadNamedVisit(args)) || stay(args),
    next: { page: 'VisitDetailsPage' },
  },
  attendee: { ...route, hasSideMenu: false, next: (args) => nextInvitation(args) ?? OWN_VISIT },
  editVisit: { ...route, next: { page: 'VisitDetailsPage' } },
};
