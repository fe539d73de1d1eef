import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration, RouteHook, RouteTarget } from '@/navigation';

const route: RouteDeclaration = {
  area: 'geoblock',
  sideMenuItem: false,
  hasSideMenu: true,
  scopes: ['quick_entry_visit'],
  headTitle: { term: 'verify_location', params: { format: '{^^term}' } },
  title: { term: 'confirm_your_location', params: { format: '{^^term}' } },
};

/** On to the visit that the person is in or was invited to. */
const nextVisit: RouteHook<RouteTarget | undefined> = ({ state, selectors }) => {
  if (selectors.getMasterUser(state)?.current_visit_id) {
    return { flow: 'visit', page: 'VideoLobbyPage', reset: true };
  }
  return state.ui.intentParams['membership_id']
    ? { flow: 'attendee', page: 'VideoAttendeeLobbyPage', reset: true }
    : undefined;
};

pageInProgress('VerifyLocationPage', {
  enrollment: {
    ...route,
    next(args) {
      return nextVisit.call(this, args) ?? { page: 'DependentQuestionPage', reset: true };
    },
  },
  requestVisit: { ...route, next: { page: 'VisitTypePage' } },
  confirmVisit: { ...route, firstInFlow: true, next: { page: 'VisitDetailsPage' } },
  attendee: { ...route, hasSideMenu: false, next: nextVisit },
  editVisit: { ...route, next: { page: 'VisitDetailsPage' } },
});
