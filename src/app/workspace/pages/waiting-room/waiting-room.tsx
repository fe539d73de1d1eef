import { pageInProgress, staffMenuItem } from '@/app/chrome';

pageInProgress('WaitingRoomPage', {
  providerHome: {
    area: 'waitingRoom',
    title: { term: 'waiting_room' },
    firstInFlow: true,
    willMount: ({ useRedirectBackRoute, state, selectors }) =>
      useRedirectBackRoute() ??
      (selectors.isCurrentUserAPatient(state) ? { flow: 'patientHome' } : undefined),
    sideMenuItem: staffMenuItem({ order: 10, icon: 'fal-fa-chalkboard-user' }),
  },
});
