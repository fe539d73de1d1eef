import { pageInProgress } from '@/app/chrome';

pageInProgress('DebugPage', {
  debug: {
    area: 'debug',
    title: { term: 'debug' },
    authorizationRequired: false,
    firstInFlow: true,
    sideMenuItem: ({ state }) =>
      state.ui.debugEnabled && { order: 999, icon: 'fal-fa-heartbeat', title: { term: 'debug_page' } },
  },
});
