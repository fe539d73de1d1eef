import { hasLobby } from '@/app/attendees';
import { holdRoute } from '@/navigation';
import { lobbyPage } from '../lobby/lobby-page';
import { getLinkedVisitID, isLobbyRequired } from '../lobby/pretest';

/** Ends the hold on the lobby, which a phone loads anew after a look into its settings for the camera. */
let releaseRoute: (() => void) | undefined;

// For guests who come by an invitation's link, before they wait to be let in.
lobbyPage('VideoAttendeeLobbyPage', {
  attendee: {
    hasSideMenu: false,
    title: { term: 'welcome' },
    scopes: ['quick_entry_visit'],
    next: { flow: 'attendee', page: 'AttendeeWaitingPage' },
    shouldMount: ({ direction }) => direction === 'back' || hasLobby(),

    async willMount(args) {
      const { state, selectors, route, NEXT_ROUTE } = args;
      // After a reload the route brings the invitation, and the store has it only once the page shows.
      const params = { ...selectors.getIntentParams(state), ...route?.urlParams };
      if (!(await isLobbyRequired(args, getLinkedVisitID(params, 'visit_id')))) return NEXT_ROUTE;
      const userID = selectors.getCurrentUser(state)?.id;
      // The link's token, with which the lobby asks the provider to let the guest in, must not outlast the window.
      const { membership_id, visit_id, token } = params;
      const urlParams = { membership_id, visit_id, token };
      const target = { flow: 'attendee', page: 'VideoAttendeeLobbyPage', reset: true, urlParams } as const;
      if (userID) releaseRoute = holdRoute(userID, target, 'window');
      return undefined;
    },

    willUnmount: () => releaseRoute?.(),
  },
});
