/*
 * Declares the lobby that stands before the call in the visit flow. First shouldMount may hand the
 * visit over to the web UI; otherwise willMount enters the visit and shows the lobby only where
 * one exists and is required, and goes straight to the call if not.
 */
import { hasLobby } from '@/app/attendees';
import type { RouteTarget } from '@/navigation';
import { isVisitOver } from '@/store';
import { lobbyPage } from '../lobby/lobby-page';
import { enterVisit, findVisitID, isLobbyRequired } from '../lobby/pretest';

const CALL: RouteTarget = { flow: 'visit', page: 'VideoChatPage', reset: true };

// Every way into a visit leads here first.
lobbyPage('VideoLobbyPage', {
  visit: {
    area: 'activeVisit',
    firstInFlow: true,
    hasSideMenu: false,
    headTitle: { term: 'video_chat' },
    scopes: ['quick_entry_visit'],

    next({ state, selectors }) {
      if (selectors.isCurrentUserAnAttendee(state))
        return { flow: 'attendee', page: 'AttendeeThanksPage', reset: true };
      return { flow: selectors.isCurrentUserAPatient(state) ? 'patientHome' : 'providerHome', reset: true };
    },

    /** A practice may hold its visits in the web UI; the application goes on to the home page beneath it. */
    shouldMount(args) {
      const { app, state, selectors, navigation } = args;
      if (
        !navigation ||
        !selectors.getPracticeConfigEnablement(state, 'feature_flag_enable_nuv_visits', false)
      )
        return true;
      // The lobby stays away only if there is a visit ID and the switch reports success; in other
      // cases it mounts here as usual.
      const visitID = findVisitID(args);
      return !(
        visitID && app?.switchToNuv(`video/visit/${encodeURIComponent(visitID)}`, undefined, 'VideoLobbyPage')
      );
    },

    async willMount(args) {
      const visitID = await enterVisit(args);
      if (!visitID) return args.NEXT_ROUTE;
      const { selectors, getState } = args.store;
      // A visit that is over needs no lobby. The call page's route then decides between the
      // summary and the page after the call.
      if (isVisitOver(selectors.getCurrentVisit(getState()))) return CALL;
      return hasLobby() && (await isLobbyRequired(args, visitID)) ? undefined : CALL;
    },
  },
});
