import { hasLobby } from '@/app/attendees';
import { lobbyPage } from '../lobby/lobby-page';
import { getLinkedVisitID, isLobbyRequired } from '../lobby/pretest';

// For guests who come by an invitation's link, before they wait to be let in.
lobbyPage('VideoAttendeeLobbyPage', {
  attendee: {
    hasSideMenu: false,
    title: { term: 'welcome' },
    scopes: ['quick_entry_visit'],
    next: { flow: 'attendee', page: 'AttendeeWaitingPage' },
    shouldMount: ({ direction }) => direction === 'back' || hasLobby(),

    async willMount(args) {
      const visitID = getLinkedVisitID(args.selectors.getIntentParams(args.state), 'visit_id');
      return (await isLobbyRequired(args, visitID)) ? undefined : args.NEXT_ROUTE;
    },
  },
});
