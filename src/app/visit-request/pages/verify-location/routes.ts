import type { RouteDeclaration, RouteDeclarations, RouteHookArguments, RouteTarget } from '@/navigation';
import { isPatientLocationBlocked } from '@/store';
import { getNamedVisit, loadNamedVisit, stay } from '../../request/routes';
import { listLimits } from './states-served';

/** Whether the patient has not said where they are, or is where the visit's provider may not treat them. */
function needsLocation({ store, state, selectors, navigationService }: RouteHookArguments): boolean {
  const user = selectors.getMasterUser(state);
  const isArriving = /^(enrollment|auth)$/.test(navigationService.getCurrentFlow() ?? '');
  if (isArriving && !user?.current_visit_id) return false;
  const visit = getNamedVisit(store) ?? selectors.getCurrentVisit(state);
  const membership = selectors.getVisitTypeMembershipFromVisitTypeAndProvider(
    state,
    visit?.visit_type_id,
    visit?.preferred_physician_id,
  );
  const limits = listLimits(membership?.locations_served);
  const isOutside = limits.length > 0 && !limits.includes(user?.location_state_code ?? '');
  return isOutside || isPatientLocationBlocked(store);
}

/** On to the visit that the person is in or was invited to. */
function nextVisit({ state, selectors }: RouteHookArguments): RouteTarget | undefined {
  if (selectors.getMasterUser(state)?.current_visit_id)
    return { flow: 'visit', page: 'VideoLobbyPage', reset: true };
  return state.ui.intentParams['membership_id']
    ? { flow: 'attendee', page: 'VideoAttendeeLobbyPage', reset: true }
    : undefined;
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
  enrollment: { ...route, next: (args) => nextVisit(args) ?? { page: 'DependentQuestionPage', reset: true } },
  requestVisit: {
    ...route,
    shouldMount: ({ direction, store }) => direction === 'back' || isPatientLocationBlocked(store),
    next: { page: 'VisitTypePage' },
  },
  confirmVisit: {
    ...route,
    firstInFlow: true,
    willMount: async (args) => (await loadNamedVisit(args)) || stay(args),
    next: { page: 'VisitDetailsPage' },
  },
  attendee: { ...route, hasSideMenu: false, next: nextVisit },
  editVisit: { ...route, next: { page: 'VisitDetailsPage' } },
};
